#pragma once

#include <memory>
#include <vector>

class ZCharacter;

// The hero or pet whom the hero's screen and its popups are about: a place in the player's heroes followed by
// the pets, kept in CUserCache::MemCache_CharacterSelectionIndex.

std::vector<std::shared_ptr<ZCharacter>> HeroesThenPets();
// A place beyond the lists is corrected. None when the player has nobody.
std::shared_ptr<ZCharacter> GetChosenChar();
void SetChosenChar(const ZCharacter& character);
// To the next (1) or the previous (-1), round and round.
void StepChosenChar(int step);
