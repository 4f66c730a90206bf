#pragma once

#include "engine/Callback.h"
#include "engine/Math.h"

#include <functional>
#include <string>
#include <string_view>

namespace engine {

class SceneObject;

enum class Ease { Smooth, Linear };
enum class Repeat { Once, FromStart, BackAndForth };

struct TweenPlan {
    float seconds = 0;
    float delay = 0;
    Ease ease = Ease::Smooth;
    Repeat repeat = Repeat::Once;
    bool realTime = false;  // ignores the time scale
    bool paused = false;    // waits for Play
    Callback<> done = nullptr;
};

// Moves a number over time. It ends with its target, and a new one replaces the old one on the same property.
class Tween : public Object {
public:
    // `apply` gets numbers from `from` to `to`, beginning with the next frame.
    static Ref<Tween> Start(const Object& target, std::string_view property, float from, float to,
                            std::function<void(float)> apply, TweenPlan plan);
    // From where the object is now.
    static Ref<Tween> Move(SceneObject& object, Vector3 localPosition, TweenPlan plan);
    static void StopAll(const Object& target);

    void Play() { mPlan.paused = false; }
    void Pause() { mPlan.paused = true; }
    // Back to its first value.
    void Rewind();
    // Leaves the property as it is; `done` is not called.
    void Stop();
    bool IsPlaying() const { return !mPlan.paused; }

private:
    friend class Frame;
    static void Run(float seconds, float realSeconds);
    static void Clear();

    // False when it has ended.
    bool Step(float seconds);

    LifeRef mTarget;
    std::string mProperty;
    float mFrom = 0;
    float mTo = 0;
    float mPassed = 0;
    std::function<void(float)> mApply;
    TweenPlan mPlan;
};

}  // namespace engine
