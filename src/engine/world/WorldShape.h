#pragma once

#include "engine/Component.h"

namespace engine {

class Camera;
class Painter;

// A component that a camera draws in the world. Far ones are drawn first.
class WorldShape : public Component {
public:
    WorldShape();
    ~WorldShape() override;

    // On the ground, under everything that stands there.
    virtual void PaintShadow(Painter&, const Camera&) const {}
    virtual void Paint(Painter& painter, const Camera& camera) const = 0;
};

// Draws what all cameras see, behind the interface.
void PaintWorld(Painter& painter);

}  // namespace engine
