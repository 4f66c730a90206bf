#pragma once

#include "engine/Event.h"

#include <functional>
#include <optional>

// Infix expressions as content authors write them: "IsStun() & !IsTargetNull()".
namespace Ostrel::Math {

enum class Type : int32_t { Variable, Value, Operator, Function, Result, Bracket, Comma, Error };

struct Symbol {
    std::string m_name;
    double m_value = 0;
    Type m_type = Type::Value;

    bool operator==(const Symbol&) const = default;
};

// Reads an expression in three stages: symbols, postfix order, value. Whatever ends a stage early is thrown
// as engine::ParseError; what only ends the evaluation is told by Error().
class Function {
public:
    // Arguments arrive last first.
    using FunctionEvaluation =
        std::function<Symbol(const std::string& name, const std::vector<Symbol>& args)>;
    // None stands for an answer that is no number.
    using VariableEvaluation = std::function<std::optional<double>(const std::string& name)>;

    FunctionEvaluation DefaultFunctionEvaluation;
    VariableEvaluation DefaultVariableEvaluation;
    bool LogsVariables = true;

    // Raised in the order of evaluation.
    engine::Event<const std::string&, const std::vector<Symbol>&> OnFunctionEval;
    engine::Event<const std::string&> OnVariableEval;
    engine::Event<const std::string&, const Symbol&, const Symbol&> OnOperator;
    engine::Event<const std::string&> OnResult;

    void Parse(std::string_view equation);
    void Infix2Postfix();
    void EvaluatePostfix();

    static int Precedence(const Symbol& symbol);
    Symbol Evaluate(Symbol left, const std::string& opr, Symbol right);
    Symbol EvaluateFunction(const std::string& name, std::vector<Symbol> args);
    double EvaluateVariable(const std::string& name);

    // Of the last evaluation that came to one value.
    double Result() const { return mResult; }
    const std::vector<Symbol>& Equation() const { return mEquation; }
    const std::vector<Symbol>& Postfix() const { return mPostfix; }
    void UpdatePosfix(std::vector<Symbol> data) { mPostfix = std::move(data); }
    // The distinct variables of the equation; setting them gives their values to the postfix list.
    std::vector<Symbol> Variables() const;
    void SetVariables(const std::vector<Symbol>& variables);
    bool Error() const { return mError; }
    const std::string& ErrorDescription() const { return mErrorDescription; }

private:
    void AddToken(std::string token, Type type);
    void AddMark(std::string mark);
    void CloseBracket();
    std::vector<Symbol> TakeArguments();
    Symbol Pop();
    bool PushResult(Symbol result);

    bool mError = false;
    std::string mErrorDescription = "None";
    double mResult = 0;
    std::vector<Symbol> mEquation;
    std::vector<Symbol> mPostfix;
    std::vector<Symbol> mStack;
};

}  // namespace Ostrel::Math
