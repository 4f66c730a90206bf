#pragma once

#include "engine/drawing/Look.h"
#include "engine/templates/Words.h"

#include <optional>

namespace engine {

// The measures and looks of a kind of object; content/README.md lists them for authors.
struct KindMeasures {
    // Between its edges and what lies in it.
    float top = 0;
    float side = 0;
    float bottom = 0;
    float width = 0;  // at least, unless a template says otherwise
    float height = 0;
    float gap = 24;
};
KindMeasures MeasuresOf(const Words& words);

// What is drawn behind its content, and how its own text looks.
std::optional<BoxLook> LookOf(const Words& words);
TextStyle TextStyleOf(const Words& words);

// One that is nothing but a text.
inline bool IsText(Kind kind) { return kind >= Kind::Title; }
// Icon, caption and children stand in a row in it.
bool IsWidget(Kind kind);
// Lies over its parent and takes no room there.
bool LiesOnTop(const Words& words);

}  // namespace engine
