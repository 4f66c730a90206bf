/*
 * Paints one upright drawing at its object's place, moved, turned, sized and faded by a Course.
 * Enabled restarts the age and parses the moves, LateStep advances the age and the heading, and
 * Paint derives the picture from these without changing them. The age links them: it counts
 * seconds, or follows the animator's state when one is named, and while it is negative nothing is
 * painted.
 */
#include "engine/world/Emblem.h"

#include "engine/art/Drawing.h"
#include "engine/drawing/Painter.h"
#include "engine/scene/Animator.h"
#include "engine/scene/ComponentClass.h"
#include "engine/world/Camera.h"
#include "engine/world/ParticleSystem.h"

#include <numbers>

namespace engine {

namespace {

constexpr float GrowingSeconds = 0.18f;
// Each turn is an image of its own, and what rocks comes back to it.
constexpr float TurnStep = 2;

}  // namespace

void Emblem::Enabled() {
    mAge = 0;
    mCourse = Course(moves);
    mLastPlace = Owner()->Position();
    mHeading = {};
    if (during.empty()) return;
    mAge = -1;
    mAnimator = nullptr;
    for (const SceneObject* object = Owner(); object && !mAnimator; object = object->Parent())
        mAnimator = object->Get<Animator>();
}

void Emblem::LateStep(float seconds) {
    mAge += seconds;
    // From here on the age is a share of the state, so spin and growth go by it too: growth is
    // over at .18 of the state.
    if (mAnimator) mAge = mAnimator->State() == during ? mAnimator->NormalizedTime() : -1;
    if (!pointsAhead) return;
    const Vector3 place = Owner()->Position();
    const Vector3 moved = place - std::exchange(mLastPlace, place);
    // A step without movement keeps the last heading, so what has stopped still points where it
    // flew.
    if (!Close(moved, {})) mHeading = moved;
}

void Emblem::Paint(Painter& painter, const Camera& camera) const {
    if (mAge < 0) return;
    const Course::Key now = mCourse.At(mAge);
    const std::optional<Spot> spot = SpotOf(camera, Owner()->ToWorld(now.Offset()) + Shift());
    if (!spot || now.shown <= 0 || (pointsAhead && mHeading == Vector3())) return;
    float degrees = spin * mAge + std::round(now.turn / TurnStep) * TurnStep;
    bool facesLeft = Owner()->Forward().x < 0;
    if (pointsAhead) {
        const Vector3 way =
            camera.ToScreen(Owner()->Position() + mHeading) - camera.ToScreen(Owner()->Position());
        facesLeft = way.x < 0;
        // Screen y runs upwards and degrees clockwise, hence the minus. A mirrored drawing takes
        // the angle as if it flew right, and it is negated below: a way of (-10, 10) gives -45
        // here and 45 for the flipped drawing.
        degrees = std::atan2(-way.y, mirrored ? std::abs(way.x) : way.x) * 180 / std::numbers::pi_v<float>;
    }
    const float grown = Lerp(growsFrom, 1, std::min(mAge / GrowingSeconds, 1.0f));
    const ParticleSystem* system = ParticleSystem::Nearest(*Owner());
    Inking inking = InkingOf(system ? system->Inks() : "");
    inking.flipped = mirrored && facesLeft;
    painter.PushOpacity((system ? system->Strength() : 1) * now.shown);
    PaintDrawing(painter, drawing, inking, spot->at,
                 spot->scale * SteppedSize(size * grown * now.size * Owner()->WorldScale().x),
                 inking.flipped ? -degrees : degrees);
    painter.PopOpacity();
}

void Emblem::Describe(ClassTable<Emblem>& table) {
    table.Field("Drawing", &Emblem::drawing)
        .Field("Size", &Emblem::size)
        .Field("GrowsFrom", &Emblem::growsFrom)
        .Field("Spin", &Emblem::spin)
        .Field("PointsAhead", &Emblem::pointsAhead)
        .Field("Mirrored", &Emblem::mirrored)
        .Field("Moves", &Emblem::moves)
        .Field("During", &Emblem::during);
}

}  // namespace engine
