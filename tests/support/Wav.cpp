/*
 * Builds a WAV file in memory, a head of 44 bytes and then the samples, whose true length is not
 * checked against the claimed one.
 */
#include "support/Wav.h"

#include "engine/Numbers.h"

namespace {

// Copies the lowest bytes first, the order that WAV wants, as long as the machine is
// little-endian.
std::string Number(uint32_t value, size_t bytes) { return {reinterpret_cast<const char*>(&value), bytes}; }

}  // namespace

std::string Wav(uint32_t rate, uint32_t bytesPerSample, uint32_t claimed, const std::string& samples) {
    const std::string format = Number(1, 2) + Number(1, 2) + Number(rate, 4) +
                               Number(rate * bytesPerSample, 4) + Number(bytesPerSample, 2) +
                               Number(8 * bytesPerSample, 2);
    return "RIFF" + Number(36 + claimed, 4) + "WAVEfmt " + Number(16, 4) + format + "data" +
           Number(claimed, 4) + samples;
}

std::string SilentWav(float seconds) {
    constexpr uint32_t Rate = 8000;
    const auto count = engine::Round<uint32_t>(seconds * Rate);
    // Samples of one byte are unsigned in WAV, so silence is the middle, 0x80, and not 0.
    return Wav(Rate, 1, count, std::string(count, '\x80'));
}
