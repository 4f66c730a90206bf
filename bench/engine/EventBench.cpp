/*
 * Times raising an event that a hundred listeners hear through a member function.
 */
#include "engine/Event.h"

#include <benchmark/benchmark.h>

namespace {

using namespace engine;

struct Listener : Object {
    void Hear(int value) { sum += value; }
    int sum = 0;
};

void RaiseToHundred(benchmark::State& state) {
    // Has its full size from the start, because the event is given the listeners' addresses.
    std::vector<Listener> listeners(100);
    Event<int> event;
    for (Listener& listener : listeners) event.Add(&listener, &Listener::Hear);
    for (auto _ : state) {
        event.Raise(1);
        benchmark::DoNotOptimize(listeners.back().sum);
    }
}
BENCHMARK(RaiseToHundred);

}  // namespace
