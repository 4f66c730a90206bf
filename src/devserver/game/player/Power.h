#pragma once

#include "devserver/game/world/Data.h"

namespace devserver {

class World;

// How strong a hero or pet is, in one number: the same that clients work out for their screens, from all that
// the character has become and carries.
int PowerOf(World& world, Data character);

}  // namespace devserver
