#pragma once

#include <string_view>

namespace engine {
class Painter;
}

// Screens drawn by hand, to judge the painter by: "shop", "battle" and "battlefield". False for any other name.
bool IsTestCard(std::string_view name);
bool PaintTestCard(engine::Painter& painter, std::string_view name);
