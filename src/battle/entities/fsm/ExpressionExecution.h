#pragma once

#include "battle/entities/fsm/Command.h"

#include <array>
#include <functional>

namespace ZFSM {

// Runs compiled conditions. Every function in a program is called, whatever the others answered: conditions
// have side effects.
class ExpressionExecution {
public:
    // The value of a condition function or variable, or none when it failed.
    using EvaluateFunctionDelegate = std::function<std::optional<double>(Name function)>;
    using EvaluateVariableDelegate = std::function<std::optional<double>(Name variable)>;

    EvaluateFunctionDelegate FunctionEvalHandler;
    EvaluateVariableDelegate VariableEvalHandler;

    // The program to run, which the caller keeps; programs read from a text live as long as the game.
    void LoadExpression(const Program* program) { mCommandList = program; }
    // Reads each text once. False for a text that is no program: then the loaded one stays.
    bool LoadExpression(const std::string& byteCode);
    const Program* GetCompileData() const { return mCommandList; }

    void Eval();
    double Result = 0;
    bool HasError = false;
    std::string ErrorCode;

    // The value of an operand. False when the command has no such operand or it lies outside the memory.
    bool GetOperatorData(size_t index, const Command& command, double& value) const;
    // All operands, each none when it is of an unknown kind; none at all when the command has no list.
    std::optional<std::vector<std::optional<double>>> ParseFunctionParam(const Command& command) const;

    static constexpr int32_t MemorySize = 100;

private:
    bool Run(const Command& command);
    bool TakeResult(int32_t slot);
    std::optional<double> Compute(const Command& command) const;
    bool FailAt(const Command& command);
    bool Fail(std::string_view what);

    std::array<double, MemorySize> mRunTimeMemory = {};
    const Program* mCommandList = nullptr;
};

}  // namespace ZFSM
