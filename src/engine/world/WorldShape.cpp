#include "engine/world/WorldShape.h"

#include "engine/art/Drawing.h"
#include "engine/device/Input.h"
#include "engine/drawing/Painter.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/Camera.h"
#include "engine/world/ColorGrading.h"
#include "engine/world/Landscape.h"
#include "engine/world/SkyBox.h"

#include <algorithm>

namespace engine {

namespace {

constexpr float WorldUnitsPerDrawingUnit = 0.57f;
constexpr float CanvasUnitsPerDrawingUnit = 1.5f;
// A camera that looks down less steeply has no field before it.
constexpr float LeastSlope = 0.3f;
// Nothing that stands further beside the picture reaches into it.
constexpr float Margin = 600;

std::vector<const WorldShape*> allShapes;

bool IsBelowCanvas(const SceneObject* object) {
    while (object && !object->Rect()) object = object->Parent();
    return object != nullptr;
}

bool Sees(const Camera& camera, const WorldShape& shape) {
    if (!shape.IsActiveNow()) return false;
    const int layer = shape.Owner()->Layer();
    if (camera.interface || layer == WorldShape::InterfaceLayer) {
        return camera.interface && layer == WorldShape::InterfaceLayer;
    }
    return (camera.layers >> layer & 1) && !IsBelowCanvas(shape.Owner());
}

void PaintShapes(Painter& painter, const Camera& camera) {
    std::vector<std::pair<float, const WorldShape*>> byDistance;
    for (const WorldShape* shape : allShapes) {
        if (!Sees(camera, *shape)) continue;
        byDistance.emplace_back(camera.ToScreen(shape->Owner()->Position()).z, shape);
    }
    std::stable_sort(byDistance.begin(), byDistance.end(),
                     [](const auto& a, const auto& b) { return a.first > b.first; });
    for (const auto& [distance, shape] : byDistance) shape->PaintShadow(painter, camera);
    for (const auto& [distance, shape] : byDistance) shape->Paint(painter, camera);
}

void PaintCamera(Painter& painter, const Camera& camera) {
    const Vector2 screen = Input::ScreenSize();
    if (camera.clear == Camera::Clear::Sky && !PaintSkyBox(painter)) Landscape::PaintPresent(painter, camera);
    if (camera.clear == Camera::Clear::Color) {
        painter.Box({0, 0, screen.x, screen.y}, {.top = camera.color, .bottom = camera.color});
    }
    PaintShapes(painter, camera);
}

}  // namespace

WorldShape::WorldShape() { allShapes.push_back(this); }
WorldShape::~WorldShape() { std::erase(allShapes, this); }

std::optional<Spot> SpotOf(const Camera& camera, Vector3 place) {
    const Vector3 seen = camera.ToScreen(place);
    if (camera.interface) return Spot{{seen.x, seen.y}, CanvasUnitsPerDrawingUnit};
    if (seen.z <= 0 || seen.x < -Margin || seen.x > Input::ScreenSize().x + Margin) return std::nullopt;
    const float slope = -camera.Owner()->Forward().y;
    const float distance = slope > LeastSlope ? camera.Owner()->Position().y / slope : seen.z;
    return Spot{{seen.x, seen.y}, SteppedSize(camera.PixelsPerUnit(distance) * WorldUnitsPerDrawingUnit)};
}

void PaintWorld(Painter& painter) {
    for (const Camera* camera : Camera::Active()) {
        if (camera->interface || camera->offScreenSize != Vector2()) continue;
        const auto* grading = camera->Owner()->Get<ColorGrading>();
        const bool isGray = grading && grading->IsGray();
        if (isGray) painter.PushGray();
        PaintCamera(painter, *camera);
        if (isGray) painter.PopGray();
    }
}

void PaintOverInterface(Painter& painter) {
    const std::vector<Camera*> cameras = Camera::Active();
    const auto first = std::ranges::find_if(cameras, &Camera::interface);
    if (first != cameras.end()) PaintShapes(painter, **first);
}

}  // namespace engine
