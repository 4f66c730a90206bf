#pragma once

#include "core/ZTimer.h"
#include "engine/Math.h"
#include "engine/scene/Component.h"

#include <boost/describe/enum.hpp>

#include <memory>
#include <string>
#include <vector>

namespace engine {
class LineRenderer;
}

// A beam, a chain of lightning, the path of a drag: a pooled line whose ends stay at points or follow
// objects. It fades in, and when it is stopped it vanishes, fades or shrinks, and goes back to its pool.
class CCustomLineRenderer : public engine::Component {
public:
    // Which of start and end follow an object, and which are a position.
    enum class StyleLine { None, TransTrans, PosPos, TransPos, PosTrans };
    BOOST_DESCRIBE_NESTED_ENUM(StyleLine, None, TransTrans, PosPos, TransPos, PosTrans)
    // Normal shrinks.
    enum class StyleStop { Normal, StopImmediate, StopFade };
    BOOST_DESCRIBE_NESTED_ENUM(StyleStop, Normal, StopImmediate, StopFade)
    // The texture is stretched along the line, or holds frames above each other.
    enum class StyleAnim { Normal, VerticleOffset };
    BOOST_DESCRIBE_NESTED_ENUM(StyleAnim, Normal, VerticleOffset)
    // Where a shrinking line ends up.
    enum class PositionRendering { Start, Mid, End };
    using Path = std::shared_ptr<const std::vector<engine::Vector3>>;

    engine::Ref<engine::SceneObject> startTransform, endTransform;
    engine::Vector3 startPosition, endPosition;
    // With two points or more the line runs through them.
    Path nodeList;
    // Seconds until it stops by itself; 0 for never.
    float timeCountdown = 0;

    // Begins a use.
    void Init();
    // One fixed step.
    void UpdateLineRenderer();
    // Ends a use: takes the effect at its end away, and leaves nothing running.
    void Release();

    // As its style says.
    void StopRendering(PositionRendering posren);
    // Shrinks it to that place, whatever its style.
    void StopRenderingManual(PositionRendering posren);
    // Back to its pool.
    void CompleteLine();

    void SetColor(engine::Color tint);
    // Whether it stops as soon as it is short.
    void SetWillStop(bool value) { willStop = value; }
    void SetStyleStop(StyleStop style) { styleStop = style; }
    void SetStyleLine(StyleLine style) { styleLine = style; }
    void SetStyleAnim(StyleAnim style) { styleAnim = style; }

    static void Describe(engine::ClassTable<CCustomLineRenderer>& table);

private:
    enum class State { Pooled, Live, Fading, Shrinking };

    void Rendering();
    void FollowStart();
    void FollowEnd();
    bool HasLostAnEnd() const;
    PositionRendering ShrinksTo() const;
    void Shrink();
    void AnimateTexture();
    void StepFrames();
    void PlaceVertices();
    void KeepEndEffect();
    void ReturnEndEffect();
    void FadeTo(float alpha);

    // From the template.
    StyleLine styleLine = StyleLine::None;
    StyleStop styleStop = StyleStop::Normal;
    StyleAnim styleAnim = StyleAnim::Normal;
    engine::Color color;
    float timeFade = 0;
    float speed = 100;     // of the ends while it shrinks
    bool OneShot = false;  // it stays as the template drew it
    float beamScale = 1;   // repeats of the texture in ten units
    bool AnimateUV = true;
    float UVTime = -6;          // widths of the texture a second
    float offsetCount = 0;      // frames of the texture
    float offsetCountdown = 0;  // seconds of each
    std::string particleEnd;    // "120-1": particle and profile of the effect at its end

    // Of this use.
    State mState = State::Pooled;
    bool willStop = false;
    bool isManual = false;  // it shrinks to posRen
    PositionRendering posRen = PositionRendering::End;
    bool isSpawn = false;
    engine::Ref<engine::SceneObject> goParticleEnd;
    engine::Ref<engine::LineRenderer> lineRenderer;
    ZCore::ZTimer timerCountdown, offsetTimer;
    float initialBeamOffset = 0;
    float offsetValue = 0;
};
