/*
 * Turns a buff's type into a new buff object. The first call of Catalogue hands one empty table to
 * each function in Families in turn, and these enter their makers through Add. From then on the
 * table is constant, and Create looks the type up and runs its maker.
 */
#include "battle/buffs/BuffTable.h"

#include "engine/Log.h"

namespace {

constexpr std::array Families{
    // stats/
    AddPlainStatBuffs,
    AddThresholdStatBuffs,
    AddSituationStatBuffs,
    AddZoneStatBuffs,
    AddComparingStatBuffs,
    AddDeathStatBuffs,
    // protection/
    AddIgnoreDamageBuffs,
    AddSurvivalBuffs,
    AddCleansingBuffs,
    // hooks/
    AddCalculationBuffs,
    AddHitBuffs,
    // targeting/
    AddTargetingBuffs,
    // debuffs/
    AddControlDebuffs,
    AddWeakeningDebuffs,
    AddMarkBuffs,
    // triggers/
    AddOneShotBuffs,
    AddAttackTriggerBuffs,
    AddDeathTriggerBuffs,
    AddThresholdTriggerBuffs,
    AddAutoCastFeedingBuffs,
    // pairs/
    AddCombinationBuff,
    AddFusionBuff,
    // areas/
    AddOverTimeBuffs,
    AddZoneBuffs,
    AddBurstBuffs,
    AddVolleyBuffs,
    // channels/
    AddChannelledDamageBuffs,
    AddSweepBuffs,
    AddChannelledCastBuffs,
    // mechanics/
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
    // emplace leaves an entry that is already there, so of two families that claim one type the
    // one listed earlier in Families keeps it, and the later maker is dropped with a log line.
    if (mMakers.emplace(type, std::move(maker)).second) return;
    engine::LogError("Two buffs have the type " + engine::ToText(static_cast<int>(type)));
}

std::unique_ptr<CBuffBase> BuffTable::Create(const BuffOrder& order) const {
    const auto maker = mMakers.find(order.type);
    return maker == mMakers.end() ? std::make_unique<CBuffBase>(order) : maker->second(order);
}
