#pragma once

// The scene layers of a battlefield. Rays and cameras name them by one bit each: 1 << layer.
namespace BattleLayers {

constexpr int Ground = 8;
constexpr int Character = 9;
constexpr int WalkableMap = 10;
constexpr int MapBorder = 11;
// Those whom the cinematic of an ultimate shows in colour.
constexpr int SpecialCharacter = 12;
// What enemies drop, for the player to tap.
constexpr int Treasure = 15;

}  // namespace BattleLayers
