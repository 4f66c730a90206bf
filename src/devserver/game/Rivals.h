#pragma once

namespace devserver {

class World;

// Gives a new world its made-up players, the same every time. They are ordinary accounts that nobody can log
// into, so cards, boards and matching need no special case.
void SettleRivals(World& world);

}  // namespace devserver
