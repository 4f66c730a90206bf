#pragma once

#include "core/ZTimer.h"

// What a time of exactly -1 means. Any other time of 0 or less is over with the first step.
enum class MinusOne { Endless, Over };

inline bool RunsOut(ZCore::ZTimer& timer, float dt, MinusOne minusOne) {
    timer.Update(dt);
    return minusOne == MinusOne::Endless ? timer.IsJustDone() : timer.IsDone();
}

// The rhythm in which a buff acts. Ticks fall on whole steps.
class Interval {
public:
    explicit Interval(float seconds = 0, MinusOne minusOne = MinusOne::Endless)
        : seconds(seconds), mMinusOne(minusOne) {}

    // The first tick comes with the first step, unless it is put off.
    void PutOff(float first) { mTimer.SetCountDown(first); }
    // Advances it, and tells whether a tick is due.
    bool Ticks(float dt) {
        if (!RunsOut(mTimer, dt, mMinusOne)) return false;
        mTimer.SetCountDown(seconds);
        return true;
    }

    float seconds;

private:
    ZCore::ZTimer mTimer;
    MinusOne mMinusOne;
};
