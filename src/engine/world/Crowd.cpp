#include "engine/world/Crowd.h"

#include <algorithm>
#include <vector>

namespace engine::Crowd {

namespace {

// A figure hides this much ground behind it, for each unit of its height.
constexpr float HiddenDepth = 1.9f;
// Who reaches one unit into another's room wants to be drawn this far away.
constexpr float Stiffness = 14;
// Nobody is drawn further from his place, whatever the crowd.
constexpr float FarthestShift = 50;
// The field is wide, but not deep.
constexpr float DepthShare = 0.7f;
// Who really stands to the left is rather drawn there, too.
constexpr float TrueOrder = 2;
// How strongly foes hold on to each other, so that they are seen to fight.
constexpr float Grip = 2;
constexpr float SettlingPerSecond = 2;
// With more in one step they would tremble.
constexpr float MostSettling = 0.035f;
constexpr float FastestShift = 170;

constexpr float ArmsLength = 110;
// The cosine of the angle within which one faces another.
constexpr float Facing = 0.9f;
// A leap ends this share of both their radii before the foe.
constexpr float StrikingDistance = 0.8f;
constexpr float LongestLeap = 50;

// What follows somebody is a step behind.
constexpr float AtHisFeet = 8;
constexpr float AboveGround = 12;
// Nobody further away than this moves what flies by.
constexpr float Sway = 320;

// In the order of joining.
std::vector<const Member*> members;

Vector3 OnGround(Vector3 way) { return {way.x, 0, way.z}; }

float Squared(Vector3 way) { return Dot(way, way); }

Vector3 AtMost(float length, Vector3 way) { return MoveTowards({}, way, length); }

Vector3 WayFrom(Vector3 place, const Member& member) { return OnGround(member.stance.place - place); }

const Member* WhoStandsAt(Vector3 place) {
    const Member* nearest = nullptr;
    float least = AtHisFeet * AtHisFeet;
    for (const Member* member : members) {
        const float apart = Squared(WayFrom(place, *member));
        if (apart >= least) continue;
        least = apart;
        nearest = member;
    }
    return nearest;
}

// The nearer somebody is, the more he counts; empty ground counts as one who is half the sway away.
Vector3 ShiftInAir(Vector3 place) {
    Vector3 sum;
    float weights = 1;
    for (const Member* member : members) {
        const float nearness = std::max(Sway / Length(WayFrom(place, *member)) - 1, 0.0f);
        const float weight = nearness * nearness * nearness;
        sum += member->Shift() * weight;
        weights += weight;
    }
    return sum / weights;
}

}  // namespace

std::optional<Vector3> ShiftAt(Vector3 place) {
    if (const Member* member = WhoStandsAt(place)) return member->Shift();
    if (place.y > AboveGround) return ShiftInAir(place);
    return std::nullopt;
}

Vector3 Shown(Vector3 place) { return place + ShiftAt(place).value_or(Vector3()); }

void Member::Step(float seconds) {
    mSettled = stance.place + mShift;
    if (!std::exchange(mHasJoined, true)) members.push_back(this);
    const Vector3 wanted = stance.isUpright ? Pushes() * Stiffness + Pull() * Grip : Vector3();
    const Vector3 settled = Lerp(mShift, wanted, std::min(SettlingPerSecond * seconds, MostSettling));
    mShift = AtMost(FarthestShift, MoveTowards(mShift, settled, FastestShift * seconds));
    mSettled = stance.place + mShift;

    mShown = mShift;
    mWayToFoe.reset();
    const Member* foe = stance.isUpright ? Foe() : nullptr;
    if (!foe) return;
    const Vector3 way = WayTo(*foe);
    mWayToFoe = Normalized(way);
    mGapToFoe = Length(way) - StrikingDistance * (stance.radius + foe->stance.radius);
}

void Member::Leap(float share) {
    if (!mWayToFoe) return;
    const Vector3 leap = *mWayToFoe * (std::clamp(mGapToFoe, 0.0f, LongestLeap) * share);
    mShown = AtMost(FarthestShift, mShift + leap);
}

void Member::Leave() {
    if (std::exchange(mHasJoined, false)) std::erase(members, this);
    mShift = mShown = {};
    mWayToFoe.reset();
}

Vector3 Member::Pushes() const {
    Vector3 sum;
    bool isOlder = false;
    for (const Member* other : members) {
        if (other == this) {
            isOlder = true;
        } else if (other->stance.isUpright) {
            sum += PushFrom(*other, isOlder);
        }
    }
    return sum;
}

Vector3 Member::Pull() const { return mWayToFoe ? *mWayToFoe * std::max(mGapToFoe, 0.0f) : Vector3(); }

// Two keep out of an ellipse: as wide as both of them, and as deep as the one in front hides the ground.
Vector3 Member::PushFrom(const Member& other, bool isOlder) const {
    const float width = stance.radius + other.stance.radius;
    if (std::abs(mSettled.x - other.mSettled.x) >= width) return {};
    const Vector3 away = other.WayTo(*this);
    const float depth = HiddenDepth * (away.z > 0 ? other.stance.height : stance.height);
    const float inside = 1 - Length({away.x / width, 0, away.z / depth});
    if (inside <= 0) return {};

    const float bias = (stance.place.x - other.stance.place.x) * TrueOrder + (isOlder ? -1.0f : 1.0f);
    return Normalized({away.x + bias, 0, away.z * DepthShare}) * (inside * width);
}

const Member* Member::Foe() const {
    const Member* foe = nullptr;
    float best = Facing;
    for (const Member* other : members) {
        if (other->stance.isOurs == stance.isOurs || !other->stance.isUpright) continue;
        const Vector3 way = WayFrom(stance.place, *other);
        const float apart = Length(way), ahead = Dot(way, stance.facing);
        if (apart > ArmsLength || ahead <= best * apart) continue;
        best = ahead / apart;
        foe = other;
    }
    return foe;
}

Vector3 Member::WayTo(const Member& other) const { return OnGround(other.mSettled - mSettled); }

}  // namespace engine::Crowd
