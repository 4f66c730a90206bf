#pragma once

#include <string_view>

// The small coloured pictures that a font has for things: 🪙, 🎁.
namespace engine {

struct Bitmap;

// Whether a word is such a picture, and no name of an icon.
inline bool IsGlyph(std::string_view word) { return !word.empty() && (word.front() & 0x80) != 0; }
// So many pixels high, with a dark outline; its middle is the bitmap's `left` and `top`.
Bitmap DrawGlyph(std::string_view glyph, float pixels);

}  // namespace engine
