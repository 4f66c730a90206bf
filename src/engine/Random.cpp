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
    return begin + (end - begin) * std::uniform_real_distribution<float>()(Generator());
}

std::vector<uint8_t> SecretBytes(int count) {
    std::vector<uint8_t> bytes(static_cast<size_t>(count));
    // Guessable bytes would be worse than none.
    if (RAND_bytes(bytes.data(), count) != 1) throw std::runtime_error("the system has no random bytes");
    return bytes;
}

}  // namespace engine
