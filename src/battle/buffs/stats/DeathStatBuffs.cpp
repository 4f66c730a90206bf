/*
 * Ties stat changes to deaths in two ways. The growing buff subscribes to the OnKilled of the
 * characters that one scan finds at its start, and raises the modifiers of its heirs with each
 * event. The other two hold a fixed amount and end early when one of two characters dies: their
 * InitBuff settles who the two are, and the InstanceBuff they share does the rest.
 */
#include "battle/buffs/BuffRules.h"
#include "battle/buffs/BuffTable.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/rules/CGameUtility.Effects.h"

using VORN::EEntityDataFields;
using VORN::EScanMode;

namespace {

// A stat grows with every death on one side, for as long as the carrier lives. What has grown is lost at the
// end of each piece.
class CBuffModifyDataStatWhenSomebodyDies final : public CBuffBase {
public:
    enum class Heirs { Carrier, WholeSide };

    CBuffModifyDataStatWhenSomebodyDies(const BuffOrder& order, EScanMode side, Heirs heirs)
        : CBuffBase(order), mSide(side), mWhoGrows(heirs) {}

private:
    struct Heir {
        engine::Ref<CCharacter> character;
        std::shared_ptr<StatModifier> growth;
    };

    void InitBuff(ParamReader& in) override {
        in.Need("BuffTime", mBuffTime)
            .Need<int>("DataField", mDataField)
            .Need("ModifyValue", mModifyValue)
            .May("ModifyParticle", mFlash);
    }

    void InstanceBuff() override {
        Last(mBuffTime);
        // The carrier is added outside the loop, so it grows whether or not the scan returns it,
        // and gets only one modifier however many are watched. The scan happens once: characters
        // who join later neither trigger growth nor receive it.
        if (mWhoGrows == Heirs::Carrier) AddHeir(Character());
        for (CCharacter* watched : ScanAround(Character(), mSide)) {
            mEffects.On(watched->OnKilled, &CBuffModifyDataStatWhenSomebodyDies::Grow);
            if (mWhoGrows == Heirs::WholeSide) AddHeir(*watched);
        }
        StopOnDeath();
        mEffects.On(Character().OnEndPiece, &CBuffModifyDataStatWhenSomebodyDies::OnEndPiece);
    }

    void AddHeir(CCharacter& character) {
        // The modifier starts at 0, so nothing changes until the first death. A character whose
        // modifier tests false is not kept as an heir, though its death still counts for the
        // others.
        const auto growth = mEffects.Modify(character, mDataField, StatUnit::Points, 0);
        if (*growth) mHeirs.push_back({&character, growth});
    }

    void Grow() {
        if (!Character().IsAlive()) return;
        for (const auto& [character, growth] : mHeirs) {
            if (!character || !character->IsAlive()) continue;
            // Growth adds to the amount already held: with a ModifyValue of 5, three deaths in one
            // piece bring 15. An heir who is dead at that moment misses the step but keeps what it
            // had.
            growth->Set(growth->Amount() + mModifyValue);
            CGameUtility::SpawnParticles(*character, mFlash, Caster());
        }
    }

    void OnEndPiece() {
        // The modifiers are set to 0 but stay registered, so the next death starts again from a
        // single ModifyValue.
        for (const Heir& heir : mHeirs) heir.growth->Set(0);
    }

    const EScanMode mSide;
    const Heirs mWhoGrows;
    EEntityDataFields mDataField = EEntityDataFields::None;
    float mModifyValue = 0;
    ParticleList mFlash;
    std::vector<Heir> mHeirs;
};

// Changes a stat of its carrier for a time, or until one of two characters dies.
class StatUntilDeathBuff : public CBuffBase {
protected:
    StatUntilDeathBuff(const BuffOrder& order, StatUnit unit) : CBuffBase(order), mUnit(unit) {}

    ParticleList mGlow;
    EEntityDataFields mDataField = EEntityDataFields::None;
    float mAmount = 0;
    engine::Ref<CCharacter> mGiver;
    engine::Ref<CCharacter> mReceiver;

private:
    void InstanceBuff() final {
        // Both characters are dereferenced below, so if either is missing the buff stops before
        // any glow or modifier is attached.
        if (!mGiver || !mReceiver) return Stop();
        mEffects.Particles(Character(), mGlow);
        Last(mBuffTime);
        StopOnDeath(*mGiver);
        StopOnDeath(*mReceiver);
        mEffects.Modify(Character(), mDataField, mUnit, mAmount);
    }

    const StatUnit mUnit;
};

// Changes a stat by points, while the carrier and the owner of the buff live.
class CBuffModifyDataStatUntilAllDie final : public StatUntilDeathBuff {
public:
    explicit CBuffModifyDataStatUntilAllDie(const BuffOrder& order)
        : StatUntilDeathBuff(order, StatUnit::Points) {}

private:
    void InitBuff(ParamReader& in) override {
        // The carrier stands in for the second character here, so only the giver is read from the
        // parameters.
        mReceiver = &Character();
        in.May("modifyparticle", mGlow)
            .Need<int>("datafield", mDataField)
            .Need("modifyvalue", mAmount)
            .Need("ownerudid", mGiver)
            .Need("bufftime", mBuffTime);
    }
};

// Changes a stat by a percentage, while the caster and the target of the skill live.
class CBuffModifyDataStatPercentUntilAllDie final : public StatUntilDeathBuff {
public:
    explicit CBuffModifyDataStatPercentUntilAllDie(const BuffOrder& order)
        : StatUntilDeathBuff(order, StatUnit::Percent) {}

private:
    // Caster and target only decide when the buff ends. The stat that changes is still that of
    // Character(), as in the shared InstanceBuff.
    void InitBuff(ParamReader& in) override {
        in.May("modifyparticle", mGlow)
            .Need("Caster", mGiver)
            .Need("Target", mReceiver)
            .Need("bufftime", mBuffTime)
            .Need("modifypercent", mAmount)
            .Need<int>("datafield", mDataField);
    }
};

}  // namespace

void AddDeathStatBuffs(BuffTable& table) {
    using enum BuffType;
    using Growing = CBuffModifyDataStatWhenSomebodyDies;
    using enum Growing::Heirs;
    table.Add<Growing>(ModifyDataStatWhenAllianceDie, EScanMode::AllAlliance, Carrier);
    table.Add<Growing>(ModifyDataStatWhenEnemyDie, EScanMode::AllEnemy, Carrier);
    table.Add<Growing>(ModifyDataStatAllTeamWhenTeammateDie, EScanMode::AllAlliance, WholeSide);
    table.Add<CBuffModifyDataStatUntilAllDie>(ModifyDataStatUntilAllDie);
    table.Add<CBuffModifyDataStatPercentUntilAllDie>(ModifyDataStatPercentUntilAllDie);
}
