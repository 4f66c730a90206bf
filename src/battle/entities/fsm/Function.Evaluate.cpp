/*
 * Computes an expression from its postfix list with a stack of symbols. EvaluatePostfix pushes
 * operands and commas, and operators and functions replace what they take by one result; a single
 * symbol left at the end is the value. The events let listeners follow the steps while they
 * happen. Faults take two ways: an Error symbol stops the walk and sets mError, while a missing
 * argument or an unanswered variable is thrown.
 */
#include "battle/entities/fsm/Function.h"

#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Numbers.h"

#include <fmt/format.h>

namespace Ostrel::Math {

namespace {

// Only 1 and the fractions above it count as true here.
bool IsTrue(double value) { return engine::Truncate<int64_t>(value) == 1; }

// The value, or the text of an error.
std::variant<double, std::string> Calculate(double left, const std::string& opr, double right) {
    // Operators are one byte long; a longer mark, such as a character outside ASCII, becomes '\0'
    // here and ends as undefined.
    switch (opr.size() == 1 ? opr[0] : '\0') {
        case '^': return std::pow(left, right);
        case '/':
            if (right == 0) return "Divide by Zero.";
            return left / right;
        case '*': return left * right;
        // The remainder takes the sign of the left side: -7 % 3 is -1.
        case '%': return std::fmod(left, right);
        case '+': return left + right;
        case '-': return left - right;
        case '>': return left > right ? 1.0 : 0.0;
        case '<': return left < right ? 1.0 : 0.0;
        case '=': return left == right ? 1.0 : 0.0;
        case '|': return IsTrue(left) || IsTrue(right) ? 1.0 : 0.0;
        case '&': return IsTrue(left) && IsTrue(right) ? 1.0 : 0.0;
        case '!': return IsTrue(right) ? 0.0 : 1.0;
        default: return "Undefine operator: " + opr + ".";
    }
}

}  // namespace

// For "7-2*3" the list is 7 2 3 * -: the star turns 2 and 3 into 6, then the minus turns 7 and 6
// into 1. An evaluation that fails or doesn't end with one symbol keeps the earlier mResult.
void Function::EvaluatePostfix() {
    mStack.clear();
    mError = false;
    for (const Symbol& symbol : mPostfix) {
        if (symbol.m_type == Type::Operator) {
            // Stands in for a side that isn't there, so "-3" is computed as 0 - 3.
            const Symbol missing{"null", 0, Type::Value};
            Symbol right = mStack.empty() ? missing : Pop();
            // The right side was pushed last, so it comes off first. "!" must leave the symbol
            // below alone: "a&!b" is a b ! &, and a still belongs to the &.
            Symbol left = mStack.empty() || symbol.m_name == "!" ? missing : Pop();
            if (!PushResult(Evaluate(std::move(left), symbol.m_name, std::move(right)))) return;
        } else if (symbol.m_type == Type::Function) {
            if (!PushResult(EvaluateFunction(symbol.m_name, TakeArguments()))) return;
        } else if (symbol.m_type != Type::Bracket && symbol.m_type != Type::Error) {
            mStack.push_back(symbol);
        }
    }
    if (mStack.size() != 1) return;
    const Symbol result = Pop();
    // A variable that stands alone has met no operator or function that would have asked for its
    // value.
    const double value = result.m_type == Type::Variable ? EvaluateVariable(result.m_name) : result.m_value;
    OnResult.Raise(result.m_name);
    mResult = value;
}

bool Function::PushResult(Symbol result) {
    if (result.m_type == Type::Error) {
        mError = true;
        mErrorDescription = result.m_name;
        return false;
    }
    mStack.push_back(std::move(result));
    return true;
}

// f(a,b) leaves a, b and a comma on the stack. A comma on top says that an argument and at least
// one more symbol lie below, so b is taken first, then a.
std::vector<Symbol> Function::TakeArguments() {
    std::vector<Symbol> arguments;
    if (mStack.empty()) return arguments;
    Symbol next = Pop();
    while (next.m_type == Type::Comma) {
        arguments.push_back(Pop());
        next = Pop();
    }
    arguments.push_back(std::move(next));
    return arguments;
}

Symbol Function::Pop() {
    if (mStack.empty()) throw engine::ParseError{"An argument is missing."};
    Symbol top = std::move(mStack.back());
    mStack.pop_back();
    return top;
}

Symbol Function::Evaluate(Symbol left, const std::string& opr, Symbol right) {
    // Without a handler a variable keeps the value it carries, from Parse or SetVariables.
    if (DefaultVariableEvaluation) {
        if (left.m_type == Type::Variable) left.m_value = EvaluateVariable(left.m_name);
        if (right.m_type == Type::Variable) right.m_value = EvaluateVariable(right.m_name);
    }
    // Raised before the calculation, so listeners hear of a division by zero too. Both sides have
    // their values by then: even & and | skip nothing.
    OnOperator.Raise(opr, left, right);
    const std::variant<double, std::string> value = Calculate(left.m_value, opr, right.m_value);
    if (const auto* error = std::get_if<std::string>(&value)) return {*error, 0, Type::Error};
    // The type Result keeps a later step from asking for "a+b" as if it were a variable.
    return {left.m_name + opr + right.m_name, std::get<double>(value), Type::Result};
}

Symbol Function::EvaluateFunction(const std::string& name, std::vector<Symbol> args) {
    for (Symbol& arg : args) {
        if (arg.m_type == Type::Variable) arg.m_value = EvaluateVariable(arg.m_name);
    }
    Symbol result = DefaultFunctionEvaluation ? DefaultFunctionEvaluation(name, args)
                                              : Symbol{"Function: " + name + ", not found.", 0, Type::Error};
    // Comes after the events of the arguments, and also when the function failed; PushResult stops
    // the walk only afterwards.
    OnFunctionEval.Raise(name, args);
    return result;
}

double Function::EvaluateVariable(const std::string& name) {
    const std::optional<double> answer =
        DefaultVariableEvaluation ? DefaultVariableEvaluation(name) : std::nullopt;
    if (LogsVariables) {
        engine::LogInfo(
            fmt::format("[VariableEvaluation] {} -> {}", name, answer ? engine::ToText(*answer) : ""));
    }
    if (!answer) {
        throw engine::ParseError{
            "[FSMFunction][Evaluate] m_defaultVariableEvaluation Should be return double type for " + name};
    }
    OnVariableEval.Raise(name);
    return *answer;
}

}  // namespace Ostrel::Math
