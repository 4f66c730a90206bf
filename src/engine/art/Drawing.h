#pragma once

#include "engine/art/Inking.h"

namespace engine {

class Painter;

// Paints shapes such as "@tree" with their origin at a point of the canvas, and turned about it clockwise.
// Each size and inking is drawn once and kept; turning costs no new image.
void PaintDrawing(Painter& painter, std::string_view shapes, const Inking& inking, Vector2 at, float size,
                  float degrees = 0);

// The nearest of a few sizes, each an eighth larger than the last: for what grows and shrinks.
float SteppedSize(float size);

// The inking of these words; one that is unknown is logged.
Inking InkingOf(std::string_view words);

}  // namespace engine
