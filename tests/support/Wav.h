#pragma once

#include <cstdint>
#include <string>

// A WAV file of one channel. Its head says that `claimed` bytes of samples follow.
std::string Wav(uint32_t rate, uint32_t bytesPerSample, uint32_t claimed, const std::string& samples);
std::string SilentWav(float seconds);
