#pragma once

#include "battle/entities/fsm/Name.h"

#include <optional>

struct CTransitionInfo;

// Knows the conditions of a state machine.
class IContext {
public:
    // Whether the transition may fire now: `return transition.Holds(mExe);`
    virtual bool Eval(const CTransitionInfo& transition) = 0;
    // For the executor: none when the function failed.
    virtual std::optional<double> EvaluateFunction(ZFSM::Name name) = 0;
    virtual std::optional<double> EvaluateVariable(ZFSM::Name name) = 0;

protected:
    ~IContext() = default;
};
