/*
 * Paints a flat mark on the ground below its object, in the pass of the shadows. PaintShadow finds
 * the place on the screen, the scale there and how flat the camera sees the ground, then hands
 * these to PaintDrawn if a drawing is named, or else to PaintDisc. The moves shift both kinds, but
 * their size and opacity count for a drawing alone.
 */
#include "engine/world/GroundMark.h"

#include "engine/art/Drawing.h"
#include "engine/drawing/Painter.h"
#include "engine/scene/ComponentClass.h"
#include "engine/world/Camera.h"
#include "engine/world/ParticleSystem.h"

namespace engine {

namespace {

constexpr float DrawingRadius = 100;
// Each turn is an image of its own. The farther a mark reaches, the finer they are.
constexpr float CoarsestTurn = 10, TurnTimesRadius = 2000;
// So is each slope of the camera, and a shaken one has another in every frame.
constexpr float SlopeStep = 0.02f;

std::vector<Vector2> EllipseAround(Vector2 center, Vector2 radii) {
    std::vector<Vector2> outline =
        EllipseIn({center.x - radii.x, center.y - radii.y, 2 * radii.x, 2 * radii.y});
    // The first point is repeated to close the ring, so that PaintDisc can join a second ring to
    // it.
    outline.push_back(outline.front());
    return outline;
}

}  // namespace

void GroundMark::Enabled() {
    mCourse = Course(moves);
    mAge = 0;
}

void GroundMark::PaintShadow(Painter& painter, const Camera& camera) const {
    Vector3 ground = Owner()->ToWorld(mCourse.At(mAge).Offset()) + Shift();
    // The height is dropped after the shift, so the mark stays on the ground however high its
    // object is.
    ground.y = 0;
    const Vector3 seen = camera.ToScreen(ground);
    if (seen.z <= 0) return;
    const float scale = camera.PixelsPerUnit(seen.z) * Owner()->WorldScale().x;
    // Looking straight down gives 1, a full circle; a forward y of -.5 gives an ellipse half as
    // high as it is wide.
    const float flatness = std::abs(camera.Owner()->Forward().y);
    if (drawing.empty()) {
        PaintDisc(painter, {seen.x, seen.y}, scale, flatness);
    } else {
        PaintDrawn(painter, {seen.x, seen.y}, scale, flatness);
    }
}

void GroundMark::PaintDrawn(Painter& painter, Vector2 center, float scale, float flatness) const {
    const ParticleSystem* system = ParticleSystem::Nearest(*Owner());
    Inking inking = InkingOf(system ? system->Inks() : "");
    inking.squash = std::round(flatness / SlopeStep) * SlopeStep;
    if (!isRound) {
        const float step = std::min(TurnTimesRadius / radius, CoarsestTurn);
        // A radius of 400 gives steps of 5 degrees, so a heading of 47 is rounded to 45 and the
        // drawing turned by -45. At a heading of 90 it is not turned. Round marks skip this, as no
        // turn would show.
        inking.degrees = std::round(ToEuler(Owner()->Rotation()).y / step) * step - 90;
    }
    const Course::Key now = mCourse.At(mAge);
    painter.PushOpacity((system ? system->Strength() : 1) * now.shown);
    PaintDrawing(painter, drawing, inking, center, SteppedSize(scale * radius * now.size / DrawingRadius));
    painter.PopOpacity();
}

void GroundMark::PaintDisc(Painter& painter, Vector2 center, float scale, float flatness) const {
    // The system must be on the object itself here; without one there is neither size nor colour,
    // and nothing is painted.
    const auto* system = Owner()->Get<ParticleSystem>();
    if (!system) return;
    // Whole sizes, so that a mark that moves keeps its image.
    const float across = std::round(scale * system->startSize / 2);
    const Vector2 radii{across, std::round(across * flatness)};
    std::vector<Vector2> outline = EllipseAround(center, radii);
    if (hole > 0) {
        const std::vector<Vector2> inner = EllipseAround(center, radii * hole);
        // The inner ring runs backwards, so that outline and hole form one shape with an empty
        // middle.
        outline.insert(outline.end(), inner.rbegin(), inner.rend());
    }
    painter.Shape(outline, system->startColor, system->startColor);
}

void GroundMark::Describe(ClassTable<GroundMark>& table) {
    table.Field("Radius", &GroundMark::radius)
        .Field("Hole", &GroundMark::hole)
        .Field("Drawing", &GroundMark::drawing)
        .Field("IsRound", &GroundMark::isRound)
        .Field("Moves", &GroundMark::moves);
}

}  // namespace engine
