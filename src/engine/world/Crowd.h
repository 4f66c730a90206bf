#pragma once

#include "engine/Math.h"

#include <optional>

// Fighters stand much closer together than their drawings are wide. So the picture gives them elbow room:
// each is drawn a little beside its place, and what belongs to it goes along. No object moves for this.
namespace engine::Crowd {

// How far beside a place things are drawn. On the ground that is as far as whoever stands there, and none
// where nobody does. What flies between them takes its measure from those around it.
std::optional<Vector3> ShiftAt(Vector3 place);
// Where a place is drawn.
Vector3 Shown(Vector3 place);

// The room that somebody takes, in units of the world.
struct Stance {
    Vector3 place;
    Vector3 facing;
    float radius = 0;
    float height = 0;
    bool isOurs = false;
    bool isUpright = true;  // the fallen take no room
};

// One of the crowd, from its first step until it leaves.
class Member {
public:
    Member() = default;
    Member(const Member&) = delete;
    ~Member() { Leave(); }

    // As it is now: to be set before each step.
    Stance stance;

    // Gives way to the others, or comes back to its place.
    void Step(float seconds);
    void Leave();
    // Closes this share of the gap that the crowd has opened between it and its foe.
    void Leap(float share);

    Vector3 Shift() const { return mShown; }
    // In the picture, the direction of the opponent whom it faces at arm's length; none without one.
    std::optional<Vector3> WayToFoe() const { return mWayToFoe; }

private:
    Vector3 Pushes() const;
    Vector3 Pull() const;
    Vector3 PushFrom(const Member& other, bool isOlder) const;
    const Member* Foe() const;
    Vector3 WayTo(const Member& other) const;

    Vector3 mShift;
    Vector3 mSettled;  // where the shift has put it
    Vector3 mShown;    // the shift with its leap
    std::optional<Vector3> mWayToFoe;
    float mGapToFoe = 0;
    bool mHasJoined = false;
};

}  // namespace engine::Crowd
