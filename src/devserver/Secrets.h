#pragma once

#include <string>
#include <string_view>

namespace devserver {

// Digits and letters that nobody can guess.
std::string NewSecret();
// What is stored in place of a password. Slow on purpose.
std::string HashPassword(std::string_view password, std::string_view salt);
// Takes equally long wherever the texts differ.
bool IsSameSecret(std::string_view a, std::string_view b);

}  // namespace devserver
