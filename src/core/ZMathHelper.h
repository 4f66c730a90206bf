#pragma once

#include "engine/Math.h"

#include <string_view>

// Small rules of number and place that battles share. All of it is single precision, in the written order.
namespace ZCore::ZMathHelper {

constexpr float Tolerance = 0.001f;

// Strictly closer than the tolerance, in every component.
bool IsEqualFloat(float a, float b, float epsilon = Tolerance);
bool IsEqualVector2(engine::Vector2 a, engine::Vector2 b, float epsilon = Tolerance);
bool IsEqualVector3(engine::Vector3 a, engine::Vector3 b, float epsilon = Tolerance);
bool IsEqualVector3V2(engine::Vector3 a, engine::Vector3 b, float epsilonx = Tolerance,
                      float epsilony = Tolerance, float epsilonz = Tolerance);
// A rotation and its negation differ.
bool IsEqualQuaternion(engine::Quaternion a, engine::Quaternion b, float epsilon = Tolerance);
// Exactly equal.
inline bool IsEqualVector2Fast(engine::Vector2 a, engine::Vector2 b) { return a == b; }
inline bool IsEqualVector3Fast(engine::Vector3 a, engine::Vector3 b) { return a == b; }
inline bool IsEqualQuaternionFast(engine::Quaternion a, engine::Quaternion b) { return a == b; }
inline bool IsEqualString(std::string_view a, std::string_view b) { return a == b; }

// The largest integer that is not above the number, for negative ones too.
int Round(float input);
engine::Vector3 Round(engine::Vector3 input);
// To whole degrees.
engine::Quaternion Round(engine::Quaternion input);
// The smallest integer that is not below it.
int RoundUp(float input);
// Toward zero.
int RoundDown(float input);

// Battles measure in whole units: 5.7 is 5.
float Distance(engine::Vector3 begin, engine::Vector3 end);
// The same without regard to height.
float GroundDistance(engine::Vector3 begin, engine::Vector3 end);

// Cut to a multiple of 2^-32.
float FixedMath(float input);
engine::Vector3 FixedMath(engine::Vector3 input);
engine::Quaternion FixedMath(engine::Quaternion input);

// Whether the target is within `range` and inside an arc of `area` degrees around the viewer's forward
// direction. Tells in any case where it is in the viewer's own frame, and how far away.
bool CheckInView(engine::Vector3 myPosition, engine::Quaternion mQuaternion, engine::Vector3 targetPosition,
                 float area, float range, engine::Vector3& relativePosition, float& RadiusDistance);

}  // namespace ZCore::ZMathHelper
