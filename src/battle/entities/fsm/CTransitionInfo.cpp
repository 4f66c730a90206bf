#include "battle/entities/fsm/CTransitionInfo.h"

#include "battle/entities/fsm/ExpressionExecution.h"
#include "engine/Log.h"

bool CTransitionInfo::Holds(ZFSM::ExpressionExecution& executor) const {
    if (!CompiledByteCode) {
        static const ZFSM::Program Never;
        const bool isRead = executor.LoadExpression(ByteCode);
        CompiledByteCode = isRead ? executor.GetCompileData() : &Never;
        if (!isRead) engine::LogError("The transition " + UniqueKey() + " has no byte code: " + Condition);
    }
    executor.LoadExpression(CompiledByteCode);
    executor.Eval();
    return executor.Result == 1.0;
}
