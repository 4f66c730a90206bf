#pragma once

#include "battle/control/trees/BehaviorComponent.h"

namespace ZBehaviorTree::Components::Decorators {

// What has exactly one child.
class Decorator : public BehaviorComponent {
public:
    explicit Decorator(Child behavior) : mBehavior(std::move(behavior)) {}

protected:
    Child mBehavior;
};

// Is running for so many calls, asks its child in the next one, and begins again.
class Counter final : public Decorator {
public:
    Counter(int maxCount, Child behavior) : Decorator(std::move(behavior)), mMaxCount(maxCount) {}
    BehaviorReturnCode Behave(float dt) override;

private:
    int mMaxCount;
    int mCounter = 0;
};

// Is running for so many seconds, counted by the calls that reach it, asks its child in the next one, and
// begins again.
class Timer final : public Decorator {
public:
    explicit Timer(float timeToWait = 0) : Decorator(nullptr), mWaitTime(timeToWait) {}
    // The first call asks the child at once.
    void SetTime(float timeToWait) { mTimeElapsed = mWaitTime = timeToWait; }
    BehaviorReturnCode Behave(float dt) override;
    void Add(Child behave) override { mBehavior = std::move(behave); }

private:
    float mTimeElapsed = 0;
    float mWaitTime;
};

// Swaps success and failure.
class Inverter final : public Decorator {
public:
    using Decorator::Decorator;
    BehaviorReturnCode Behave(float dt) override;
};

// Asks its child when a draw is at most the probability, and is running otherwise.
class RandomDecorator final : public Decorator {
public:
    RandomDecorator(float probability, std::function<float()> randomFunction, Child behavior)
        : Decorator(std::move(behavior)),
          mProbability(probability),
          mRandomFunction(std::move(randomFunction)) {}
    BehaviorReturnCode Behave(float dt) override;

private:
    float mProbability;
    std::function<float()> mRandomFunction;
};

// The last three leave an error of their child to their parent.

// Is always running.
class Repeater final : public Decorator {
public:
    using Decorator::Decorator;
    BehaviorReturnCode Behave(float dt) override;
};

// Is running until its child fails.
class RepeatUntilFail final : public Decorator {
public:
    using Decorator::Decorator;
    BehaviorReturnCode Behave(float dt) override;
};

// Turns failure into success.
class Succeeder final : public Decorator {
public:
    using Decorator::Decorator;
    BehaviorReturnCode Behave(float dt) override;
};

}  // namespace ZBehaviorTree::Components::Decorators
