/*
 * Puts marks on characters and lets others profit from them. The two classes meet only in the
 * mark's ID, which the marked character answers for: one sets and removes it, the other asks for
 * it at intervals and does not learn which buff set it. Both hang their changes on a BuffEffects,
 * so that ending the effects takes the changes back.
 */
#include "battle/buffs/BuffRules.h"
#include "battle/buffs/BuffTable.h"
#include "battle/buffs/CBuffEffect_Base.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/rules/CGameUtility.Attributes.h"

#include <algorithm>

using VORN::EDebuff;
using VORN::EDebuffMarkID;
using Stat = VORN::EEntityDataFields;

namespace {

// Tags its carrier for others to act on. Nobody shrugs a mark off, but the next one replaces it.
class CDeBuff_Mark final : public CBuffEffect_Base {
public:
    using CBuffEffect_Base::CBuffEffect_Base;

private:
    static constexpr float WebSpeedPercent = -20;

    void InitBuff(ParamReader& in) override {
        in.Skip<uint16_t>("Caster")
            .Need("BuffTime", mBuffTime)
            .Need("MarkID", mMarkID)
            .Need("Particles", mSigns);
    }

    void InstanceBuff() override {
        StopOnDeath();
        Last(mBuffTime);
        Character().AddMark(mMarkID);
        // The carrier may not have taken the mark. Then nothing is shown, slowed or removed later,
        // and the next update stops the buff.
        if (!Character().IsMark(mMarkID)) return;
        mEffects.AtEnd([this] { Character().RemoveMark(mMarkID); });
        SpawnParticle(mSigns);
        // An ID that is not listed passes through the switch and leaves just the mark and its
        // particles.
        switch (EDebuffMarkID{mMarkID}) {
            case EDebuffMarkID::TessaroMark: mEffects.Icon(Character(), EDebuff::TessaroMark); break;
            case EDebuffMarkID::SpiderWebMark: SpinWeb(); break;
            case EDebuffMarkID::None: break;
        }
    }

    void UpdateBuff(float deltaTime) override {
        CountDown(deltaTime);
        if (!Character().IsMark() || !Character().IsMark(mMarkID)) Stop();
    }

    void SpinWeb() {
        mEffects.Icon(Character(), EDebuff::SpiderWeb);
        mEffects.Status(Character(), VORN::EStatus::LockEvation);
        for (const Stat speed : {Stat::AttackSpeed, Stat::MovementSpeed})
            mEffects.Modify(Character(), speed, StatUnit::Percent, WebSpeedPercent);
    }

    int mMarkID = 0;
    ParticleList mSigns;
};

// Raises a stat of its carrier while an enemy bears a certain mark. It does so for one spell only: later
// marks are still signalled, but change nothing.
class CBuffModifyDataStatTriggerMark final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    // A mark that comes and goes between two checks is missed.
    static constexpr float CheckSeconds = 0.5f;

    void InitBuff(ParamReader& in) override {
        in.Need("BuffTime", mBuffTime)
            .Need<int>("DataField", mDataField)
            .Need("ModifyValue", mModifyValue)
            .Need("MarkID", mMarkID);
        if (ParticleRef signal; in.Need("ModifyParticle", signal)) mSignal = signal;
    }

    void InstanceBuff() override {
        StopOnDeath();
        Last(mBuffTime);
        mEnemies = ScanAround(Character(), VORN::EScanMode::AllEnemy);
        const Stat stat = CGameUtility::ConverDataField(mDataField, Character().GetElement());
        // Laid on with 0 points, it changes nothing until UpdateTrigger sets the value.
        mModifier = mEffects.Modify(Character(), stat, StatUnit::Points, 0, HealthFollows::WithLabel);
    }

    void UpdateBuff(float deltaTime) override {
        if (!CountDown(deltaTime) && mInterval.Ticks(deltaTime)) UpdateTrigger();
    }

    void UpdateTrigger() {
        const auto isMarked = [this](const CCharacter* enemy) { return enemy->IsMark(mMarkID); };
        // Undo runs what was given to AtEnd below, which removes the modifier. With a value of 50,
        // the first check that finds a mark sets 50, the next ones only flash, and the first
        // without a mark takes it off.
        if (std::ranges::none_of(mEnemies, isMarked)) return mWhileMarked.Undo();
        FlashParticles(mSignal);
        // Something to undo means that the stat is already raised, so value and particles are not
        // laid on twice.
        if (mWhileMarked.Any()) return;
        mModifier->Set(mModifyValue);
        mWhileMarked.AtEnd([this] { mModifier->Remove(); });
        mWhileMarked.Particles(Character(), mSignal);
    }

    Stat mDataField = Stat::None;
    float mModifyValue = 0;
    int mMarkID = 0;
    ParticleList mSignal;

    std::vector<CCharacter*> mEnemies;  // those who were there when it began
    Interval mInterval{CheckSeconds};
    std::shared_ptr<StatModifier> mModifier;
    // Kept apart from mEffects so that it can be undone while the buff itself runs on.
    BuffEffects mWhileMarked{*this};
};

}  // namespace

void AddMarkBuffs(BuffTable& table) {
    table.Add<CDeBuff_Mark>(BuffType::DeBuff_Mark);
    table.Add<CBuffModifyDataStatTriggerMark>(BuffType::ModifyDataStatTriggerMark);
}
