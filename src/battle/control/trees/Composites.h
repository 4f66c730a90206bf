#pragma once

#include "battle/control/trees/BehaviorComponent.h"

#include <vector>

namespace ZBehaviorTree {
namespace Components::Composites {

// What has any number of children, in the order of adding.
class Composite : public BehaviorComponent {
public:
    using Children = std::vector<Child>;

    explicit Composite(Children behaviors = {}) : mBehaviors(std::move(behaviors)) {}
    void Add(Child behave) override { mBehaviors.push_back(std::move(behave)); }

protected:
    // From child `next` on, for as long as they answer `goOn`. `next` stays on a child that is running, and
    // is 0 again otherwise.
    BehaviorReturnCode Resume(size_t& next, BehaviorReturnCode goOn, float dt);
    // The same, one child a call.
    BehaviorReturnCode StepOnce(size_t& next, BehaviorReturnCode goOn, float dt);

    Children mBehaviors;
};

// The answer of the first child that does not fail.
class Selector final : public Composite {
public:
    using Composite::Composite;
    BehaviorReturnCode Behave(float dt) override;
};

// Asks its children until one fails. A running child does not hold the others up.
class Sequence final : public Composite {
public:
    using Composite::Composite;
    BehaviorReturnCode Behave(float dt) override;
};

// A selector that asks one child a call. An error fails that call, and the next goes on behind it.
class PartialSelector final : public Composite {
public:
    using Composite::Composite;
    BehaviorReturnCode Behave(float dt) override { return StepOnce(mNext, BehaviorReturnCode::Failure, dt); }

private:
    size_t mNext = 0;
};

// A sequence that asks one child a call.
class PartialSequence final : public Composite {
public:
    using Composite::Composite;
    BehaviorReturnCode Behave(float dt) override { return StepOnce(mNext, BehaviorReturnCode::Success, dt); }

private:
    size_t mNext = 0;
};

// Asks the child whose position a function gives.
class IndexSelector final : public Composite {
public:
    explicit IndexSelector(std::function<int()> index, Children behaviors = {})
        : Composite(std::move(behaviors)), mIndex(std::move(index)) {}
    BehaviorReturnCode Behave(float dt) override;

private:
    std::function<int()> mIndex;
};

// Asks any one child. The draw is not the battle's: nothing that is replayed may use it.
class RandomSelector final : public Composite {
public:
    using Composite::Composite;
    BehaviorReturnCode Behave(float dt) override;
};

}  // namespace Components::Composites

// A selector that comes back to a running child without asking those before it.
class StatefulSelector final : public Components::Composites::Composite {
public:
    using Composite::Composite;
    BehaviorReturnCode Behave(float dt) override {
        return Resume(mLastBehavior, BehaviorReturnCode::Failure, dt);
    }

private:
    size_t mLastBehavior = 0;
};

// A sequence that waits for a running child.
class StatefulSequence final : public Components::Composites::Composite {
public:
    using Composite::Composite;
    BehaviorReturnCode Behave(float dt) override {
        return Resume(mLastBehavior, BehaviorReturnCode::Success, dt);
    }

private:
    size_t mLastBehavior = 0;
};

}  // namespace ZBehaviorTree
