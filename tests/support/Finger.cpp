/*
 * Plays one finger by feeding pointer states to the input and letting frames pass after them.
 * mPoint remembers where the finger is, so a drag or Lift needs a Touch before it.
 */
#include "support/Finger.h"

#include "battle/entities/character/CCharacter.h"
#include "engine/device/Input.h"
#include "engine/world/Camera.h"
#include "engine/world/Crowd.h"

using engine::Vector2;
using engine::Vector3;

namespace {

constexpr Vector3 Chest{0, 35, 0};
constexpr int FramesOfDrag = 8;
constexpr int FramesOfOrder = 3;

Vector2 OnScreen(Vector3 place) {
    const Vector3 seen = engine::Camera::Main()->ToScreen(engine::Crowd::Shown(place));
    return {seen.x, seen.y};
}

}  // namespace

Finger& Finger::Touch(const CCharacter& character) {
    mPoint = OnScreen(character.GetPosition() + Chest);
    engine::Input::FeedPointer(mPoint, true);
    mFrame();
    return *this;
}

Finger& Finger::DragTo(Vector3 place) { return DragOnScreen(OnScreen(place)); }

Finger& Finger::DragOnScreen(Vector2 point) {
    for (int frame = 1; frame <= FramesOfDrag; ++frame) {
        // Eight equal steps: from x = 0 to 80 the frames feed 10, 20 and so on up to 80. mPoint
        // stays at the start until the loop ends, or the steps would be uneven.
        engine::Input::FeedPointer(mPoint + (point - mPoint) * (static_cast<float>(frame) / FramesOfDrag),
                                   true);
        mFrame();
    }
    mPoint = point;
    return *this;
}

Finger& Finger::Lift() {
    engine::Input::FeedPointer(mPoint, false);
    for (int frame = 0; frame < FramesOfOrder; ++frame) mFrame();
    return *this;
}
