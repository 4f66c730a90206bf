#include "battle/buffs/BuffTable.h"

#include "engine/Log.h"

namespace {

constexpr std::array Families{
    // Those that change stats, protect and hinder.
    AddPlainStatBuffs,
    AddThresholdStatBuffs,
    AddSituationStatBuffs,
    AddZoneStatBuffs,
    AddComparingStatBuffs,
    AddDeathStatBuffs,
    AddIgnoreDamageBuffs,
    AddSurvivalBuffs,
    AddCleansingBuffs,
    AddCalculationBuffs,
    AddHitBuffs,
    AddTargetingBuffs,

    // The debuffs and marks, those that cast on a trigger, and the skills of pairs.
    AddControlDebuffs,
    AddWeakeningDebuffs,
    AddMarkBuffs,
    AddOneShotBuffs,
    AddAttackTriggerBuffs,
    AddDeathTriggerBuffs,
    AddThresholdTriggerBuffs,
    AddAutoCastFeedingBuffs,
    AddCombinationBuff,
    AddFusionBuff,

    // Those that cast, strike and heal.
    AddOverTimeBuffs,
    AddZoneBuffs,
    AddBurstBuffs,
    AddVolleyBuffs,
    AddChannelledDamageBuffs,
    AddSweepBuffs,
    AddChannelledCastBuffs,
    AddCycleBuffs,
    AddRecoveryBuffs,
    AddQueuedSwingBuffs,
    AddLookBuffs,
};

}  // namespace

const BuffTable& BuffTable::Catalogue() {
    static const BuffTable catalogue = [] {
        BuffTable table;
        for (const auto addFamily : Families) addFamily(table);
        return table;
    }();
    return catalogue;
}

void BuffTable::AddMaker(BuffType type, Maker maker) {
    if (mMakers.emplace(type, std::move(maker)).second) return;
    engine::LogError("Two buffs have the type " + engine::ToText(static_cast<int>(type)));
}

std::unique_ptr<CBuffBase> BuffTable::Create(const BuffOrder& order) const {
    const auto maker = mMakers.find(order.type);
    return maker == mMakers.end() ? std::make_unique<CBuffBase>(order) : maker->second(order);
}
