#pragma once

#include <optional>
#include <string_view>

// Pictures and sounds also come from packages and the web. The decoders believe what a file says about
// itself, so they get only files of a known format that are complete and of a sensible size.
namespace engine {

// PNG or JPEG.
bool IsWholePicture(std::string_view file);
// The length of a sound: Ogg Vorbis, or WAV with plain samples. None for any other file.
std::optional<float> SecondsOfSound(std::string_view file);

}  // namespace engine
