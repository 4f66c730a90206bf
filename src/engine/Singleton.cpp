#include "engine/Singleton.h"

#include <vector>

namespace engine {

namespace {

std::vector<void (*)()>& SingletonDrops() {
    static std::vector<void (*)()> drops;
    return drops;
}

}  // namespace

void DropAllSingletons() {
    // A destructor may use another singleton and so create it anew: go on until none is left.
    while (!SingletonDrops().empty()) {
        void (*const drop)() = SingletonDrops().back();
        SingletonDrops().pop_back();
        drop();
    }
}

void ResetWithSingletons(void (*reset)()) {
    if (std::ranges::count(SingletonDrops(), reset) == 0) SingletonDrops().push_back(reset);
}

namespace internal {

void RememberSingleton(void (*drop)()) { SingletonDrops().push_back(drop); }

void ForgetSingleton(void (*drop)()) { std::erase(SingletonDrops(), drop); }

}  // namespace internal

}  // namespace engine
