#pragma once

#include "engine/Math.h"
#include "engine/scene/Component.h"

namespace engine {

class Painter;

// A component that draws its object on the canvas.
class Widget : public Component {
public:
    // Whether the pointer meets it.
    bool hitTest = true;

    virtual void Paint(Painter& painter, const Rect& place) = 0;
    // Drawn after the children, for what lies over them.
    virtual void PaintOver(Painter&, const Rect&) {}

    // What it needs by itself: the width it would like, and the height it has at the width that it gets.
    virtual float WantedWidth() const { return 0; }
    virtual float HeightAt(float /*width*/) const { return 0; }

protected:
    // An object that shows something has a rectangle.
    void Created() override;
    // Its looks changed so that the layout must be done again.
    void Relayout() const;
};

}  // namespace engine
