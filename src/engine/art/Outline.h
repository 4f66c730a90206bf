#pragma once

#include "engine/Math.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Takes the points of a drawing to where it lies, y down.
struct Placement {
    Vector2 origin;
    Vector2 across{1, 0};
    Vector2 down{0, 1};

    Vector2 operator()(Vector2 point) const { return origin + across * point.x + down * point.y; }
    // Of something that lies within this one, turned clockwise and then stretched.
    Placement Inner(Vector2 at, float degrees, Vector2 stretch) const;
    // How much longer lines become.
    float Scale() const;
};

// Clockwise, where y points down.
Vector2 Turned(Vector2 point, float degrees);

// Around points, y down.
struct Extent {
    Vector2 least{1e9f, 1e9f};
    Vector2 most{-1e9f, -1e9f};

    void Add(Vector2 point);
    Rect Box() const { return {least.x, least.y, most.x - least.x, most.y - least.y}; }
};

// The edge of one shape: lines and curves, as SVG writes them.
class Outline {
public:
    // "o x y rx ry" is an ellipse, "r x y width height corner" a box; all else is a path of M, L, Q, C and Z.
    // Throws ParseError.
    Outline(std::span<const std::string_view> words, const Placement& placement);

    const std::string& Path() const { return mPath; }
    // Around all its points; y is the upper edge.
    Rect Bounds() const { return mExtent.Box(); }
    // Takes the unit circle to an oval as wide and as high as the shape, and turned like it.
    Placement Oval() const;

private:
    void AddEllipse(Vector2 center, Vector2 radii);
    void AddBox(const Rect& box, float corner);
    void AddPath(std::span<const std::string_view> words);
    void Add(char command, std::initializer_list<Vector2> points);
    void AddPoint(Vector2 point);

    Placement mPlacement;
    std::string mPath;
    Extent mExtent;
    Extent mOwnExtent;  // before it is placed
};

}  // namespace engine
