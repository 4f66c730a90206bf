#pragma once

#include "battle/entities/fsm/Command.h"
#include "engine/Json.h"
#include "engine/Object.h"

namespace Ostrel::Math {
struct Symbol;
}

namespace ZFSM {

// Turns the conditions that content authors write into the byte code that graph files store.
class ExpressionCompiler : public engine::Object {
public:
    // Appends the commands of an expression; equal terms share their slots until Reset. Answers what is
    // wrong with the expression, which then has commands that should not be run.
    std::optional<engine::ParseError> Compile(std::string_view expression);
    void Reset();

    const Program& CompileResult() const { return mCompileData; }
    std::string GetString() const { return WriteByteCode(mCompileData); }

private:
    void OnFunctionCall(const std::string& name, const std::vector<Ostrel::Math::Symbol>& args);
    void OnVariableEval(const std::string& name);
    void OnOperator(const std::string& op, const Ostrel::Math::Symbol& left,
                    const Ostrel::Math::Symbol& right);
    void OnResult(const std::string& name);
    int32_t GetVariableIndex(const std::string& name);
    void AddOperand(Command& command, const Ostrel::Math::Symbol& symbol, bool isConstant);

    Program mCompileData;
    std::vector<std::string> mVariableIndex;  // the name of each slot
    std::string mMistake;                     // what compiles, but surely isn't meant
};

}  // namespace ZFSM
