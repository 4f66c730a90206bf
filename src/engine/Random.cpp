#include "engine/Random.h"

#include <openssl/rand.h>

#include <random>
#include <stdexcept>

namespace engine {

namespace {

std::mt19937& Generator() {
    thread_local std::mt19937 generator{std::random_device()()};
    return generator;
}

}  // namespace

int Random(int begin, int end) {
    return end > begin ? std::uniform_int_distribution(begin, end - 1)(Generator()) : begin;
}

float Random(float begin, float end) {
    constexpr int Steps = 1 << 24;  // a float holds every one of them, and so both ends come up
    return begin + (end - begin) * (static_cast<float>(Random(0, Steps + 1)) / Steps);
}

void SeedRandom(uint32_t seed) { Generator().seed(seed); }

std::vector<uint8_t> SecretBytes(int count) {
    std::vector<uint8_t> bytes(static_cast<size_t>(count));
    // Guessable bytes would be worse than none.
    if (RAND_bytes(bytes.data(), count) != 1) throw std::runtime_error("the system has no random bytes");
    return bytes;
}

}  // namespace engine
