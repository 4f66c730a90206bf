#pragma once

#include "battle/control/trees/BehaviorComponent.h"

namespace ZBehaviorTree::Components {

namespace Actions {

// Does something, and answers how it went.
class BehaviorAction final : public BehaviorComponent {
public:
    explicit BehaviorAction(Action action = nullptr) : mAction(std::move(action)) {}
    void SetAction(Action action) { mAction = std::move(action); }
    BehaviorReturnCode Behave(float dt) override;

private:
    Action mAction;
};

}  // namespace Actions

namespace Conditionals {

// Fails unless its test holds; then it succeeds, or answers what its one child does.
class Conditional final : public BehaviorComponent {
public:
    explicit Conditional(Condition test = nullptr) : mTest(std::move(test)) {}
    void SetCondition(Condition test) { mTest = std::move(test); }
    BehaviorReturnCode Behave(float dt) override;
    void Add(Child behave) override { mChild = std::move(behave); }

private:
    Condition mTest;
    Child mChild;
};

}  // namespace Conditionals
}  // namespace ZBehaviorTree::Components
