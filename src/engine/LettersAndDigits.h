#pragma once

#include <string_view>

namespace engine {

// Whether every character is a letter or a digit of any script, or one of the ASCII signs in `besides`.
bool HasOnlyLettersAndDigits(std::string_view text, std::string_view besides = "");

}  // namespace engine
