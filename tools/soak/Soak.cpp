#include "Soak.h"

#include "engine/Text.h"

#include <chrono>
#include <cstdlib>

namespace Soak {
namespace {

const auto Start = std::chrono::steady_clock::now();

template <class Number>
Number Option(const char* variable, Number otherwise) {
    const char* text = std::getenv(variable);
    return text ? engine::ParseNumber<Number>(text).value_or(otherwise) : otherwise;
}

}  // namespace

uint32_t Seed() { return Option<uint32_t>("VORN_SEED", 1); }

bool IsTimeUp() {
    using Minutes = std::chrono::duration<float, std::ratio<60>>;
    return std::chrono::steady_clock::now() - Start > Minutes(Option<float>("VORN_MINUTES", 1));
}

}  // namespace Soak
