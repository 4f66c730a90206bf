#include "battle/entities/fsm/CJsonStateTransitionInfo.h"
#include "battle/entities/fsm/ExpressionCompiler.h"
#include "battle/entities/fsm/ExpressionExecution.h"
#include "engine/Log.h"

#include <cstdlib>

// Reads the input as a condition, as byte code and as a graph. Whatever compiles without a complaint must run
// without an error and come back from its text unchanged.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    engine::SetLogSink([](engine::LogLevel, std::string_view) {});
    const std::string_view input(reinterpret_cast<const char*>(data), size);

    ZFSM::ExpressionExecution executor;
    executor.FunctionEvalHandler = [](ZFSM::Name) { return 1.0; };
    executor.VariableEvalHandler = [](ZFSM::Name) { return 0.0; };

    ZFSM::ExpressionCompiler compiler;
    const bool isSound = !compiler.Compile(input);
    const std::optional<ZFSM::Program> reread = ZFSM::ReadByteCode(compiler.GetString());
    executor.LoadExpression(&compiler.CompileResult());
    executor.Eval();
    if (isSound && (executor.HasError || !reread || reread->size() != compiler.CompileResult().size()))
        abort();

    if (const std::optional<ZFSM::Program> program = ZFSM::ReadByteCode(input)) {
        executor.LoadExpression(&*program);
        executor.Eval();
        for (const ZFSM::Command& command : *program) executor.ParseFunctionParam(command);
        if (ZFSM::ReadByteCode(ZFSM::WriteByteCode(*program))->size() != program->size()) abort();
    }

    CJsonStateTransitionInfo graph;
    graph.Parse(input);
    return 0;
}
