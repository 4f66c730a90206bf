#pragma once

#include "engine/Math.h"

#include <optional>
#include <string_view>

namespace engine {

// "FF8000", or with its opacity "FF800080"; none for anything else.
std::optional<Color> ParseHexColor(std::string_view digits);

}  // namespace engine
