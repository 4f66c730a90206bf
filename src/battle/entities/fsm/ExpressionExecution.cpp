/*
 * Runs a compiled condition as a list of commands over an array of numbered slots. Eval hands the
 * commands in order to Run until one fails. Run asks one of the two handlers, computes an operator
 * from its operands, or takes a slot as the Result; what it computes goes into the command's
 * output slot. Both handlers and a program must be set before Eval. Slots aren't cleared between
 * runs, so a command must find its operands written by commands before it.
 */
#include "battle/entities/fsm/ExpressionExecution.h"

namespace ZFSM {

namespace {

// Truth is 1 or 0 here, and any operand other than 0 counts as true. Division has no check: a zero
// divisor gives infinity or NaN, which goes on as a value.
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

// Relies on the operators standing together in OpCode from OpLT to OpNot; Run would skip one that
// lies outside this range.
bool IsOperator(OpCode code) { return code >= OpCode::OpLT && code <= OpCode::OpNot; }

bool IsSlot(int32_t index) { return index >= 0 && index < ExpressionExecution::MemorySize; }

constexpr std::string_view NoSlot = "A value lies outside the memory.";

}  // namespace

bool ExpressionExecution::LoadExpression(const std::string& byteCode) {
    // mCommandList points into this map, so entries must not be erased; growing the map doesn't
    // move them. All executors share it. A text that can't be read isn't kept, so it is read again
    // at each try.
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
    // Stays set until TakeResult clears it, so a program that never reaches opResult ends with
    // HasError and an empty ErrorCode.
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

// A battle runs thousands in each of its seconds, so what went wrong is put into words elsewhere: in the two
// functions at the end, which must not become a part of this one.
bool ExpressionExecution::Run(const Command& command) {
    std::optional<double> value;
    switch (command.opCode) {
        case OpCode::OpFunctionEval: value = FunctionEvalHandler(command.DataName); break;
        case OpCode::OpVariableEval: value = VariableEvalHandler(command.DataName); break;
        case OpCode::opResult: return TakeResult(command.OutputVariableIndex);
        default:
            if (!IsOperator(command.opCode)) return true;
            value = Compute(command);
    }
    if (!value) return FailAt(command);
    // Checked only after the handler has been called, so its side effects have happened even when
    // this fails.
    if (!IsSlot(command.OutputVariableIndex)) return Fail(NoSlot);
    mRunTimeMemory[command.OutputVariableIndex] = *value;
    return true;
}

bool ExpressionExecution::TakeResult(int32_t slot) {
    if (!IsSlot(slot)) return Fail(NoSlot);
    Result = mRunTimeMemory[slot];
    HasError = false;
    return true;
}

std::optional<double> ExpressionExecution::Compute(const Command& command) const {
    const OpCode code = command.opCode;
    double a = 0, b = 0;
    // OpNot has its operand in the second place; the first isn't read and needn't be valid.
    if (code != OpCode::OpNot && !GetOperatorData(0, command, a)) return std::nullopt;
    // The right side isn't read where the left one decides.
    const bool isDecided = (code == OpCode::OpAnd && a == 0) || (code == OpCode::OpOr && a != 0);
    // Where the left side decides, b stays 0 and can't change the outcome: "0 and 0" is 0, "1 or
    // 0" is 1. A bad right operand goes unnoticed then.
    if (!isDecided && !GetOperatorData(1, command, b)) return std::nullopt;
    return Combine(code, a, b);
}

bool ExpressionExecution::GetOperatorData(size_t index, const Command& command, double& value) const {
    // Args holds pairs of kind and data: operand 1 lies at 2 and 3, so the list needs at least 4
    // entries.
    if (!command.Args || command.Args->size() < 2 * index + 2) return false;
    const int32_t data = (*command.Args)[2 * index + 1];
    switch (static_cast<OpCode>((*command.Args)[2 * index])) {
        case OpCode::OpConstant: value = data; return true;
        case OpCode::OpVariable:
            if (!IsSlot(data)) return false;
            value = mRunTimeMemory[data];
            return true;
        // Any other kind reads as 0 and succeeds, so ParseFunctionParam tests the kind itself to
        // leave such an operand none.
        default: value = 0; return true;
    }
}

std::optional<std::vector<std::optional<double>>> ExpressionExecution::ParseFunctionParam(
    const Command& command) const {
    if (!command.Args) return std::nullopt;
    std::vector<std::optional<double>> operands(command.Args->size() / 2);
    for (size_t i = 0; i < operands.size(); ++i) {
        const auto kind = static_cast<OpCode>((*command.Args)[2 * i]);
        double value = 0;
        if (kind != OpCode::OpConstant && kind != OpCode::OpVariable) continue;
        if (GetOperatorData(i, command, value)) operands[i] = value;
    }
    return operands;
}

[[gnu::noinline]] bool ExpressionExecution::FailAt(const Command& command) {
    const bool isQuestion =
        command.opCode == OpCode::OpFunctionEval || command.opCode == OpCode::OpVariableEval;
    // The joined text is a temporary that lives until Fail returns; Fail copies it into ErrorCode.
    return Fail(isQuestion ? command.DataName.Text() + " has failed."
                           : "An operand is missing or lies outside the memory.");
}

[[gnu::noinline]] bool ExpressionExecution::Fail(std::string_view what) {
    HasError = true;
    ErrorCode.assign("[ExpressionExecution] Error at \n").append(what);
    return false;
}

}  // namespace ZFSM
