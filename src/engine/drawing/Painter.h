#pragma once

#include "engine/Math.h"

#include <functional>
#include <span>
#include <string_view>
#include <vector>

namespace engine {

class Sprite;
struct Bitmap;
struct Grading;

enum class Face { Regular, Bold, Black, Icons };

struct TextStyle {
    Face face = Face::Bold;
    float size = 34;
    Color color;
    // A darker, softer copy just below, for text that lies on pictures.
    bool shadow = false;
    // Added between two letters.
    float spacing = 0;
    // Unless it is clear, the letters fade into this colour towards their lower end.
    Color bottom{0, 0, 0, 0};
    // The width of a dark line around the letters.
    float outline = 0;
};

// The one shape that the interface is made of: a rounded box with a gradient from top to bottom, a line
// around it and a soft shadow below it.
struct BoxStyle {
    Color top;
    Color bottom;
    float corner = 0;
    Color line{0, 0, 0, 0};
    float lineWidth = 0;
    float shadow = 0;        // its strength, 0 to 1
    Color glow{0, 0, 0, 0};  // a faint light in the middle of its upper end, for backgrounds

    bool operator==(const BoxStyle&) const = default;
};

struct PaintVertex {
    Vector2 position;
    Color color;
};

// Draws in canvas units, y up from the lower left, onto a window or a picture.
class Painter {
public:
    virtual ~Painter() = default;

    virtual void Box(const Rect& place, const BoxStyle& style) = 0;
    // One line without markup. `place` is the left end of its baseline.
    virtual void Text(Vector2 place, std::string_view text, const TextStyle& style) = 0;
    // An icon by its name, or a colour glyph, around a point.
    virtual void Icon(Vector2 center, std::string_view name, float size, Color color,
                      bool shadow = false) = 0;
    virtual void Picture(const Rect& place, const Sprite& sprite, Color tint = {}) = 0;
    // An image with its `left` and `top` at a point. `draw` is told how many pixels a unit of it takes, and
    // is asked only for a key and a size that the painter has not kept.
    virtual void Stamp(Vector2 place, float size, std::string_view key,
                       const std::function<Bitmap(float scale)>& draw) = 0;
    // A closed outline with a gradient from top to bottom and smooth edges: hills, trees, shadows on the
    // ground.
    virtual void Shape(std::span<const Vector2> outline, Color top, Color bottom) = 0;
    // Triples of vertices, for sparks and rays; their edges are not smoothed.
    virtual void Triangles(std::span<const PaintVertex> vertices) = 0;

    // Until the matching Pop, drawing is cut at `place`, is one picture that is this much fainter, or turned
    // about a point.
    virtual void PushClip(const Rect& place) = 0;
    virtual void PopClip() = 0;
    virtual void PushOpacity(float opacity) = 0;
    virtual void PopOpacity() = 0;
    // The point itself comes to lie on a whole pixel, so the parts of something that moves keep their
    // distances.
    virtual void PushTurn(Vector2 center, float degrees, Vector2 scale) = 0;
    virtual void PopTurn() = 0;
    // Until the matching Pop, all colours are changed by a table.
    virtual void PushGrading(const Grading& grading) = 0;
    virtual void PopGrading() = 0;
    // Moves what has been painted in an ellipse from side to side in waves: by so much in its middle, and not
    // at its edge. At a phase of 1 the waves look as at 0.
    virtual void Tremble(const Rect& place, float strength, float phase) = 0;
};

// The outline of an ellipse, for Painter::Shape.
std::vector<Vector2> EllipseIn(const Rect& place);

// Measures as the painter draws; needs no painter and no window.
float TextWidth(std::string_view text, const TextStyle& style);
// Above and below the baseline.
float TextAscent(const TextStyle& style);
float TextDescent(const TextStyle& style);
// Whether the icon font has an icon of that name, or the name is a colour glyph.
bool HasIcon(std::string_view name);

}  // namespace engine
