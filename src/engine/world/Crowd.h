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

    // Gives way to the others, or comes back to its place.
    void Step(const Stance& stance, float seconds);
    void Leave();
    // Closes this share of the gap that the crowd has opened between it and its foe.
    void Leap(float share);

    const Stance& GetStance() const { return mStance; }
    Vector3 Shift() const;
    // In the picture, the direction of the opponent whom it faces at arm's length; none without one.
    std::optional<Vector3> WayToFoe() const { return mWayToFoe; }

private:
    Vector3 Pushes() const;
    Vector3 Pull() const;
    Vector3 PushFrom(const Member& other, bool isOlder) const;
    const Member* Foe() const;
    Vector3 WayTo(const Member& other) const;

    Stance mStance;
    Vector3 mShift, mLeap;
    Vector3 mSettled;  // where the shift has put it
    std::optional<Vector3> mWayToFoe;
    float mGapToFoe = 0;
    bool mHasJoined = false;
};

}  // namespace engine::Crowd
