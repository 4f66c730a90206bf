#pragma once

#include "engine/Math.h"

// Marks on the battlefield for whoever looks for a fault. The game ships them empty.
namespace CGameUtility {

inline void DEBUG_DrawLine(engine::Vector3 /*begin*/, engine::Vector3 /*end*/, engine::Color,
                           float /*seconds*/) {}
inline void DEBUG_DrawCircle(engine::Vector3 /*center*/, float /*range*/, engine::Color) {}
inline void DEBUG_DrawCircle(engine::Vector3 /*center*/, float /*range*/, engine::Color, float /*seconds*/) {}
// An arc of so many degrees around the forward direction.
inline void DEBUG_DrawArc(engine::Vector3 /*center*/, engine::Vector3 /*forward*/, float /*range*/,
                          float /*arc*/, engine::Color, float /*seconds*/) {}

}  // namespace CGameUtility
