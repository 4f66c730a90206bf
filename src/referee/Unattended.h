#pragma once

struct MatchRecord;

// A battle that nobody plays, for the referee, the balance table and the benchmarks.
namespace Unattended {

constexpr float StepSeconds = 0.025f;
// For the profile's "Tutorial": no lesson stops the fight.
constexpr int TutorialOver = 410000;

// The battle of the record that the game holds, with automatic skills, up to the first step of its fight.
// False when that never comes.
bool Begin(const MatchRecord& record);
bool IsDecided();

}  // namespace Unattended
