#pragma once

#include <string>

namespace devserver {

class World;

// Whether players may give themselves or their guild this name: long enough, of letters, digits and the like,
// and without a forbidden word.
bool IsDecentName(World& world, const std::string& name);

}  // namespace devserver
