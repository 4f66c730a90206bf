/*
 * Paints the shapes of the scene once for each active camera that is not for the interface. For
 * every such camera the background comes first, then the shadows, then the shapes from far to
 * near, as later painting covers earlier.
 */
#include "engine/WorldShape.h"

#include "engine/Camera.h"
#include "engine/Input.h"
#include "engine/Landscape.h"
#include "engine/Painter.h"
#include "engine/Scene.h"
#include "engine/SceneObject.h"

#include <algorithm>

namespace engine {

namespace {

void CollectShapes(std::span<SceneObject* const> objects, uint32_t layers,
                   std::vector<const WorldShape*>& shapes) {
    for (const SceneObject* object : objects) {
        // A hidden object takes its whole branch with it.
        if (!object->IsActive()) continue;
        // Tests the bit of the object's layer: layer 3 is seen when `layers` has the value 8 in
        // it. The children are visited either way, since they have layers of their own.
        if (layers >> object->Layer() & 1) {
            for (const auto& component : object->Components()) {
                const auto* shape = dynamic_cast<const WorldShape*>(component.get());
                if (shape && shape->IsActiveNow()) shapes.push_back(shape);
            }
        }
        CollectShapes(object->Children(), layers, shapes);
    }
}

void PaintCamera(Painter& painter, const Camera& camera) {
    const Vector2 screen = Input::ScreenSize();
    // With any other setting of `clear`, what is already painted stays as background.
    if (camera.clear == Camera::Clear::Sky) PaintLandscape(painter, camera);
    if (camera.clear == Camera::Clear::Color) {
        painter.Box({0, 0, screen.x, screen.y}, {.top = camera.color, .bottom = camera.color});
    }
    std::vector<const WorldShape*> shapes;
    CollectShapes(Scene::Roots(), camera.layers, shapes);
    std::vector<std::pair<float, const WorldShape*>> byDistance;
    for (const WorldShape* shape : shapes) {
        byDistance.emplace_back(camera.ToScreen(shape->Owner()->Position()).z, shape);
    }
    // The larger distance goes first. Shapes at the same distance keep the order of the tree, so
    // they do not change places from frame to frame.
    std::stable_sort(byDistance.begin(), byDistance.end(),
                     [](const auto& a, const auto& b) { return a.first > b.first; });
    // All shadows go before the first shape, so that no shadow falls over a shape.
    for (const WorldShape* shape : shapes) shape->PaintShadow(painter, camera);
    for (const auto& [distance, shape] : byDistance) shape->Paint(painter, camera);
}

}  // namespace

void PaintWorld(Painter& painter) {
    for (const Camera* camera : Camera::Active()) {
        if (!camera->interface) PaintCamera(painter, *camera);
    }
}

}  // namespace engine
