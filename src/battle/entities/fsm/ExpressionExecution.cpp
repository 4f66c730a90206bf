#include "battle/entities/fsm/ExpressionExecution.h"

namespace ZFSM {

namespace {

double Combine(OpCode code, double a, double b) {
    switch (code) {
        case OpCode::OpLT: return a < b;
        case OpCode::OpGT: return a > b;
        case OpCode::OpAdd: return a + b;
        case OpCode::OpSub: return a - b;
        case OpCode::OpMul: return a * b;
        case OpCode::OpDiv: return a / b;
        case OpCode::OpPow: return std::pow(a, b);
        case OpCode::OpEqual: return a == b;
        case OpCode::OpAnd: return a != 0 && b != 0;
        case OpCode::OpOr: return a != 0 || b != 0;
        default: return b == 0;  // OpNot
    }
}

bool IsSlot(int32_t index) { return index >= 0 && index < ExpressionExecution::MemorySize; }

}  // namespace

bool ExpressionExecution::LoadExpression(const std::string& byteCode) {
    static std::unordered_map<std::string, Program> cache;
    auto known = cache.find(byteCode);
    if (known == cache.end()) {
        std::optional<Program> program = ReadByteCode(byteCode);
        if (!program) return false;
        known = cache.emplace(byteCode, std::move(*program)).first;
    }
    mCommandList = &known->second;
    return true;
}

void ExpressionExecution::Eval() {
    Result = 0;
    HasError = true;
    if (!FunctionEvalHandler || !VariableEvalHandler || !mCommandList) {
        ErrorCode =
            "[ExpressionExecution] Command has not loaded or Function or Variable Handler has null Value. "
            "Good Luck!";
        return;
    }
    ErrorCode.clear();
    for (const Command& command : *mCommandList) {
        if (!Run(command)) return;
    }
}

bool ExpressionExecution::Run(const Command& command) {
    const int32_t slot = command.OutputVariableIndex;
    std::optional<double> value;
    switch (command.opCode) {
        case OpCode::OpVariableEval: value = VariableEvalHandler(command.DataName); break;
        case OpCode::OpFunctionEval: value = FunctionEvalHandler(command.DataName); break;
        case OpCode::opResult:
            if (!IsSlot(slot)) return Fail("The result lies outside the memory.");
            Result = mRunTimeMemory[slot];
            HasError = false;
            return true;
        default:
            if (command.opCode < OpCode::OpLT || command.opCode > OpCode::OpNot) return true;
            value = Compute(command);
            if (!value) return Fail("An operand is missing or lies outside the memory.");
    }
    if (!value) return Fail(command.DataName.Text() + " has failed.");
    if (!IsSlot(slot)) return Fail("A value lies outside the memory.");
    mRunTimeMemory[slot] = *value;
    return true;
}

std::optional<double> ExpressionExecution::Compute(const Command& command) const {
    const OpCode code = command.opCode;
    const std::optional<double> a = code == OpCode::OpNot ? 0 : GetOperatorData(0, command);
    if (!a) return std::nullopt;
    // The right side isn't read where the left one decides.
    const bool decided = (code == OpCode::OpAnd && *a == 0) || (code == OpCode::OpOr && *a != 0);
    const std::optional<double> b = decided ? 0 : GetOperatorData(1, command);
    if (!b) return std::nullopt;
    return Combine(code, *a, *b);
}

std::optional<double> ExpressionExecution::GetOperatorData(size_t index, const Command& command) const {
    if (!command.Args || command.Args->size() < 2 * index + 2) return std::nullopt;
    const int32_t value = (*command.Args)[2 * index + 1];
    switch (static_cast<OpCode>((*command.Args)[2 * index])) {
        case OpCode::OpConstant: return value;
        case OpCode::OpVariable: return IsSlot(value) ? std::optional(mRunTimeMemory[value]) : std::nullopt;
        default: return 0;
    }
}

std::optional<std::vector<std::optional<double>>> ExpressionExecution::ParseFunctionParam(
    const Command& command) const {
    if (!command.Args) return std::nullopt;
    std::vector<std::optional<double>> operands(command.Args->size() / 2);
    for (size_t i = 0; i < operands.size(); ++i) {
        const auto kind = static_cast<OpCode>((*command.Args)[2 * i]);
        if (kind == OpCode::OpConstant || kind == OpCode::OpVariable)
            operands[i] = GetOperatorData(i, command);
    }
    return operands;
}

bool ExpressionExecution::Fail(std::string_view what) {
    HasError = true;
    ErrorCode.assign("[ExpressionExecution] Error at \n").append(what);
    return false;
}

}  // namespace ZFSM
