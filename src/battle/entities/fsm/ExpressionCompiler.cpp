/*
 * Compiles a condition by letting the parser evaluate it once with made-up values and recording
 * each step. The parser's events for variables, functions, operators and the result each append a
 * command. A command writes to a slot, which is the position of its term's text in mVariableIndex,
 * so later commands find a value by the same text. Once the evaluation is over, Compile checks the
 * recorded commands before it reports success. Commands and slots build up over several calls
 * until Reset.
 */
#include "battle/entities/fsm/ExpressionCompiler.h"

#include "battle/entities/fsm/ExpressionExecution.h"
#include "battle/entities/fsm/Function.h"
#include "engine/Numbers.h"

namespace ZFSM {

using engine::ParseError;
using Ostrel::Math::Symbol;
using Ostrel::Math::Type;

namespace {

OpCode GetOpCode(const std::string& op) {
    static const std::unordered_map<std::string_view, OpCode> Codes = {
        {"<", OpCode::OpLT},  {">", OpCode::OpGT},  {"+", OpCode::OpAdd}, {"-", OpCode::OpSub},
        {"*", OpCode::OpMul}, {"/", OpCode::OpDiv}, {"^", OpCode::OpPow}, {"=", OpCode::OpEqual},
        {"&", OpCode::OpAnd}, {"|", OpCode::OpOr},  {"!", OpCode::OpNot},
    };
    const auto code = Codes.find(op);
    if (code == Codes.end()) throw ParseError{"_GetOpCode Not Found " + op};
    return code->second;
}

bool IsOperator(const Command& command) {
    // Relies on the order of OpCode: every operator must stay between OpLT and OpNot.
    return command.opCode >= OpCode::OpLT && command.opCode <= OpCode::OpNot;
}

// What would make a finished program answer nonsense: a value that no command computes, or one that another
// term overwrites because both read alike, as "!(a & b)" and "!a & b" do.
std::optional<ParseError> FindFault(std::span<const Command> commands,
                                    const std::vector<std::string>& slots) {
    // For each slot, the last command that wrote it so far, or null. Only commands of the current
    // expression count, even if an earlier one filled the same slot.
    std::vector<const Command*> writers(slots.size());
    for (const Command& command : commands) {
        const int32_t slot = command.OutputVariableIndex;
        if (command.opCode == OpCode::opResult) {
            if (!writers[slot]) return ParseError{"Nothing computes " + slots[slot] + "."};
            // The result command only reads its slot, so it is not entered as a writer.
            continue;
        }
        // Operands come in pairs, the kind first and then the constant or slot, hence the step of
        // 2.
        for (size_t i = 0; command.Args && i + 1 < command.Args->size(); i += 2) {
            const int32_t value = (*command.Args)[i + 1];
            if ((*command.Args)[i] == static_cast<int32_t>(OpCode::OpVariable) && !writers[value]) {
                return ParseError{"Nothing computes " + slots[value] + "."};
            }
        }
        const Command* earlier = std::exchange(writers[slot], &command);
        // The same term may occur twice, since an equal command computes the same value again.
        // Only a different command for the slot is a fault.
        if (earlier && IsOperator(command) && *earlier != command) {
            return ParseError{"Two different terms read " + slots[slot] + "."};
        }
    }
    return std::nullopt;
}

}  // namespace

std::optional<ParseError> ExpressionCompiler::Compile(std::string_view expression) {
    // Every function and variable counts 1, so that each step of the evaluation is seen.
    Ostrel::Math::Function parser;
    parser.LogsVariables = false;  // a battle compiles hundreds
    parser.DefaultVariableEvaluation = [](const std::string&) { return 1.0; };
    parser.DefaultFunctionEvaluation = [](const std::string& name, const std::vector<Symbol>&) {
        // Must be the same text that OnFunctionCall uses for its slot, or operators could not find
        // the function's value.
        return Symbol{name + "()", 1.0, Type::Result};
    };
    parser.OnFunctionEval.Add(this, &ExpressionCompiler::OnFunctionCall);
    parser.OnVariableEval.Add(this, &ExpressionCompiler::OnVariableEval);
    parser.OnOperator.Add(this, &ExpressionCompiler::OnOperator);
    parser.OnResult.Add(this, &ExpressionCompiler::OnResult);

    mMistake.clear();
    // Earlier expressions may already have left commands, so the checks below start here. A
    // failure does not remove what was recorded after this point.
    const size_t begin = mCompileData.size();
    try {
        parser.Parse(expression);
        parser.Infix2Postfix();
        parser.EvaluatePostfix();
    } catch (const ParseError& error) {
        // GetOpCode and GetVariableIndex throw from inside the parser's events and end up here.
        return error;
    }
    if (parser.Error()) return ParseError{parser.ErrorDescription()};
    if (mCompileData.size() == begin || mCompileData.back().opCode != OpCode::opResult) {
        return ParseError{"The terms do not join to one value."};
    }
    // The handlers only note such a mistake and let the evaluation go on, so it has to be looked
    // at here. The last one noted is reported.
    if (!mMistake.empty()) return ParseError{mMistake};
    return FindFault(std::span(mCompileData).subspan(begin), mVariableIndex);
}

void ExpressionCompiler::Reset() {
    // Both go together, because the commands refer to slots by their position in the other list.
    mCompileData.clear();
    mVariableIndex.clear();
}

void ExpressionCompiler::OnFunctionCall(const std::string& name, const std::vector<Symbol>& args) {
    // The brackets keep a function and a variable of the same name in different slots.
    Command command{OpCode::OpFunctionEval, std::nullopt, GetVariableIndex(name + "()"), name};
    for (const Symbol& arg : args) AddOperand(command, arg, arg.m_type != Type::Variable);
    mCompileData.push_back(std::move(command));
}

void ExpressionCompiler::OnVariableEval(const std::string& name) {
    mCompileData.push_back({OpCode::OpVariableEval, std::nullopt, GetVariableIndex(name), name});
}

void ExpressionCompiler::OnOperator(const std::string& op, const Symbol& left, const Symbol& right) {
    Command command{GetOpCode(op)};
    // The parser knows neither "<=" nor a sign behind an operator: some operator then lacks its left side.
    if (left.m_type == Type::Value && left.m_name == "null" && op != "!" && op != "-") {
        // "!" and "-" are exempt because they may stand before a single operand.
        mMistake = "Nothing stands to the left of " + op + ".";
    }
    // Only a Value is written as a constant; a variable or an earlier result is read from its
    // slot. In "a < 3", a has slot 0, the operands are 14, 0, 13, 3, and the output "a<3" gets
    // slot 1.
    AddOperand(command, left, left.m_type == Type::Value);
    AddOperand(command, right, right.m_type == Type::Value);
    command.OutputVariableIndex = GetVariableIndex(left.m_name + op + right.m_name);
    mCompileData.push_back(std::move(command));
}

void ExpressionCompiler::OnResult(const std::string& name) {
    mCompileData.push_back({OpCode::opResult, std::nullopt, GetVariableIndex(name)});
}

void ExpressionCompiler::AddOperand(Command& command, const Symbol& symbol, bool isConstant) {
    // A constant such as 0.5 would lose its fraction. The shortened number is still written below,
    // but Compile then returns the mistake.
    if (isConstant && symbol.m_value != engine::Truncate(symbol.m_value)) {
        mMistake = "Byte code holds whole numbers only, not " + symbol.m_name + ".";
    }
    // The list is created with the first operand, so a command without operands has none at all.
    if (!command.Args) command.Args.emplace();
    command.Args->push_back(static_cast<int32_t>(isConstant ? OpCode::OpConstant : OpCode::OpVariable));
    command.Args->push_back(isConstant ? engine::Truncate(symbol.m_value) : GetVariableIndex(symbol.m_name));
}

int32_t ExpressionCompiler::GetVariableIndex(const std::string& name) {
    // Equal text always gives the same slot, and the search is linear because the list is limited
    // to the executor's memory size.
    const auto known = std::find(mVariableIndex.begin(), mVariableIndex.end(), name);
    if (known != mVariableIndex.end()) return static_cast<int32_t>(known - mVariableIndex.begin());
    // The limit covers all expressions compiled since the last Reset, as they share the slots.
    if (mVariableIndex.size() == ExpressionExecution::MemorySize) {
        throw ParseError{"The expression has more values than the memory holds."};
    }
    mVariableIndex.push_back(name);
    return static_cast<int32_t>(mVariableIndex.size() - 1);
}

}  // namespace ZFSM
