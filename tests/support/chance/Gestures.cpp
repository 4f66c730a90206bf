/*
 * Turns rolls of the dice into raw input: a gesture feeds the pointer, the wheel, a key or text to
 * the engine and then calls mFrame, so that the game meets one state before the next replaces it.
 * Taps ask Sight what is there and within reach, and orders to a hero go through a Finger. The
 * dice belong to the caller, so the gestures draw from the same row of numbers as the caller's own
 * choices.
 */
#include "support/chance/Gestures.h"

#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/Camera.h"
#include "support/Finger.h"
#include "support/Sight.h"
#include "support/chance/Dice.h"

using engine::Vector2;
using engine::Input::Key;
namespace Input = engine::Input;

namespace {

constexpr int LongestDrag = 12;  // frames
constexpr float MostWheelSteps = 8;

constexpr std::string_view Words[] = {
    "Wick",
    "lantern",
    "secret99",
    "u1",
    "0",
    "-1",
    "99999999999999999999",
    " ",
    "Đèn lồng",
    "灯笼",
    "🏮🏮",
    "{0}{1",
    "%s%n%",
    "<color=#ff0000>red",
    "\"},\\",
    "../../x",
    "a:b|c@d;'--",
    "\t\n",
    "a very long line that goes on and on, far beyond the end of any field that the game has made for it"};
constexpr Key EditingKeys[] = {Key::Return, Key::Erase, Key::Delete, Key::Left,
                               Key::Right,  Key::Home,  Key::End};

}  // namespace

Vector2 Gestures::Anywhere() {
    const Vector2 screen = Input::ScreenSize();
    return {mDice.Between(0.0f, screen.x), mDice.Between(0.0f, screen.y)};
}

// The finger stays down for `frames` frames, and one more passes after it lifts, in which the game
// sees the release.
void Gestures::Press(Vector2 place, int frames) {
    Input::FeedPointer(place, true);
    for (int frame = 0; frame < frames; ++frame) mFrame();
    Input::FeedPointer(place, false);
    mFrame();
}

bool Gestures::TapIfThere(std::string_view what) {
    std::vector<engine::SceneObject*> found = Sight::Find(what);
    // Several objects may match. Shuffled, each has its chance, and those out of reach are passed
    // over.
    mDice.Shuffle(found);
    for (const engine::SceneObject* object : found) {
        if (!Sight::IsReachable(*object)) continue;
        Press(Sight::MiddleOf(*object));
        return true;
    }
    return false;
}

void Gestures::Drag(Vector2 from) {
    const Vector2 to = Anywhere();
    const int frames = mDice.Between(1, LongestDrag);
    // Stops short of the goal: in 4 frames the finger is at 0, 1/4, 1/2 and 3/4 of the way. The
    // Press below brings it to the end and lifts it there.
    for (int frame = 0; frame < frames; ++frame) {
        Input::FeedPointer(from + (to - from) * (static_cast<float>(frame) / static_cast<float>(frames)),
                           true);
        mFrame();
    }
    Press(to);
}

void Gestures::Wheel(Vector2 place) {
    Input::FeedPointer(place, false);
    Input::FeedWheel(mDice.Between(-MostWheelSteps, MostWheelSteps));
    mFrame();
}

void Gestures::Strike(Key key) {
    for (const bool isDown : {true, false}) {
        Input::FeedKey(key, isDown);
        mFrame();
    }
}

void Gestures::Type() {
    do {
        Input::FeedText(mDice.Pick(Words));
        mFrame();
        while (mDice.OneIn(2)) Strike(mDice.Pick(EditingKeys));
    } while (mDice.OneIn(3));
}

void Gestures::OrderHero() {
    const CEntityManager* field = CEntityManager::Existing();
    if (!field || field->OwnerCharacters.empty() || !engine::Camera::Main()) return;
    const engine::Vector3 seen =
        engine::Camera::Main()->ToScreen(mDice.Pick(field->Characters)->GetPosition());
    // Half of the orders aim at where a character stands on the screen, the others at any point.
    const Vector2 goal = mDice.OneIn(2) ? Vector2{seen.x, seen.y} : Anywhere();
    Finger(mFrame).Touch(*mDice.Pick(field->OwnerCharacters)).DragOnScreen(goal).Lift();
}
