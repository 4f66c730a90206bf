#include "engine/world/Camera.h"

#include "engine/device/Input.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <numbers>

namespace engine {

namespace {

std::vector<Camera*> allCameras;

}  // namespace

Camera::Camera() { allCameras.push_back(this); }
Camera::~Camera() { std::erase(allCameras, this); }

float Camera::UnitHeight() const {
    // The field of view seldom changes, and everything on the screen asks.
    static float lastDegrees = 0, lastHeight = 0;
    const float degrees = std::clamp(fieldOfView, 1.0f, 179.0f);
    if (std::exchange(lastDegrees, degrees) != degrees)
        lastHeight = 2 * std::tan(degrees / 360 * std::numbers::pi_v<float>);
    return lastHeight;
}

Camera::View Camera::ViewNow() const {
    const Vector2 screen = Input::ScreenSize();
    return {Owner()->Position(), Inverse(Owner()->Rotation()), screen, screen.y / UnitHeight()};
}

Vector3 Camera::View::ToScreen(Vector3 world) const {
    const Vector3 seen = turnBack * (world - eye);
    // A point beside the camera has no place on the screen: keep it finite and far outside.
    const float distance = std::abs(seen.z) < 1e-4f ? 1e-4f : seen.z;
    const float there = scale / distance;
    return {screen.x / 2 + seen.x * there, screen.y / 2 + seen.y * there, seen.z};
}

Vector3 Camera::ToScreen(Vector3 world) const { return interface ? world : ViewNow().ToScreen(world); }

Vector3 Camera::FromScreen(Vector3 screen) const {
    if (interface) return screen;
    const Vector2 size = Input::ScreenSize();
    const float scale = UnitHeight() * screen.z / size.y;
    const Vector3 seen{(screen.x - size.x / 2) * scale, (screen.y - size.y / 2) * scale, screen.z};
    return Owner()->Position() + Owner()->Rotation() * seen;
}

Vector3 Camera::ToViewport(Vector3 world) const {
    const Vector3 at = ToScreen(world);
    const Vector2 size = Input::ScreenSize();
    return {at.x / size.x, at.y / size.y, at.z};
}

Vector3 Camera::FromViewport(Vector3 viewport) const {
    const Vector2 size = Input::ScreenSize();
    return FromScreen({viewport.x * size.x, viewport.y * size.y, viewport.z});
}

Ray Camera::RayThrough(Vector2 screen) const {
    if (interface) return {{screen.x, screen.y, 0}, Vector3::Forward()};
    const Vector3 eye = Owner()->Position();
    return {eye, Normalized(FromScreen({screen.x, screen.y, 1}) - eye)};
}

Camera* Camera::Main() {
    const auto found = std::ranges::find_if(allCameras, [](const Camera* camera) {
        return camera->IsActiveNow() && camera->Owner()->Tag() == "MainCamera";
    });
    return found == allCameras.end() ? nullptr : *found;
}

float Camera::PixelsPerUnit(float distance) const {
    return interface ? 1 : Input::ScreenSize().y / UnitHeight() / std::max(distance, 1e-4f);
}

std::vector<Camera*> Camera::Active() {
    std::vector<Camera*> cameras;
    std::ranges::copy_if(allCameras, std::back_inserter(cameras), &Camera::IsActiveNow);
    std::stable_sort(cameras.begin(), cameras.end(),
                     [](const Camera* a, const Camera* b) { return a->order < b->order; });
    return cameras;
}

void Camera::Describe(ClassTable<Camera>& table) {
    table.Field("Order", &Camera::order)
        .Field("Clear", &Camera::clear)
        .Field("Color", &Camera::color)
        .Field("FieldOfView", &Camera::fieldOfView)
        .Field("Interface", &Camera::interface);
}

}  // namespace engine
