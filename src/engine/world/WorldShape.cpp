#include "engine/world/WorldShape.h"

#include "engine/SceneObject.h"
#include "engine/device/Input.h"
#include "engine/drawing/Painter.h"
#include "engine/world/Camera.h"
#include "engine/world/ColorGrading.h"
#include "engine/world/Landscape.h"
#include "engine/world/SkyBox.h"

#include <algorithm>

namespace engine {

namespace {

std::vector<const WorldShape*> allShapes;

void PaintCamera(Painter& painter, const Camera& camera) {
    const Vector2 screen = Input::ScreenSize();
    if (camera.clear == Camera::Clear::Sky && !PaintSkyBox(painter)) PaintLandscape(painter, camera);
    if (camera.clear == Camera::Clear::Color) {
        painter.Box({0, 0, screen.x, screen.y}, {.top = camera.color, .bottom = camera.color});
    }
    std::vector<std::pair<float, const WorldShape*>> byDistance;
    for (const WorldShape* shape : allShapes) {
        const SceneObject* owner = shape->Owner();
        if (!shape->IsActiveNow() || !(camera.layers >> owner->Layer() & 1)) continue;
        byDistance.emplace_back(camera.ToScreen(owner->Position()).z, shape);
    }
    std::stable_sort(byDistance.begin(), byDistance.end(),
                     [](const auto& a, const auto& b) { return a.first > b.first; });
    for (const auto& [distance, shape] : byDistance) shape->PaintShadow(painter, camera);
    for (const auto& [distance, shape] : byDistance) shape->Paint(painter, camera);
}

}  // namespace

WorldShape::WorldShape() { allShapes.push_back(this); }
WorldShape::~WorldShape() { std::erase(allShapes, this); }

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

}  // namespace engine
