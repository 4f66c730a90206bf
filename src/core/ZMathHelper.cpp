/*
 * Compares, rounds and measures numbers, vectors and rotations, and tests whether a target lies in
 * a viewer's arc. Nothing is stored between calls. The vector and rotation forms mostly apply the
 * rule for a single number to each component.
 */
#include "core/ZMathHelper.h"

#include "engine/Numbers.h"

#include <cmath>

namespace ZCore::ZMathHelper {

// With an epsilon of 0 nothing is equal, not even a number to itself. A NaN equals nothing, nor do
// two infinities of the same sign, whose difference is a NaN.
bool IsEqualFloat(float a, float b, float epsilon) { return std::fabs(a - b) < epsilon; }

bool IsEqualVector2(engine::Vector2 a, engine::Vector2 b, float epsilon) {
    return IsEqualFloat(a.x, b.x, epsilon) && IsEqualFloat(a.y, b.y, epsilon);
}

bool IsEqualVector3(engine::Vector3 a, engine::Vector3 b, float epsilon) {
    return IsEqualVector3V2(a, b, epsilon, epsilon, epsilon);
}

bool IsEqualVector3V2(engine::Vector3 a, engine::Vector3 b, float epsilonx, float epsilony, float epsilonz) {
    return IsEqualFloat(a.x, b.x, epsilonx) && IsEqualFloat(a.y, b.y, epsilony) &&
           IsEqualFloat(a.z, b.z, epsilonz);
}

bool IsEqualQuaternion(engine::Quaternion a, engine::Quaternion b, float epsilon) {
    return IsEqualFloat(a.x, b.x, epsilon) && IsEqualFloat(a.y, b.y, epsilon) &&
           IsEqualFloat(a.z, b.z, epsilon) && IsEqualFloat(a.w, b.w, epsilon);
}

// Down, not to the nearest: 2.9 gives 2 and -2.1 gives -3, where RoundDown gives -2.
int Round(float input) { return engine::Floor(input); }

engine::Vector3 Round(engine::Vector3 input) {
    return {std::floor(input.x), std::floor(input.y), std::floor(input.z)};
}

engine::Quaternion Round(engine::Quaternion input) {
    // The components of a unit rotation lie between -1 and 1, so flooring them would destroy it;
    // its angles are floored instead.
    return engine::Quaternion::FromEuler(Round(engine::ToEuler(input)));
}

int RoundUp(float input) { return engine::Ceil(input); }
int RoundDown(float input) { return engine::Truncate(input); }

float Distance(engine::Vector3 begin, engine::Vector3 end) {
    return std::floor(engine::Distance(begin, end));
}

float GroundDistance(engine::Vector3 begin, engine::Vector3 end) {
    return Distance({begin.x, 0, begin.z}, {end.x, 0, end.z});
}

float FixedMath(float input) {
    constexpr float One = 4294967296.0f;  // 2^32
    // Scaling by a power of two keeps every bit of a float, so only the truncation loses any:
    // 2^-33 becomes 0. The scaled number has to fit 64 bits, which limits the input to magnitudes
    // below 2^31.
    return static_cast<float>(engine::Truncate<int64_t>(input * One)) / One;
}

engine::Vector3 FixedMath(engine::Vector3 input) {
    return {FixedMath(input.x), FixedMath(input.y), FixedMath(input.z)};
}

engine::Quaternion FixedMath(engine::Quaternion input) {
    return {FixedMath(input.x), FixedMath(input.y), FixedMath(input.z), FixedMath(input.w)};
}

bool CheckInView(engine::Vector3 myPosition, engine::Quaternion mQuaternion, engine::Vector3 targetPosition,
                 float area, float range, engine::Vector3& relativePosition, float& RadiusDistance) {
    const engine::Vector3 offset = targetPosition - myPosition;
    RadiusDistance = engine::Length(offset);
    // Undoing the viewer's rotation leaves z pointing forward and x to the side.
    relativePosition = engine::Inverse(mQuaternion) * offset;
    if (range < engine::Length(relativePosition)) return false;

    // Worked out in double and rounded once, the arctangent is the same with every mathematics library.
    const float slope = relativePosition.x / relativePosition.z;
    float angle = static_cast<float>(std::atan(static_cast<double>(slope))) * 180.0f / 3.1415927f;
    // The arctangent only spans -90 to 90 and cannot tell front from back. For x = 1, z = -1 it
    // gives -45, corrected here to 135; for x = -1, z = -1 it gives 45, corrected to -135.
    if (relativePosition.z < 0) angle += relativePosition.x >= 0 ? 180.0f : -180.0f;
    // Half the arc lies on each side, and its edge is outside. A target on the viewer's own spot
    // divides 0 by 0, and the NaN makes this false.
    return std::fabs(angle) < area * 0.5f;
}

}  // namespace ZCore::ZMathHelper
