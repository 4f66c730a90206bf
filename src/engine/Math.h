#pragma once

#include <cmath>

// Left-handed: x right, y up, z forward; a positive yaw turns from z to x. Angles are in degrees.
namespace engine {

struct Vector2 {
    float x = 0, y = 0;

    friend Vector2 operator+(Vector2 a, Vector2 b) { return {a.x + b.x, a.y + b.y}; }
    friend Vector2 operator-(Vector2 a, Vector2 b) { return {a.x - b.x, a.y - b.y}; }
    friend Vector2 operator*(Vector2 a, float factor) { return {a.x * factor, a.y * factor}; }
    bool operator==(const Vector2&) const = default;
};

struct Vector3 {
    float x = 0, y = 0, z = 0;

    Vector3 operator-() const { return {-x, -y, -z}; }
    Vector3& operator+=(Vector3 b) { return *this = *this + b; }
    Vector3& operator-=(Vector3 b) { return *this = *this - b; }
    friend Vector3 operator+(Vector3 a, Vector3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend Vector3 operator-(Vector3 a, Vector3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend Vector3 operator*(Vector3 a, float factor) { return {a.x * factor, a.y * factor, a.z * factor}; }
    friend Vector3 operator/(Vector3 a, float divisor) {
        return {a.x / divisor, a.y / divisor, a.z / divisor};
    }
    // Component by component; see Close for the tolerant comparison.
    bool operator==(const Vector3&) const = default;

    static constexpr Vector3 Up() { return {0, 1, 0}; }
    static constexpr Vector3 Forward() { return {0, 0, 1}; }
    static constexpr Vector3 One() { return {1, 1, 1}; }
};

inline float Dot(Vector3 a, Vector3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
inline Vector3 Cross(Vector3 a, Vector3 b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline Vector3 Scaled(Vector3 a, Vector3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
inline float Length(Vector3 a) { return std::sqrt(Dot(a, a)); }
inline float Distance(Vector3 a, Vector3 b) { return Length(a - b); }
inline float Lerp(float a, float b, float t) { return a + (b - a) * t; }
inline Vector3 Lerp(Vector3 a, Vector3 b, float t) { return a + (b - a) * t; }
// The same place for all that can be seen of it.
inline bool Close(Vector3 a, Vector3 b) { return Dot(a - b, a - b) < 9.9999994e-11f; }
// A vector too short to have a direction gives zero.
Vector3 Normalized(Vector3 a);
// Never overshoot.
Vector3 MoveTowards(Vector3 from, Vector3 to, float distance);
// Turns by at most so many radians and keeps the length of `from`.
Vector3 TurnTowards(Vector3 from, Vector3 to, float radians);

struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;

    friend Quaternion operator*(Quaternion a, Quaternion b) {
        return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y + a.y * b.w + a.z * b.x - a.x * b.z,
                a.w * b.z + a.z * b.w + a.x * b.y - a.y * b.x, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
    }
    friend Vector3 operator*(Quaternion q, Vector3 v) {
        const Vector3 axis{q.x, q.y, q.z};
        const Vector3 turn = Cross(axis, v) * 2;
        return v + turn * q.w + Cross(axis, turn);
    }
    bool operator==(const Quaternion&) const = default;

    // Turned about z, then x, then y.
    static Quaternion FromEuler(Vector3 degrees);
    static Quaternion FromAxis(Vector3 axis, float degrees);
    // Looks along a direction; a zero direction gives no turn.
    static Quaternion LookAlong(Vector3 forward, Vector3 up = Vector3::Up());
};

inline float Dot(Quaternion a, Quaternion b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }
inline bool Close(Quaternion a, Quaternion b) { return Dot(a, b) > 0.99999899f; }
inline Quaternion Inverse(Quaternion q) { return {-q.x, -q.y, -q.z, q.w}; }
// Each angle in [0, 360).
Vector3 ToEuler(Quaternion q);
Quaternion Slerp(Quaternion a, Quaternion b, float t);
Quaternion TurnTowards(Quaternion from, Quaternion to, float degrees);

// Red, green, blue and opacity, 0 to 1.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    friend Color operator*(Color a, Color b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }
    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    bool operator==(const Color&) const = default;

    // Of 0xRRGGBB.
    static constexpr Color Hex(unsigned rgb, float alpha = 1) {
        return {static_cast<float>(rgb >> 16 & 255) / 255, static_cast<float>(rgb >> 8 & 255) / 255,
                static_cast<float>(rgb & 255) / 255, alpha};
    }
};

inline Color Lerp(Color a, Color b, float t) {
    return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}

// An upright rectangle; x and y are its lower left corner.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    float Right() const { return x + width; }
    float Top() const { return y + height; }
    Vector2 Center() const { return {x + width / 2, y + height / 2}; }
    bool Contains(Vector2 p) const { return p.x >= x && p.x < Right() && p.y >= y && p.y < Top(); }
    bool operator==(const Rect&) const = default;
};

// What two rectangles share; empty when they share nothing.
Rect Intersection(const Rect& a, const Rect& b);

}  // namespace engine
