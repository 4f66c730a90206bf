#pragma once

#include <cstdint>
#include <vector>

class CCharacter;

// Small rules that buffs of several families share.

// As many swaps as there are targets, each with two draws of the battle's generator.
void ShuffleNTarget(std::vector<CCharacter*>& targets);

// Stunned, frozen or asleep.
bool IsHelpless(const CCharacter& character);
bool IsWalking(const CCharacter& character);

enum class ECompareOperator : uint8_t { None, Equals, Less, Greater, LessEqual, GreaterEqual, NotEqual };
// None never holds, and neither does NotEqual.
bool Holds(float value, ECompareOperator comparison, float threshold);
