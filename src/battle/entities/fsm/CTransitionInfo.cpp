/*
 * Decides whether a transition's condition holds, by running its byte code, which is parsed at the
 * first check and then reused.
 */
#include "battle/entities/fsm/CTransitionInfo.h"

#include "battle/entities/fsm/ExpressionExecution.h"
#include "engine/Log.h"

namespace {

// Once for each transition, and so apart from what happens in every step.
[[gnu::noinline]] const ZFSM::Program* Compile(const CTransitionInfo& transition,
                                               ZFSM::ExpressionExecution& executor) {
    // An empty program instead of null marks a failure, so Holds neither parses nor logs again at
    // the next check.
    static const ZFSM::Program Never;
    if (executor.LoadExpression(transition.ByteCode)) return executor.GetCompileData();
    engine::LogError("The transition " + transition.UniqueKey() +
                     " has no byte code: " + transition.Condition);
    return &Never;
}

}  // namespace

bool CTransitionInfo::Holds(ZFSM::ExpressionExecution& executor) const {
    if (!CompiledByteCode) CompiledByteCode = Compile(*this, executor);
    // The executor may still hold another transition's program, so this one is loaded before each
    // run.
    executor.LoadExpression(CompiledByteCode);
    executor.Eval();
    return executor.Result == 1.0;
}
