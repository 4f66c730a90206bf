#pragma once

#include <string_view>

namespace engine {

// How a figure that faces right holds itself. Lengths are in the units of its drawings, angles in degrees.
struct Pose {
    float x = 0;
    float up = 0;
    float dash = 0;      // the share of the way to its opponent that it has leapt
    float lean = 0;      // forward
    float head = 0;      // forward, beyond the lean
    float arm = 0;       // that holds the weapon: forward from hanging
    float shoulder = 0;  // of that arm: how far it has moved forward
    float weapon = 0;    // forward from upright
    float off = 0;       // the other arm
    float legs = 0;      // apart
    float cape = 0;      // or a wing: how high it flies
    // From 0 to 1, how strongly these show: the streak of a blow, the light of a spell, the ring of its side.
    float trail = 0;
    float aura = 0;
    float ring = 0;
    // The variant of its face, and the names of drawings that lie over it and circle above it.
    std::string_view face;
    std::string_view over;
    std::string_view circling;
};

Pose Lerp(const Pose& from, const Pose& to, float share);

// The pose of a move of `Art/Moves` at a share of its length, for a figure of that manner. One that the book
// does not know is its "rest".
Pose PoseAt(std::string_view move, std::string_view manner, float share);
// Whether the move ever leaps at the opponent.
bool Dashes(std::string_view move, std::string_view manner);

}  // namespace engine
