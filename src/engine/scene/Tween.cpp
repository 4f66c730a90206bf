#include "engine/scene/Tween.h"

#include "engine/Guard.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <memory>
#include <vector>

namespace engine {

namespace {

std::vector<std::unique_ptr<Tween>>& Tweens() {
    static std::vector<std::unique_ptr<Tween>> tweens;
    return tweens;
}

}  // namespace

Ref<Tween> Tween::Start(const Object& target, std::string_view property, float from, float to,
                        std::function<void(float)> apply, TweenPlan plan) {
    const LifeRef life = target.Watch();
    for (const auto& old : Tweens()) {
        if (old->mTarget == life && old->mProperty == property) old->Stop();
    }
    auto tween = std::make_unique<Tween>();
    tween->mTarget = life;
    tween->mProperty = property;
    tween->mFrom = from;
    tween->mTo = to;
    tween->mApply = std::move(apply);
    tween->mPlan = std::move(plan);
    return Tweens().emplace_back(std::move(tween)).get();
}

Ref<Tween> Tween::Move(SceneObject& object, Vector3 localPosition, TweenPlan plan) {
    const Vector3 from = object.LocalPosition();
    const auto apply = [&object, from, localPosition](float t) {
        object.SetLocalPosition(Lerp(from, localPosition, t));
    };
    return Start(object, "position", 0, 1, apply, std::move(plan));
}

void Tween::StopAll(const Object& target) {
    for (const auto& tween : Tweens()) {
        if (tween->mTarget == target.Watch()) tween->Stop();
    }
}

void Tween::Rewind() {
    mPassed = 0;
    if (mTarget.Alive()) mApply(mFrom);
}

void Tween::Stop() {
    mTarget = LifeRef();
    Expire();
}

bool Tween::Step(float seconds) {
    if (!mTarget.Alive()) return false;
    if (mPlan.paused) return true;
    mPassed += seconds;
    const float length = std::max(mPlan.seconds, 1e-6f);
    float t = std::max(mPassed - mPlan.delay, 0.0f) / length;
    const bool over = mPlan.repeat == Repeat::Once && t >= 1;
    if (over) {
        t = 1;
    } else if (mPlan.repeat == Repeat::FromStart) {
        t -= std::floor(t);
    } else if (mPlan.repeat == Repeat::BackAndForth) {
        t = std::fmod(t, 2.0f);
        if (t > 1) t = 2 - t;
    }
    if (mPlan.ease == Ease::Smooth) t = t * (2 - t);
    // Exactly the end, without a rounded step.
    mApply(over ? mTo : Lerp(mFrom, mTo, t));
    if (over) mPlan.done();
    return !over;
}

void Tween::Run(float seconds, float realSeconds) {
    // Those that start meanwhile wait for the next frame; stopped ones stay until the walk is over.
    const size_t count = Tweens().size();
    for (size_t i = 0; i < count; ++i) {
        Tween* tween = Tweens()[i].get();
        bool goesOn = false;
        Guarded("tween", [&] { goesOn = tween->Step(tween->mPlan.realTime ? realSeconds : seconds); });
        if (!goesOn) tween->Stop();
    }
    std::erase_if(Tweens(), [](const auto& tween) { return !tween->mTarget.Alive(); });
}

void Tween::Clear() { Tweens().clear(); }

}  // namespace engine
