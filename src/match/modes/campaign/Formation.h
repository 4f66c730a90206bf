#pragma once

#include "engine/Math.h"

#include <vector>

class CCharacter;

// Sends up to five to their places around a point, so that their ways do not cross. `spacing` is the size of
// the formation. Answers the longest of the ways.
float SendIntoFormation(std::vector<CCharacter*> team, engine::Vector3 point, float spacing);
