/*
 * Times one check of a compiled condition. The text becomes byte code once, before the loop; each
 * pass then has the transition run that code in the executor, which gets the functions' answers
 * from the handler.
 */
#include "battle/entities/fsm/CTransitionInfo.h"
#include "battle/entities/fsm/ExpressionCompiler.h"
#include "battle/entities/fsm/ExpressionExecution.h"

#include <benchmark/benchmark.h>

namespace {

// A transition whose condition asks ten functions, as a character's machine checks it in every step.
void ConditionOfTenTerms(benchmark::State& state) {
    ZFSM::ExpressionCompiler compiler;
    compiler.Compile("IsA() & !IsB() & IsC() & (IsD() | IsE()) & IsF() & !IsG() & IsH() & (IsI() | IsJ())");
    CTransitionInfo transition;
    transition.ByteCode = compiler.GetString();

    // IsB and IsG are negated, so they must not be among the functions that answer 1. IsE and IsI
    // can stay out, since IsD and IsJ carry their pairs.
    ZFSM::NameTable<double> answers;
    for (const char* name : {"IsA", "IsC", "IsD", "IsF", "IsH", "IsJ"}) answers.Set(name, 1);
    ZFSM::ExpressionExecution executor;
    executor.FunctionEvalHandler = [&](ZFSM::Name name) { return answers.Get(name); };
    executor.VariableEvalHandler = [](ZFSM::Name) { return 0.0; };

    for (auto _ : state) {
        if (!transition.Holds(executor)) state.SkipWithError("The condition must hold.");
    }
}
BENCHMARK(ConditionOfTenTerms);

}  // namespace
