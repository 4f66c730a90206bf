#pragma once

#include <array>
#include <string>

class ZCharacter;

// What can be trained, as players see it: health, damage and skill power, in this order.
namespace TrainedStats {

constexpr const char* Names[] = {"HP", "Damage", "SkillPower"};  // of the widgets that show them
using Values = std::array<int, 3>;

Values Shown(float health, float damage, float skillPower);
Values Of(ZCharacter& hero);

// How many decimals the game writes behind that stat, and a whole number with them: "12.0".
int Digits(size_t stat);
std::string Text(int value, int digits);
// "(+12)" in green or "(-3)" in red; nothing where nothing has changed.
std::string Change(int before, int after, int digits = 0);

}  // namespace TrainedStats
