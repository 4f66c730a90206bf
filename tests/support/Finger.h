#pragma once

#include "engine/Math.h"

#include <functional>

class CCharacter;

// Touches the battlefield where the camera shows things: `finger.Touch(hero).DragTo(place).Lift()`.
class Finger {
public:
    // `frame` lets one pass.
    explicit Finger(std::function<void()> frame) : mFrame(std::move(frame)) {}

    // On its chest.
    Finger& Touch(const CCharacter& character);
    Finger& DragTo(engine::Vector3 place);
    Finger& DragOnScreen(engine::Vector2 point);
    // Also waits until an order has reached the hero.
    Finger& Lift();

private:
    std::function<void()> mFrame;
    engine::Vector2 mPoint;
};
