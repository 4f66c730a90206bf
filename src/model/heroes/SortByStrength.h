#pragma once

#include <memory>
#include <vector>

class ZCharacter;

// The highest level first, and within a level the highest power. It sets their formula values.
void SortByStrength(std::vector<std::shared_ptr<ZCharacter>>& characters);
