#pragma once

#include <memory>
#include <vector>

class ZCharacter;

// The hero or pet whom the hero's screen and its popups are about.
// CUserCache::MemCache_CharacterSelectionIndex keeps the place among the player's heroes followed by the
// pets, for whoever stands there once the chosen one has gone.

std::vector<std::shared_ptr<ZCharacter>> HeroesThenPets();
// None when the player has nobody.
std::shared_ptr<ZCharacter> GetChosenChar();
void SetChosenChar(const ZCharacter& character);
// To the next (1) or the previous (-1), round and round.
void StepChosenChar(int step);
