#pragma once

#include <string_view>

namespace engine {
class Painter;
}

// Two screens drawn by hand, to judge the painter by: "shop" and "battle". False for any other name.
bool IsTestCard(std::string_view name);
bool PaintTestCard(engine::Painter& painter, std::string_view name);
