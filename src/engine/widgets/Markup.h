#pragma once

#include "engine/drawing/Painter.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The letters of a label without their markup, and where their colour changes.
struct MarkedText {
    struct Change {
        size_t at;
        Color color;
        bool own;  // false: back to the label's colour
    };
    std::string text;
    std::vector<Change> changes;
};

// "<color=#RRGGBBAA>" or six digits, up to "</color>"; "<<" is a "<". Whatever else looks like a tag is text.
MarkedText ReadMarkup(std::string_view source);

// A piece of a text that is drawn as one line.
struct TextLine {
    size_t begin;
    size_t end;
    float width;
};

// Lines end where they are written to end; where they are too wide, also at blanks and between Chinese
// characters, and within words that are too long for any line.
std::vector<TextLine> BreakLines(std::string_view text, const TextStyle& style, float width);

}  // namespace engine
