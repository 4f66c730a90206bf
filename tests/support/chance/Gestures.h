#pragma once

#include "engine/Math.h"
#include "engine/device/Input.h"

#include <functional>
#include <string_view>

class Dice;

// A careless hand. Unlike a Player's, it waits for nothing, and does not mind when nothing comes of it.
class Gestures {
public:
    // `frame` lets one pass.
    Gestures(std::function<void()> frame, Dice& dice) : mFrame(std::move(frame)), mDice(dice) {}

    engine::Vector2 Anywhere();

    void Press(engine::Vector2 place, int frames = 1);
    // Any of those that Sight::Find finds.
    bool TapIfThere(std::string_view what);
    // To anywhere.
    void Drag(engine::Vector2 from);
    void Wheel(engine::Vector2 place);
    void Strike(engine::Input::Key key);
    // Into the field that has the caret: sense, nonsense, or keys that edit.
    void Type();
    // Drags one of the player's side to a place or onto anybody.
    void OrderHero();

private:
    std::function<void()> mFrame;
    Dice& mDice;
};
