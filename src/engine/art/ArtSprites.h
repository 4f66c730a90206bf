#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace engine {

class Sprite;

// From words of `Pictures.json` that begin with one of these; none for any others.
//
//     draw @tile fire; 🔥     shapes, a colour glyph or both, as large as they fit
//     scene @lobby            shapes that fill the whole picture from within 2048 × 1152
//     bust h2                 the portrait of a figure
//     figure h2               all of it
std::unique_ptr<Sprite> MakeArtSprite(std::string name, std::string_view words);

}  // namespace engine
