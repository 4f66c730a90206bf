/*
 * Turns and moves vectors, and builds, blends and takes apart quaternions. Lengths too small to
 * divide by are caught first and give a zero vector or no turn. Angles are worked out in radians
 * and mostly passed in and out as degrees. The functions build on each other: both forms of
 * TurnTowards, for instance, end in a quaternion function, FromAxis or Slerp.
 */
#include "engine/Math.h"

#include <algorithm>
#include <numbers>

namespace engine {

namespace {

constexpr float RadiansPerDegree = std::numbers::pi_v<float> / 180;

// fmod keeps the sign, so -450 degrees become -90 and then 270.
float PositiveDegrees(float radians) {
    const float degrees = std::fmod(radians / RadiansPerDegree, 360.0f);
    const float positive = degrees < 0 ? degrees + 360 : degrees;
    // A trifle below 0 is rounded up to a whole turn.
    return positive < 360 ? positive : 0;
}

Quaternion Unit(Quaternion q) {
    const float length = std::sqrt(Dot(q, q));
    return length < 1e-6f ? Quaternion() : Quaternion{q.x / length, q.y / length, q.z / length, q.w / length};
}

}  // namespace

Vector3 Normalized(Vector3 a) {
    const float length = Length(a);
    return length < 1e-5f ? Vector3() : a / length;
}

Vector3 MoveTowards(Vector3 from, Vector3 to, float distance) {
    const float left = Distance(from, to);
    // The test for 0 matters when `distance` is negative: without it, equal points would lead to a
    // division by 0.
    return left <= distance || left == 0 ? to : from + (to - from) / left * distance;
}

Vector3 TurnTowards(Vector3 from, Vector3 to, float radians) {
    const Vector3 begin = Normalized(from), end = Normalized(to);
    // Rounding can bring the product slightly above 1, where acos gives no number.
    const float angle = std::acos(std::clamp(Dot(begin, end), -1.0f, 1.0f));
    // A `from` without a direction also ends here, as there is nothing to turn.
    if (angle <= radians || begin == Vector3()) return end * Length(from);
    Vector3 axis = Normalized(Cross(begin, end));
    // Opposite directions: any way round will do.
    if (axis == Vector3()) axis = std::abs(begin.y) < 0.9f ? Vector3::Up() : Vector3::Forward();
    return Quaternion::FromAxis(axis, radians / RadiansPerDegree) * from;
}

Quaternion Quaternion::FromAxis(Vector3 axis, float degrees) {
    const Vector3 unit = Normalized(axis);
    const float half = degrees * RadiansPerDegree / 2;
    const float s = std::sin(half);
    return {unit.x * s, unit.y * s, unit.z * s, std::cos(half)};
}

Quaternion Quaternion::FromEuler(Vector3 degrees) {
    // The rightmost factor acts first.
    return FromAxis({0, 1, 0}, degrees.y) * FromAxis({1, 0, 0}, degrees.x) * FromAxis({0, 0, 1}, degrees.z);
}

Quaternion Quaternion::LookAlong(Vector3 forward, Vector3 up) {
    const Vector3 z = Normalized(forward);
    if (z == Vector3()) return {};
    Vector3 x = Normalized(Cross(up, z));
    // `up` and the direction are parallel, so their cross product names no side; the x axis serves
    // instead.
    if (x == Vector3()) x = {1, 0, 0};
    const Vector3 y = Cross(z, x);
    // From the matrix whose columns are x, y and z, by its largest diagonal term.
    const float trace = x.x + y.y + z.z;
    // Each of the four cases yields the quaternion times a common factor, which Unit takes out
    // again. Choosing a large term keeps that factor well away from 0. Without a turn the trace is
    // 3, and {0, 0, 0, 4} becomes w = 1.
    if (trace > 0) return Unit({y.z - z.y, z.x - x.z, x.y - y.x, 1 + trace});
    if (x.x >= y.y && x.x >= z.z) return Unit({1 + x.x - y.y - z.z, x.y + y.x, x.z + z.x, y.z - z.y});
    if (y.y >= z.z) return Unit({x.y + y.x, 1 + y.y - x.x - z.z, y.z + z.y, z.x - x.z});
    return Unit({x.z + z.x, y.z + z.y, 1 + z.z - x.x - y.y, x.y - y.x});
}

Vector3 ToEuler(Quaternion q) {
    const float sine = std::clamp(2 * (q.w * q.x - q.y * q.z), -1.0f, 1.0f);
    // This close to 90 degrees, from about 89.2 on, both arguments of the usual atan2 calls come
    // near 0 and say little about the angles.
    if (std::abs(sine) > 0.9999f) {
        // Straight up or down: yaw and roll are one turn.
        const float yaw = 2 * std::atan2(q.y, q.w);
        return {PositiveDegrees(std::asin(sine)), PositiveDegrees(yaw), 0};
    }
    return {PositiveDegrees(std::asin(sine)),
            PositiveDegrees(std::atan2(2 * (q.w * q.y + q.x * q.z), 1 - 2 * (q.x * q.x + q.y * q.y))),
            PositiveDegrees(std::atan2(2 * (q.w * q.z + q.x * q.y), 1 - 2 * (q.x * q.x + q.z * q.z)))};
}

Quaternion Slerp(Quaternion a, Quaternion b, float t) {
    t = std::clamp(t, 0.0f, 1.0f);
    float cosine = Dot(a, b);
    // q and -q are the same rotation; flipping one of them takes the shorter way round.
    if (cosine < 0) {
        b = {-b.x, -b.y, -b.z, -b.w};
        cosine = -cosine;
    }
    float fromA = 1 - t, fromB = t;
    // For nearly equal rotations the sine is close to 0, so the plain weights stay and Unit mends
    // the length.
    if (cosine < 0.9995f) {
        const float angle = std::acos(cosine), sine = std::sin(angle);
        fromA = std::sin(fromA * angle) / sine;
        fromB = std::sin(fromB * angle) / sine;
    }
    return Unit({a.x * fromA + b.x * fromB, a.y * fromA + b.y * fromB, a.z * fromA + b.z * fromB,
                 a.w * fromA + b.w * fromB});
}

Quaternion TurnTowards(Quaternion from, Quaternion to, float degrees) {
    // Quaternions hold half angles, hence the 2. The absolute value treats q and -q alike.
    const float angle = 2 * std::acos(std::min(std::abs(Dot(from, to)), 1.0f)) / RadiansPerDegree;
    // With 90 degrees left and a step of 30, Slerp goes a third of the way.
    return angle <= degrees ? to : Slerp(from, to, degrees / angle);
}

Rect Intersection(const Rect& a, const Rect& b) {
    const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    // Rectangles that lie apart would get a negative size: from 0 to 10 and from 20 to 30 gives 10
    // - 20 = -10, which becomes 0.
    return {x, y, std::max(0.0f, std::min(a.Right(), b.Right()) - x),
            std::max(0.0f, std::min(a.Top(), b.Top()) - y)};
}

}  // namespace engine
