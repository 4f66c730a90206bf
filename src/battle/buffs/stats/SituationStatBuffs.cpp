#include "battle/buffs/BuffRules.h"
#include "battle/buffs/BuffTable.h"
#include "battle/buffs/TriggerConditions.h"
#include "battle/buffs/stats/ConditionalStatBuff.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/character/Characters.h"

namespace {

// Changes a stat, once, for as long as its conditions on the two sides and on the carrier's target hold.
class CBuff_ModifyStatIsTrigger : public ConditionalStatBuff {
public:
    CBuff_ModifyStatIsTrigger(const BuffOrder& order, StatUnit unit)
        : ConditionalStatBuff(order, {.unit = unit,
                                      .byElement = ByElement::Damage,
                                      .glowsThroughout = true,
                                      .minusOne = MinusOne::Over}) {}

protected:
    void InstanceBuff() override {
        ConditionalStatBuff::InstanceBuff();
        if (mIsRemoveWhenCasterDie && Caster()) StopOnDeath(*Caster());
        mConditions.TakeSides();
    }

private:
    void InitBuff(ParamReader& in) override {
        in.May("ModifyParticle", mGlow);
        ReadChange(in).May<uint16_t>("IsRemoveWhenCasterDie", mIsRemoveWhenCasterDie);
        mConditions.ReadSwitches(in);
        bool isDisplay = true;
        in.May("isDisplay", isDisplay);
        mRules.health = isDisplay ? HealthFollows::WithLabel : HealthFollows::Silently;
        mConditions.ReadFigures(in);
    }

    bool ConditionHolds() const override { return mConditions.Hold(); }

    bool mIsRemoveWhenCasterDie = false;
    TriggerConditions mConditions{Character(), TriggerConditions::TargetElements::One};
};

// Such a change that counts as an aura of its carrier. The count stays when the buff is over, and nobody else
// gains.
class CBuff_AuraModifyStatIsTrigger final : public CBuff_ModifyStatIsTrigger {
public:
    using CBuff_ModifyStatIsTrigger::CBuff_ModifyStatIsTrigger;

private:
    void InstanceBuff() override {
        if (Character().AddAura() < 1) return Stop();
        CBuff_ModifyStatIsTrigger::InstanceBuff();
    }
};

// Changes a stat, once, for as long as its carrier fights a target of one kind.
class CBuffModifyDataStatTriggerTargetKind final : public ConditionalStatBuff {
public:
    struct Kind {
        bool (*fits)(const CCharacter& target);
        float checkSeconds = 0;
    };

    CBuffModifyDataStatTriggerTargetKind(const BuffOrder& order, Kind kind)
        : ConditionalStatBuff(order, {.checkSeconds = kind.checkSeconds,
                                      .byElement = ByElement::All,
                                      .health = HealthFollows::WithLabel,
                                      .glowsThroughout = true}),
          mKind(kind) {}

private:
    void InitBuff(ParamReader& in) override { ReadChange(in.May("ModifyParticle", mGlow)); }

    bool ConditionHolds() const override {
        const CCharacter* target = TargetOf(Character());
        return target && mKind.fits(*target);
    }

    // Only a change of target takes the health back that came with a higher maximum.
    void StopBuff() override {
        if (HasBegun()) mModifier->LeaveHealthAlone();
    }

    const Kind mKind;
};

bool IsTower(const CCharacter& target) { return target.IsTower(); }

bool IsRanged(const CCharacter& target) { return !IsMelee(target); }

}  // namespace

void AddSituationStatBuffs(BuffTable& table) {
    using enum BuffType;
    table.Add<CBuff_ModifyStatIsTrigger>(ModifyStatValueIsTrigger, StatUnit::Points);
    table.Add<CBuff_ModifyStatIsTrigger>(ModifyStatPercentIsTrigger, StatUnit::Percent);
    table.Add<CBuff_AuraModifyStatIsTrigger>(AuraModifyStatValueIsTrigger, StatUnit::Points);
    table.Add<CBuff_AuraModifyStatIsTrigger>(AuraModifyStatPercentIsTrigger, StatUnit::Percent);

    using Against = CBuffModifyDataStatTriggerTargetKind;
    table.Add<Against>(ModifyDataStatTriggerTower, Against::Kind{.fits = IsTower, .checkSeconds = 0.5f});
    table.Add<Against>(ModifyDataStatTriggerMeleeCharacter, Against::Kind{IsMelee});
    table.Add<Against>(ModifyDataStatTriggerRangeCharacter, Against::Kind{IsRanged});
}
