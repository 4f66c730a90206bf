#pragma once

#include "battle/buffs/CBuffBase.h"

// Which class is built for which type of buff.
class BuffTable {
public:
    // Filled by all families.
    static const BuffTable& Catalogue();

    // `row` tells types apart that share a class; the constructor takes it behind the order.
    template <class Buff, class... Row>
    void Add(BuffType type, Row... row) {
        AddMaker(type, [row...](const BuffOrder& order) -> std::unique_ptr<CBuffBase> {
            return std::make_unique<Buff>(order, row...);
        });
    }

    // A type without a class gets a buff that does nothing.
    std::unique_ptr<CBuffBase> Create(const BuffOrder& order) const;

private:
    using Maker = std::function<std::unique_ptr<CBuffBase>(const BuffOrder& order)>;

    void AddMaker(BuffType type, Maker maker);

    std::map<BuffType, Maker> mMakers;
};

// The families, by their folders.

// stats/
void AddPlainStatBuffs(BuffTable& table);
void AddThresholdStatBuffs(BuffTable& table);
void AddSituationStatBuffs(BuffTable& table);
void AddZoneStatBuffs(BuffTable& table);
void AddComparingStatBuffs(BuffTable& table);
void AddDeathStatBuffs(BuffTable& table);

// protection/
void AddIgnoreDamageBuffs(BuffTable& table);
void AddSurvivalBuffs(BuffTable& table);
void AddCleansingBuffs(BuffTable& table);

// hooks/
void AddCalculationBuffs(BuffTable& table);
void AddHitBuffs(BuffTable& table);

// targeting/
void AddTargetingBuffs(BuffTable& table);

// debuffs/
void AddControlDebuffs(BuffTable& table);
void AddWeakeningDebuffs(BuffTable& table);
void AddMarkBuffs(BuffTable& table);

// triggers/
void AddOneShotBuffs(BuffTable& table);
void AddAttackTriggerBuffs(BuffTable& table);
void AddDeathTriggerBuffs(BuffTable& table);
void AddThresholdTriggerBuffs(BuffTable& table);
void AddAutoCastFeedingBuffs(BuffTable& table);

// pairs/
void AddCombinationBuff(BuffTable& table);
void AddFusionBuff(BuffTable& table);

// areas/
void AddOverTimeBuffs(BuffTable& table);
void AddZoneBuffs(BuffTable& table);
void AddBurstBuffs(BuffTable& table);
void AddVolleyBuffs(BuffTable& table);

// channels/
void AddChannelledDamageBuffs(BuffTable& table);
void AddSweepBuffs(BuffTable& table);
void AddChannelledCastBuffs(BuffTable& table);

// mechanics/
void AddCycleBuffs(BuffTable& table);
void AddRecoveryBuffs(BuffTable& table);
void AddQueuedSwingBuffs(BuffTable& table);
void AddLookBuffs(BuffTable& table);
