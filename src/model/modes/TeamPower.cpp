/*
 * Adds up power for teams of characters and, by weighted stats, for a tower's guard.
 */
#include "model/modes/TeamPower.h"

#include "battle/entities/EEntityDataFields.h"
#include "battle/entities/character/CCharacterData.h"
#include "engine/Numbers.h"
#include "model/heroes/ProgressionRows.h"
#include "model/heroes/ZCharacter.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"

int TeamPower(std::span<const std::shared_ptr<ZCharacter>> team, bool isRecalculate) {
    // Summed in 64 bits and clamped at the end, so that a large total can't wrap round an int.
    int64_t sum = 0;
    for (const std::shared_ptr<ZCharacter>& character : team) {
        if (isRecalculate) character->UpdatePower();
        sum += character->Power();
    }
    return engine::Saturate<int>(sum);
}

int TeamPower(const ZUserProfile* owner, std::span<const std::string> ids) {
    return owner ? TeamPower(owner->GetListCharacter(ids)) : 0;
}

int GuardPower(std::string_view characterID, int level, int star) {
    const auto weights = CDataManager::Instance()->PowerInfo();
    const auto guard = weights ? CDataManager::Instance()->GetCharacterData(characterID, true) : nullptr;
    if (!guard) return 0;
    // Has to come before the stats are read, since they depend on the level and star.
    guard->ApplyLevelup(level, star);
    float sum = 0;
    for (const auto& [name, weight] : weights->Data()) {
        const auto field = engine::ParseEnum<VORN::EEntityDataFields>(name);
        const CCharacterData::Stat* stat = field ? guard->GetAttribute(*field) : nullptr;
        // A weight whose name is no field, or a stat that the guard lacks, adds nothing. The
        // fraction is cut once, on the sum: 100.5 * 2 + 10.25 * 1 = 211.25 gives 211.
        if (stat) sum += stat->CurrentValue() * weight;
    }
    return engine::Truncate(sum);
}
