/*
 * Converts raw training values into the whole numbers that players see and formats them and their
 * differences. Scale and decimals come from the attribute table, looked up by the stat's index.
 */
#include "ui/screens/training/TrainedStats.h"

#include "engine/Numbers.h"
#include "engine/Text.h"
#include "model/heroes/ZCharacter.h"
#include "tables/CDataManager.h"

namespace TrainedStats {

namespace {

// Their names in the attribute table.
constexpr std::string_view Attributes[] = {"HP", "Damage_Arcane", "SkillPower_Physical"};

}  // namespace

Values Shown(float health, float damage, float skillPower) {
    const auto show = [](size_t stat, float value) {
        const int scale = CDataManager::Instance()->GetAttributeScale(Attributes[stat]);
        // With a scale of 100, a raw 0.12 is shown as 12.
        return engine::Round(value * static_cast<float>(scale));
    };
    return {show(0, health), show(1, damage), show(2, skillPower)};
}

Values Of(ZCharacter& hero) {
    const CTrainingData& trained = hero.TrainingData();
    return Shown(trained.HP(), trained.Damage(), trained.SkillPower());
}

int Digits(size_t stat) { return CDataManager::Instance()->GetAttributeDecimalDigits(Attributes[stat]); }

std::string Text(int value, int digits) {
    // A value of 12 gives "12" for 0 digits, "12.0" for 1 and "12.00" for any other number.
    return digits == 0 ? engine::ToText(value)
                       : engine::Format(digits == 1 ? "{0:0.0##}" : "{0:0.00##}", value);
}

std::string Change(int before, int after, int digits) {
    if (after == before) return "";
    const char* pattern =
        after > before ? "<color=#32E114FF>(+{0})</color>" : "<color=#FF1E00FF>(-{0})</color>";
    // The pattern carries the sign, so only the size goes in: 15 to 12 gives "(-3)".
    return engine::Format(pattern, Text(std::abs(after - before), digits));
}

}  // namespace TrainedStats
