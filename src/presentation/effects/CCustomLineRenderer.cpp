/*
 * Drives a pooled line through one use: Init makes it Live, UpdateLineRenderer advances it by a
 * fixed step, a stop completes it at once or turns it to Fading or Shrinking, and Release leaves
 * it Pooled. Unless the line is OneShot, a step settles stops first, then moves the ends, then
 * sets the texture and the vertices, so the drawing matches the ends of that step. Fading runs on
 * a tween and shrinking on the steps; both finish in CompleteLine.
 */
#include "presentation/effects/CCustomLineRenderer.h"

#include "battle/rules/ParticleRef.h"
#include "engine/Frame.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/drawing/Material.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Tween.h"
#include "engine/world/LineRenderer.h"
#include "presentation/pools/CPoolerManager.h"

using engine::Frame;
using engine::Vector3;

namespace {

constexpr float ShortLength = 30;
constexpr float VanishingLength = 1;
constexpr float UnitsPerTexture = 10;
constexpr float LargestPhase = 5;
// A whole number of texture widths, so the wrap does not show on a repeating texture, while the
// offset stays small enough for a float's precision.
constexpr double ScrollPeriod = 50;
constexpr std::string_view Texture = "_MainTex";

bool IsOn(const engine::Ref<engine::SceneObject>& object) { return object && object->IsActive(); }

}  // namespace

// The renderer and its material are made once and kept for later uses. The colour is put back
// before FadeTo because a fade starts at the renderer's present alpha, which an earlier fade-out
// may have left at 0. A OneShot line returns before its vertices are touched.
void CCustomLineRenderer::Init() {
    if (!lineRenderer) {
        lineRenderer = Owner()->GetOrAdd<engine::LineRenderer>();
        // Each line scrolls its own texture.
        const engine::Material* shared = lineRenderer->material.Get();
        lineRenderer->material = shared ? shared->Copy() : engine::Material::Create("Line");
    }
    mState = State::Live;
    willStop = false;
    isManual = false;
    initialBeamOffset = engine::Random(0.0f, LargestPhase);
    offsetValue = 0;
    timerCountdown.SetCountDown(timeCountdown);
    offsetTimer.SetCountDown(offsetCountdown);
    lineRenderer->startColor = lineRenderer->endColor = color;
    FadeTo(1);
    if (OneShot) return;
    FollowStart();
    FollowEnd();
    PlaceVertices();
}

// The tweens are stopped so that a fade still under way cannot call CompleteLine for a line that
// is already back in its pool.
void CCustomLineRenderer::Release() {
    mState = State::Pooled;
    engine::Tween::StopAll(*this);
    ReturnEndEffect();
    nodeList = nullptr;
}

void CCustomLineRenderer::UpdateLineRenderer() {
    if (!OneShot) Rendering();
    if (mState == State::Pooled) return;
    if (timeCountdown > 0) {
        timerCountdown.Update(Frame::FixedSeconds());
        if (timerCountdown.IsJustDone()) StopRendering(PositionRendering::End);
    }
    if (mState != State::Shrinking) StepFrames();
}

void CCustomLineRenderer::Rendering() {
    const float distance = Distance(startPosition, endPosition);
    // StopRendering acts only on a Live line, so these conditions may hold for many steps. If it
    // starts shrinking here at a length of 0.5, the next line completes it in the same step.
    if ((willStop && distance < ShortLength) || HasLostAnEnd()) StopRendering(PositionRendering::End);
    if (mState == State::Shrinking && distance < VanishingLength) CompleteLine();
    if (mState == State::Pooled) return;
    if (mState == State::Shrinking) {
        Shrink();
    } else {
        FollowStart();
        FollowEnd();
    }
    AnimateTexture();
    PlaceVertices();
    if (mState == State::Live) KeepEndEffect();
}

void CCustomLineRenderer::FollowStart() {
    const bool follows = styleLine == StyleLine::TransTrans || styleLine == StyleLine::TransPos;
    if (follows && startTransform) startPosition = startTransform->Position();
}

void CCustomLineRenderer::FollowEnd() {
    const bool follows = styleLine == StyleLine::TransTrans || styleLine == StyleLine::PosTrans;
    if (follows && endTransform) endPosition = endTransform->Position();
}

bool CCustomLineRenderer::HasLostAnEnd() const {
    return styleLine == StyleLine::TransTrans && !(IsOn(startTransform) && IsOn(endTransform));
}

// A manual stop keeps to the place it was given. Otherwise a line between two objects shrinks
// towards what is still active: the end first, else the start, and the middle if both are gone.
CCustomLineRenderer::PositionRendering CCustomLineRenderer::ShrinksTo() const {
    if (isManual) return posRen;
    if (styleLine != StyleLine::TransTrans || IsOn(endTransform)) return PositionRendering::End;
    return IsOn(startTransform) ? PositionRendering::Start : PositionRendering::Mid;
}

void CCustomLineRenderer::Shrink() {
    const PositionRendering place = ShrinksTo();
    if (place == PositionRendering::Start) FollowStart();
    if (place == PositionRendering::End) FollowEnd();
    Vector3 goal = Lerp(startPosition, endPosition, 0.5f);
    if (place == PositionRendering::Start) goal = startPosition;
    if (place == PositionRendering::End) goal = endPosition;
    const float step = speed * Frame::FixedSeconds();
    startPosition = MoveTowards(startPosition, goal, step);
    endPosition = MoveTowards(endPosition, goal, step);
}

void CCustomLineRenderer::AnimateTexture() {
    engine::Material& material = *lineRenderer->material;
    const bool hasFrames = styleAnim == StyleAnim::VerticleOffset;
    const auto scroll =
        static_cast<float>(std::fmod(Frame::Time() * UVTime + initialBeamOffset, ScrollPeriod));
    if (AnimateUV) material.SetTextureOffset(Texture, {scroll, hasFrames ? offsetValue : 0});
    if (hasFrames) {
        material.SetTextureScale(Texture, {1, 1 / std::max(offsetCount, 1.0f)});
    } else {
        const float beamLength = Distance(startPosition, endPosition);
        material.SetTextureScale(Texture, {beamLength * beamScale / UnitsPerTexture, 1});
    }
}

void CCustomLineRenderer::StepFrames() {
    if (styleAnim != StyleAnim::VerticleOffset || offsetCountdown <= 0 || offsetCount <= 0) return;
    offsetTimer.Update(Frame::FixedSeconds());
    if (!offsetTimer.IsJustDone()) return;
    offsetValue += 1 / offsetCount;
    if (offsetValue > 1) offsetValue = 0;
    offsetTimer.SetCountDown(offsetCountdown);
}

// For a path of a, b, c the points become start, a, b, end. The test for an empty path guards
// end() - 1, and a path of one point adds nothing.
void CCustomLineRenderer::PlaceVertices() {
    std::vector<Vector3>& points = lineRenderer->points;
    points.assign(1, startPosition);
    // The end takes the place of the path's last point.
    if (nodeList && !nodeList->empty()) points.insert(points.end(), nodeList->begin(), nodeList->end() - 1);
    points.push_back(endPosition);
}

void CCustomLineRenderer::KeepEndEffect() {
    // isSpawn is set at the first try, even when the name cannot be parsed, so the error is logged
    // once a use and not at every step.
    if (!particleEnd.empty() && !std::exchange(isSpawn, true)) {
        if (const std::optional<ParticleRef> effect = ParticleRef::Parse(particleEnd)) {
            goParticleEnd =
                CPoolerManager::Instance()->UseParticle(endPosition, effect->id, effect->profile, nullptr);
        } else {
            engine::LogError(engine::Format("{0}: '{1}' names no particle", Owner()->Name(), particleEnd));
        }
    }
    if (goParticleEnd) goParticleEnd->SetPosition(endPosition);
}

void CCustomLineRenderer::ReturnEndEffect() {
    CPoolerManager::Instance()->ReturnParticle(std::exchange(goParticleEnd, nullptr));
    isSpawn = false;
}

void CCustomLineRenderer::FadeTo(float alpha) {
    const auto show = [this](float now) {
        lineRenderer->startColor = lineRenderer->endColor = color.WithAlpha(now);
    };
    engine::TweenPlan plan{.seconds = timeFade};
    // Only a fade-out completes the line, so StopRendering has to set Fading before it calls this.
    if (mState == State::Fading) plan.done = {this, &CCustomLineRenderer::CompleteLine};
    engine::Tween::Start(*this, "alpha", lineRenderer->startColor.a, alpha, show, plan);
}

void CCustomLineRenderer::StopRendering(PositionRendering posren) {
    if (mState != State::Live) return;
    ReturnEndEffect();
    if (styleStop == StyleStop::StopFade) {
        mState = State::Fading;
        return FadeTo(0);
    }
    // What is never drawn anew cannot shrink.
    if (styleStop == StyleStop::StopImmediate || OneShot) return CompleteLine();
    mState = State::Shrinking;
    posRen = posren;
}

// Unlike StopRendering, this also takes over a line that is already fading or shrinking; isManual
// makes ShrinksTo keep to the given place.
void CCustomLineRenderer::StopRenderingManual(PositionRendering posren) {
    if (mState == State::Pooled) return;
    ReturnEndEffect();
    mState = State::Shrinking;
    posRen = posren;
    isManual = true;
}

void CCustomLineRenderer::CompleteLine() { CPoolerManager::Instance()->ReturnLineRenderer(Owner()); }

void CCustomLineRenderer::SetColor(engine::Color tint) {
    if (lineRenderer) lineRenderer->material->SetColor("_TintColor", tint);
}

void CCustomLineRenderer::Describe(engine::ClassTable<CCustomLineRenderer>& table) {
    table.Field("StyleLine", &CCustomLineRenderer::styleLine)
        .Field("StyleStop", &CCustomLineRenderer::styleStop)
        .Field("StyleAnim", &CCustomLineRenderer::styleAnim)
        .Field("Color", &CCustomLineRenderer::color)
        .Field("TimeCountdown", &CCustomLineRenderer::timeCountdown)
        .Field("TimeFade", &CCustomLineRenderer::timeFade)
        .Field("Speed", &CCustomLineRenderer::speed)
        .Field("OneShot", &CCustomLineRenderer::OneShot)
        .Field("BeamScale", &CCustomLineRenderer::beamScale)
        .Field("AnimateUV", &CCustomLineRenderer::AnimateUV)
        .Field("UVTime", &CCustomLineRenderer::UVTime)
        .Field("OffsetCount", &CCustomLineRenderer::offsetCount)
        .Field("OffsetCountdown", &CCustomLineRenderer::offsetCountdown)
        .Field("ParticleEnd", &CCustomLineRenderer::particleEnd);
}
