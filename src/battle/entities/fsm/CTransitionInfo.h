#pragma once

#include "battle/entities/fsm/Name.h"

namespace ZFSM {
struct Command;
class ExpressionExecution;
}  // namespace ZFSM

// One transition of a graph, shared by all machines that loaded it.
struct CTransitionInfo {
    ZFSM::Name StateIDFrom;
    ZFSM::Name StateIDTo;
    std::string Condition;  // as its author wrote it; only the byte code is run
    std::string ByteCode;
    // The parsed byte code, kept by the first machine that asks.
    mutable const std::vector<ZFSM::Command>* CompiledByteCode = nullptr;

    std::string UniqueKey() const { return StateIDFrom.Text() + ":" + StateIDTo.Text(); }

    // Whether the condition's value is exactly 1: how a machine's context answers Eval.
    bool Holds(ZFSM::ExpressionExecution& executor) const;
};
