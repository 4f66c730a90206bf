#pragma once

#include "engine/Math.h"
#include "engine/scene/Component.h"

#include <optional>

namespace engine {

class Camera;
class Painter;

// A component that a camera draws in the world. Far ones are drawn first.
class WorldShape : public Component {
public:
    // What lies on this layer is measured in canvas units, and drawn over the interface.
    static constexpr int InterfaceLayer = 5;

    WorldShape();
    ~WorldShape() override;

    // On the ground, under everything that stands there.
    virtual void PaintShadow(Painter&, const Camera&) const {}
    virtual void Paint(Painter& painter, const Camera& camera) const = 0;
    // No camera sees what stands below a canvas: that draws it in its turn, if it can be drawn there.
    virtual void PaintOnCanvas(Painter&, Vector2 /*place*/) const {}

    // Where its object is drawn: in a crowd, beside its place.
    virtual Vector3 ShownPlace() const;
    // Before each picture; a second one of the same frame looks like the first.
    virtual void FollowCrowd();

protected:
    Vector3 Shift() const { return mShift; }

private:
    Vector3 mShift;
    // In the last picture that showed it.
    Vector3 mLastAnchor;
    std::optional<int> mLastFrame;
};

constexpr float WorldUnitsPerDrawingUnit = 0.57f;

// As Camera::ToScreen, but what is above a place stays straight above it, as the drawings of figures do.
Vector3 ToUprightPicture(const Camera& camera, Vector3 place);

// Where a point of the world is on the canvas, and how large a unit of a drawing is there.
struct Spot {
    Vector2 at;
    float scale;
};
// None for what lies behind the camera or far beside its picture. Under a camera that looks down on a field,
// drawings have the same size all over that field, so they keep their images as they move.
std::optional<Spot> SpotOf(const Camera& camera, Vector3 place);

// Draws what all cameras see, behind the interface.
void PaintWorld(Painter& painter);
// Draws what the first camera of the interface sees of its layer.
void PaintOverInterface(Painter& painter);

}  // namespace engine
