/*
 * Draws the world's shapes camera by camera, from the far ones to the near ones. Shapes enter a
 * shared list when they are constructed and leave it when destroyed, and each camera picks from
 * that list what its layers let it see. Before a shape is sorted it follows the crowd, since its
 * shift changes its distance. Background and shadows come first, then the shapes, under the
 * camera's color grading. Cameras of the interface are left out of that pass and have one of their
 * own.
 */
#include "engine/world/WorldShape.h"

#include "engine/Frame.h"
#include "engine/art/Drawing.h"
#include "engine/device/Input.h"
#include "engine/drawing/Grading.h"
#include "engine/drawing/Painter.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/Camera.h"
#include "engine/world/ColorGrading.h"
#include "engine/world/Crowd.h"
#include "engine/world/Landscape.h"
#include "engine/world/ParticleSystem.h"
#include "engine/world/SkyBox.h"

#include <algorithm>

namespace engine {

namespace {

// The fixed scale for spots under an interface camera, where distance plays no part.
constexpr float CanvasUnitsPerDrawingUnit = 1.5f;
// A camera that looks down less steeply has no field before it.
constexpr float LeastSlope = 0.3f;
// Nothing that stands further beside the picture reaches into it.
constexpr float Margin = 600;
// What flies through a crowd does not jump from one's shift to the next.
constexpr float FastestSwerve = 700;

// Holds plain pointers and owns none of them. Shapes must not be created or destroyed while
// ShapesBefore walks the list, as that would invalidate its loop.
std::vector<WorldShape*> allShapes;

// The search begins with the object itself, so one that has a rectangle of its own counts as well.
bool IsBelowCanvas(const SceneObject* object) {
    while (object && !object->Rect()) object = object->Parent();
    return object != nullptr;
}

// The parts of an effect keep together, so they all go by its outermost system.
const SceneObject& AnchorOf(const SceneObject& part) {
    // The search starts at the parent, or a part that is itself a system would find itself and
    // recurse without end.
    const ParticleSystem* above = part.Parent() ? ParticleSystem::Nearest(*part.Parent()) : nullptr;
    return above ? AnchorOf(*above->Owner()) : part;
}

bool KeepsPlace(const SceneObject& anchor) {
    const auto* system = anchor.Get<ParticleSystem>();
    return system && system->keepsPlace;
}

// It shows some over all others, such as who casts an ultimate.
bool LaysOver(const Camera& camera) {
    return camera.clear == Camera::Clear::Depth && !camera.interface && camera.offScreenSize == Vector2();
}

// What one camera lays over the others, those need not paint.
uint32_t LayersOf(const Camera& camera) {
    // A camera that itself lays over others keeps its full mask. For the rest, a mask of binary
    // 1101 under an overlay with 0100 becomes 1001, so no shape is painted twice.
    uint32_t layers = camera.layers;
    for (const Camera* above : Camera::Active()) {
        if (LaysOver(*above) && !LaysOver(camera)) layers &= ~above->layers;
    }
    return layers;
}

bool Sees(const Camera& camera, uint32_t layers, const WorldShape& shape) {
    if (!shape.IsActiveNow()) return false;
    const int layer = shape.Owner()->Layer();
    // The interface layer and the interface cameras belong to each other alone: if just one side
    // matches, the shape is not seen, whatever the layer mask says.
    if (camera.interface || layer == WorldShape::InterfaceLayer) {
        return camera.interface && layer == WorldShape::InterfaceLayer;
    }
    return (layers >> layer & 1) && !IsBelowCanvas(shape.Owner());
}

// The far ones first.
std::vector<const WorldShape*> ShapesBefore(const Camera& camera) {
    std::vector<std::pair<float, const WorldShape*>> byDistance;
    const uint32_t layers = LayersOf(camera);
    for (WorldShape* shape : allShapes) {
        if (!Sees(camera, layers, *shape)) continue;
        // This has to come before ShownPlace is read, or the sorting would use the shift of an
        // earlier picture.
        if (!camera.interface) shape->FollowCrowd();
        byDistance.emplace_back(camera.ToScreen(shape->ShownPlace()).z, shape);
    }
    // Distances of 10, 30 and 20 become 30, 20 and 10. Being stable, the sort leaves shapes at
    // equal distance in the order of their creation, so they do not swap from picture to picture.
    std::stable_sort(byDistance.begin(), byDistance.end(),
                     [](const auto& a, const auto& b) { return a.first > b.first; });
    std::vector<const WorldShape*> shapes;
    for (const auto& [distance, shape] : byDistance) shapes.push_back(shape);
    return shapes;
}

void PaintShadows(Painter& painter, const Camera& camera, std::span<const WorldShape* const> shapes) {
    for (const WorldShape* shape : shapes) shape->PaintShadow(painter, camera);
}

void PaintBackground(Painter& painter, const Camera& camera) {
    const Vector2 screen = Input::ScreenSize();
    // The landscape is the fallback for when there is no sky box. A camera that clears only depth
    // gets neither this nor the color, so what was painted before it stays visible.
    if (camera.clear == Camera::Clear::Sky && !PaintSkyBox(painter)) Landscape::PaintPresent(painter, camera);
    if (camera.clear == Camera::Clear::Color) {
        painter.Box({0, 0, screen.x, screen.y}, {.top = camera.color, .bottom = camera.color});
    }
}

// What lies on the ground hides nobody, whichever camera shows it.
void PaintCamera(Painter& painter, const Camera& camera, const Grading& grading) {
    const std::vector<const WorldShape*> shapes = ShapesBefore(camera);
    if (!LaysOver(camera)) {
        painter.PushGrading(grading);
        PaintBackground(painter, camera);
        PaintShadows(painter, camera, shapes);
        painter.PopGrading();
        // Shadows of the overlay cameras are painted now, before this camera's shapes, because
        // they would cover those shapes if they waited for their own camera's turn. That is why an
        // overlay camera skips its shadows above.
        for (const Camera* above : Camera::Active()) {
            if (LaysOver(*above)) PaintShadows(painter, *above, ShapesBefore(*above));
        }
    }
    painter.PushGrading(grading);
    for (const WorldShape* shape : shapes) shape->Paint(painter, camera);
    painter.PopGrading();
}

void PaintGraded(Painter& painter, const Camera& camera, const Sprite* lookUpTexture) {
    // Without a texture, or with one that has no color table, a default Grading is used.
    const Grading* table = lookUpTexture ? lookUpTexture->ColorTable() : nullptr;
    PaintCamera(painter, camera, table ? *table : Grading());
}

}  // namespace

WorldShape::WorldShape() { allShapes.push_back(this); }
WorldShape::~WorldShape() { std::erase(allShapes, this); }

Vector3 WorldShape::ShownPlace() const { return Owner()->Position() + mShift; }

void WorldShape::FollowCrowd() {
    // Several cameras may ask within one frame; moving again would make the swerve faster than
    // intended and shift the shape between their pictures.
    if (mLastFrame == Frame::Count()) return;
    const SceneObject& object = AnchorOf(*Owner());
    if (KeepsPlace(object)) {
        mShift = {};
        return;
    }
    const Vector3 anchor = object.Position();
    const bool hasMoved = std::exchange(mLastAnchor, anchor) != anchor;
    // An empty optional compares less than any number, so a shape that was never shown is new, as
    // is one that missed the previous frame. In frame 10, a last frame of 9 is not new, but 8 is.
    const bool isNew = std::exchange(mLastFrame, Frame::Count()) < Frame::Count() - 1;
    const std::optional<Vector3> wanted = Crowd::ShiftAt(anchor);
    // What bursts at somebody's feet stays there when he walks away.
    if (!wanted && !hasMoved) return;
    const Vector3 shift = wanted.value_or(Vector3());
    // A new shape starts at its full shift, as there is no earlier picture to glide from.
    // Otherwise it moves at most 700 units a second, which is 14 in a frame of 0.02 seconds.
    mShift = isNew ? shift : MoveTowards(mShift, shift, FastestSwerve * Frame::Seconds());
}

Vector3 ToUprightPicture(const Camera& camera, Vector3 place) {
    if (camera.interface) return place;
    const Camera::View view = camera.ViewNow();
    Vector3 seen = view.ToScreen(place);
    const Vector3 ground = view.ToScreen({place.x, 0, place.z});
    // Only x is taken from the point on the ground below; height in the picture and depth remain
    // those of the place. If that ground point is behind the camera, its x means nothing and is
    // not used.
    if (ground.z > 0) seen.x = ground.x;
    return seen;
}

std::optional<Spot> SpotOf(const Camera& camera, Vector3 place) {
    const Vector3 seen = ToUprightPicture(camera, place);
    if (camera.interface) return Spot{{seen.x, seen.y}, CanvasUnitsPerDrawingUnit};
    if (seen.z <= 0 || seen.x < -Margin || seen.x > Input::ScreenSize().x + Margin) return std::nullopt;
    const float slope = -camera.Owner()->Forward().y;
    // Height divided by slope is the distance along the view to the ground: a camera at height 600
    // with a forward y of -0.5 gives 1200. It does not depend on the place, which keeps sizes
    // equal. A flatter camera uses the depth of the place instead.
    const float distance = slope > LeastSlope ? camera.Owner()->Position().y / slope : seen.z;
    return Spot{{seen.x, seen.y}, SteppedSize(camera.PixelsPerUnit(distance) * WorldUnitsPerDrawingUnit)};
}

void PaintWorld(Painter& painter) {
    for (const Camera* camera : Camera::Active()) {
        if (camera->interface || camera->offScreenSize != Vector2()) continue;
        const auto* grading = camera->Owner()->Get<ColorGrading>();
        if (!grading || !grading->IsEnabled()) {
            PaintCamera(painter, *camera, {});
            continue;
        }
        // With a blend amount of 0.25, the texture below is painted at full strength and the other
        // over it at 0.75. At 0 the first pass is skipped, and at 1 the second, so the camera is
        // painted twice only during a blend.
        const float share = 1 - grading->blendAmount;
        const auto paintIn = [&](const Sprite* texture) { PaintGraded(painter, *camera, texture); };
        if (share < 1) paintIn(grading->textureBelow.Get());
        if (share <= 0) continue;
        painter.PushOpacity(share);
        paintIn(grading->lookUpTexture.Get());
        painter.PopOpacity();
    }
}

void PaintOverInterface(Painter& painter) {
    const std::vector<Camera*> cameras = Camera::Active();
    // Without an interface camera nothing is drawn. Shadows go first here too, but there is no
    // background or grading, as the interface below must stay visible.
    const auto first = std::ranges::find_if(cameras, &Camera::interface);
    if (first == cameras.end()) return;
    const std::vector<const WorldShape*> shapes = ShapesBefore(**first);
    PaintShadows(painter, **first, shapes);
    for (const WorldShape* shape : shapes) shape->Paint(painter, **first);
}

}  // namespace engine
