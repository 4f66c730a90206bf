#pragma once

#include <optional>
#include <string>

namespace engine {

// Encrypts with a key that only this device has, made on first use. None without such a key.
std::optional<std::string> SealWithDeviceKey(std::string text);
// None for anything that was not sealed here, or was changed since.
std::optional<std::string> OpenWithDeviceKey(std::string sealed);

}  // namespace engine
