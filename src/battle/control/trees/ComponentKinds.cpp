// The rules of the leaves, composites and decorators.
#include "battle/control/trees/Composites.h"
#include "battle/control/trees/Decorators.h"
#include "battle/control/trees/Leaves.h"
#include "battle/control/trees/UtilitySelector.h"
#include "engine/Json.h"
#include "engine/Random.h"

namespace ZBehaviorTree::Components {

using enum BehaviorReturnCode;

namespace {

// The result of some work; none when it ended in an error.
template <class Work>
std::optional<BehaviorReturnCode> Try(Work work) {
    try {
        return work();
    } catch (const engine::ParseError&) {
        return std::nullopt;
    }
}

}  // namespace

BehaviorReturnCode Actions::BehaviorAction::Behave(float /*dt*/) {
    return Try([&] { return mAction ? mAction(*this) : Failure; }).value_or(Failure);
}

BehaviorReturnCode Conditionals::Conditional::Behave(float dt) {
    const auto decide = [&] {
        if (!mTest || !mTest(*this)) return Failure;
        return mChild ? mChild->Behave(dt) : Success;
    };
    return Try(decide).value_or(Failure);
}

namespace Composites {

BehaviorReturnCode Composite::Resume(size_t& next, BehaviorReturnCode goOn, float dt) {
    // Starting from goOn lets a composite without children answer as if all had agreed: an empty
    // StatefulSequence succeeds and an empty selector fails. If child 1 of three answers Running,
    // next stays 1, and a stateful caller begins there in its next call.
    BehaviorReturnCode result = goOn;
    for (; next < mBehaviors.size(); ++next) {
        result = Ask(mBehaviors[next].get(), dt);
        if (result != goOn) break;
    }
    if (result != Running) next = 0;
    return Answer(result);
}

BehaviorReturnCode Composite::StepOnce(size_t& next, BehaviorReturnCode goOn, float dt) {
    // The end is noticed one call late: two children that both succeed in a PartialSequence give
    // Running, Running and, on the third call, Success without asking anybody.
    if (next >= mBehaviors.size()) {
        next = 0;
        return Answer(goOn);
    }
    const std::optional<BehaviorReturnCode> result = Try([&] { return mBehaviors[next]->Behave(dt); });
    if (result == Running) return Answer(Running);
    // An error moves on as a failure does, but is never hidden behind "running".
    next = result.value_or(Failure) == goOn ? next + 1 : 0;
    if (!result) return Answer(Failure);
    return Answer(*result == goOn ? Running : *result);
}

BehaviorReturnCode Selector::Behave(float dt) {
    // A local start means that each call begins at child 0, so an earlier child can take over from
    // a running one.
    size_t first = 0;
    return Resume(first, Failure, dt);
}

BehaviorReturnCode Sequence::Behave(float dt) {
    bool isRunning = false;
    for (const Child& child : mBehaviors) {
        const BehaviorReturnCode result = Ask(child.get(), dt);
        // A failure wins over an earlier Running: Running, Success, Failure gives Failure.
        // Children that have succeeded are asked again in the next call.
        if (result == Failure) return Answer(Failure);
        isRunning |= result == Running;
    }
    return Answer(isRunning ? Running : Success);
}

BehaviorReturnCode IndexSelector::Behave(float dt) {
    const auto askChosen = [&] {
        // A negative position becomes a huge size_t, so the one bound check turns it into Failure
        // too.
        const auto index = static_cast<size_t>(mIndex());
        return index < mBehaviors.size() ? mBehaviors[index]->Behave(dt) : Failure;
    };
    return Answer(Try(askChosen).value_or(Failure));
}

BehaviorReturnCode RandomSelector::Behave(float dt) {
    if (mBehaviors.empty()) return Answer(Failure);
    const int drawn = engine::Random(0, static_cast<int>(mBehaviors.size()));
    return Answer(Ask(mBehaviors[static_cast<size_t>(drawn)].get(), dt));
}

}  // namespace Composites

namespace Decorators {

BehaviorReturnCode Counter::Behave(float dt) {
    // With a maximum of 2, two calls answer Running and the third asks the child. The count
    // restarts before asking, so a running child waits it out again.
    if (mCounter++ < mMaxCount) return Answer(Running);
    mCounter = 0;
    return Answer(Ask(mBehavior.get(), dt));
}

BehaviorReturnCode Timer::Behave(float dt) {
    mTimeElapsed += dt;
    if (mTimeElapsed < mWaitTime) return Running;
    // Surplus time is dropped: waiting 1 second in steps of 0.4 asks at 1.2 and starts again from
    // 0, not 0.2.
    mTimeElapsed = 0;
    return Ask(mBehavior.get(), dt);
}

BehaviorReturnCode Inverter::Behave(float dt) {
    // Ask has already made an error or a missing child a Failure, so both come out as Success.
    const BehaviorReturnCode result = Ask(mBehavior.get(), dt);
    if (result == Running) return Answer(Running);
    return Answer(result == Success ? Failure : Success);
}

BehaviorReturnCode RandomDecorator::Behave(float dt) {
    const auto askIfDrawn = [&] {
        return mRandomFunction() <= mProbability ? mBehavior->Behave(dt) : Running;
    };
    return Answer(Try(askIfDrawn).value_or(Failure));
}

BehaviorReturnCode Repeater::Behave(float dt) {
    // Called without Ask, so a ParseError leaves before Answer and ReturnCode keeps its earlier
    // value.
    mBehavior->Behave(dt);
    return Answer(Running);
}

BehaviorReturnCode RepeatUntilFail::Behave(float dt) {
    return Answer(mBehavior->Behave(dt) == Failure ? Failure : Running);
}

BehaviorReturnCode Succeeder::Behave(float dt) {
    return Answer(mBehavior->Behave(dt) == Running ? Running : Success);
}

}  // namespace Decorators

namespace Utility {

float UtilityVector::magnitude() const {
    float squares = 0;
    for (const float value : values) squares += value * value;
    return std::sqrt(squares);
}

std::optional<UtilityVector> UtilityVector::normalize() const {
    if (values.empty()) return std::nullopt;
    UtilityVector direction = *this;
    const float length = magnitude();
    for (float& value : direction.values) value /= length;
    return direction;
}

float UtilityVector::dot(const UtilityVector& vector) const {
    // Length 0 covers vectors without values too, so both results of normalize can be dereferenced
    // below. For (3, 4) and (4, 3) the sum is 0.6 * 0.8 + 0.8 * 0.6 = 0.96.
    if (magnitude() == 0 || vector.magnitude() == 0) return NoScore;
    if (vector.values.size() < values.size()) throw engine::ParseError{"The other vector is too short"};
    const UtilityVector own = *normalize(), other = *vector.normalize();
    float sum = 0;
    for (size_t i = 0; i < values.size(); ++i) sum += own.values[i] * other.values[i];
    return sum;
}

BehaviorComponent* UtilitySelector::Pick() const {
    const UtilityVector situation = mUtilityFunction();
    BehaviorComponent* picked = nullptr;
    float best = UtilityVector::NoScore;
    for (const UtilityPair& pair : mUtilityPairs) {
        // Only a score above NoScore counts, so a situation without a direction picks nobody, and
        // Ask turns that into Failure.
        if (const float score = situation.dot(pair.vector); score > best) {
            best = score;
            picked = pair.behavior.get();
        }
    }
    return picked;
}

BehaviorReturnCode UtilitySelector::Behave(float dt) {
    // Ask covers the child; the outer Try is for errors from the utility function and from dot.
    return Answer(Try([&] { return Ask(Pick(), dt); }).value_or(Failure));
}

}  // namespace Utility
}  // namespace ZBehaviorTree::Components
