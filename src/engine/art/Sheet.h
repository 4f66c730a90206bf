#pragma once

#include "engine/art/Inking.h"
#include "engine/art/Outline.h"

namespace engine {

struct Bitmap;

// Collects drawings, and turns them into pixels. `content/Art/README.md` tells how shapes are written.
// Places are pixels, y down.
class Sheet {
public:
    // Over what is there. Faulty shapes are logged, and what comes behind them is left out.
    void Add(std::string_view shapes, const Inking& inking, Vector2 at, float scale);

    // Around all that was added; y is the upper edge.
    Rect Bounds() const;
    // All of it, with the origin at the bitmap's `left` and `top`.
    Bitmap Draw() const;
    // What lies between the origin and that size.
    Bitmap Draw(int width, int height) const;

private:
    using Words = std::span<const std::string_view>;

    void AddShapes(std::string_view shapes, const Inking& inking, const Placement& placement);
    void AddDrawing(std::string_view name, Words words, const Inking& outer, const Placement& placement);
    void AddScattered(std::string_view name, Words words, const Inking& inking, const Placement& placement);
    void AddShape(std::string_view ink, const Outline& outline, const Inking& inking, float scale);
    void AddPath(const Outline& outline, std::string_view fill, Color line, float lineWidth);
    // Both answer the fill that refers to them. A glow fades from the oval's middle to its edge.
    std::string AddGradient(const Rect& place, std::initializer_list<Color> colors);
    std::string AddGlow(const Placement& oval, Color color);
    void Cover(const Rect& place, float margin);
    Bitmap Draw(int width, int height, Vector2 origin) const;

    std::string mSvg;
    int mGradients = 0;
    int mDepth = 0;  // of drawings within drawings
    Extent mExtent;
};

}  // namespace engine
