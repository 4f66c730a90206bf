#include "ui/screens/training/TrainedStats.h"

#include "engine/Numbers.h"
#include "engine/Text.h"
#include "model/heroes/ZCharacter.h"
#include "tables/CDataManager.h"

namespace TrainedStats {

Values Shown(float health, float damage, float skillPower) {
    const auto show = [](std::string_view stat, float value) {
        const int scale = CDataManager::Instance()->GetAttributeScale(stat);
        return engine::Round(value * static_cast<float>(scale));
    };
    return {show("HP", health), show("Damage_Arcane", damage), show("SkillPower_Physical", skillPower)};
}

Values Of(ZCharacter& hero) {
    const CTrainingData& trained = hero.TrainingData();
    return Shown(trained.HP(), trained.Damage(), trained.SkillPower());
}

std::string Change(int before, int after) {
    if (after == before) return "";
    return after > before ? engine::Format("<color=#32E114FF>(+{0})</color>", after - before)
                          : engine::Format("<color=#FF1E00FF>(-{0})</color>", before - after);
}

}  // namespace TrainedStats
