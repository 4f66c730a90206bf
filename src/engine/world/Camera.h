#pragma once

#include "engine/Math.h"
#include "engine/scene/Component.h"

#include <boost/describe/enum.hpp>

#include <cstdint>
#include <vector>

namespace engine {

struct Ray {
    Vector3 origin;
    Vector3 direction;  // of length 1
};

// Looks at the world from its object's place, along its forward axis. Screen points are canvas units, y up
// from the lower left, with the distance from the camera as z; viewport points run from 0 to 1 instead.
class Camera : public Component {
public:
    enum class Clear { Sky, Color, Depth };
    BOOST_DESCRIBE_NESTED_ENUM(Clear, Sky, Color, Depth)

    // Cameras draw from the lowest order to the highest, each over what stands there when it clears only
    // depth.
    float order = 0;
    Clear clear = Clear::Sky;
    Color color{0, 0, 0, 1};
    float fieldOfView = 60;        // from the lower to the upper edge, in degrees
    uint32_t layers = 0xFFFFFFFF;  // one bit a layer
    bool interface = false;        // sees the canvas, whose world is the screen
    // Unless it is zero, the camera draws into a picture of this size instead of onto the screen.
    Vector2 offScreenSize;

    // How it sees the world at one moment, for whoever asks for several points.
    struct View {
        Vector3 eye;
        Quaternion turnBack;
        Vector2 screen;
        float scale = 0;  // of what lies at a distance of 1

        Vector3 ToScreen(Vector3 world) const;
    };

    Camera();
    ~Camera() override;

    View ViewNow() const;
    // z is negative for what lies behind the camera.
    Vector3 ToScreen(Vector3 world) const;
    Vector3 FromScreen(Vector3 screen) const;
    Vector3 ToViewport(Vector3 world) const;
    Vector3 FromViewport(Vector3 viewport) const;
    Ray RayThrough(Vector2 screen) const;
    // How large a world unit looks at that distance.
    float PixelsPerUnit(float distance) const;

    // The first active one tagged "MainCamera", or none.
    static Camera* Main();
    // The active ones in drawing order.
    static std::vector<Camera*> Active();

    static void Describe(ClassTable<Camera>& table);

private:
    // The height of the picture at a distance of 1.
    float UnitHeight() const;
};

}  // namespace engine
