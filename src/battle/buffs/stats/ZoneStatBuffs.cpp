/*
 * Gives stat changes by distance from a fixed point that is stored when the buff begins. One buff
 * follows its carrier around the former place of an entity and leaves the switching to
 * ConditionalStatBuff. The other gathers characters around its carrier at the start, gives each a
 * modifier of 0, and at every check sets that to the percentage or back to 0 according to where
 * the character stands.
 */
#include "battle/buffs/BuffArea.h"
#include "battle/buffs/BuffRules.h"
#include "battle/buffs/BuffTable.h"
#include "battle/buffs/stats/ConditionalStatBuff.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/rules/CGameUtility.Effects.h"
#include "core/ZMathHelper.h"

using VORN::EEntityDataFields;

namespace {

// Changes any stat but the full health whenever its carrier stands in a circle around the place where an
// entity was when the buff began.
class CBuffModifyDataStatTriggerStaticZone final : public ConditionalStatBuff {
public:
    // A crossing is noticed only at the next check, so a visit shorter than half a second can pass
    // without effect. Because comesBack is set, the carrier can leave and enter any number of
    // times.
    CBuffModifyDataStatTriggerStaticZone(const BuffOrder& order, StatUnit unit)
        : ConditionalStatBuff(
              order, {.unit = unit, .checkSeconds = 0.5f, .comesBack = true, .glowsThroughout = true}) {}

private:
    void InitBuff(ParamReader& in) override {
        in.May("ModifyParticle", mGlow).Need("ZoneUDID", mZoneUDID).Need("ZoneRange", mZoneRange);
        ReadChange(in);
    }

    void InstanceBuff() override {
        const CEntity* zone = CEntityManager::Instance()->FindEntityByUDID(mZoneUDID);
        if (!zone) return Stop();
        // The position is copied, so the circle stays put if the entity moves or disappears.
        // Without the entity the buff stops before the base class has set up anything.
        mZonePosition = zone->GetPosition();
        ConditionalStatBuff::InstanceBuff();
    }

    bool ConditionHolds() const override {
        // With full health as the field the condition never holds: glow and time run on, but the
        // modifier stays at 0.
        if (mDataField == EEntityDataFields::HP) return false;
        // Whoever stands on the edge neither comes nor goes.
        const float distance = ZCore::ZMathHelper::Distance(Character().GetPosition(), mZonePosition);
        return IsOn() ? distance <= mZoneRange : distance < mZoneRange;
    }

    uint16_t mZoneUDID = 0;
    uint16_t mZoneRange = 0;
    engine::Vector3 mZonePosition;
};

// Marks a circle where its carrier stands. Those who were around then gain a percentage of a stat whenever
// they are inside.
class CBuffModifyDataStatPercentRangeAOE final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    // This is the reach for choosing members, not the circle itself. Characters well outside the
    // circle are included because they may walk in later.
    static constexpr uint16_t GatheringRange = 1000;
    static constexpr float CheckSeconds = 0.1f;

    struct Member {
        engine::Ref<CCharacter> character;
        std::shared_ptr<StatModifier> modifier;
    };

    void InitBuff(ParamReader& in) override {
        NeedCaster(in)
            .Need("BuffTime", mBuffTime)
            .Need<uint16_t>("DataField", mDataField)
            .Need("ModifyPercent", mModifyPercent);
        mCircle.Read(in).May("SoundStart", mSoundStart).May("ParticleAOE", mParticleAOE);
    }

    void InstanceBuff() override {
        StopOnDeath();
        Last(mBuffTime);
        mCentre = Character().GetPosition();
        // Membership is settled here once, and each member keeps its modifier inside or outside
        // the circle. Someone who arrives later gains nothing even when standing in the middle.
        for (CCharacter* character : ScanAround(Character(), mCircle.scanMode, GatheringRange))
            mMembers.push_back({character, mEffects.Modify(*character, mDataField, StatUnit::Percent, 0)});
        if (Caster()) PlayStartSound(*Caster());
        // The particle is bound to the stored centre rather than to the carrier, so it marks the
        // circle that the checks measure from even after the carrier walks off.
        mEffects.Particles(mCentre, mParticleAOE);
    }

    // One that was not heard is asked for once more.
    void PlayStartSound(const CCharacter& caster) {
        engine::AudioSource* sound = CGameUtility::PlaySoundOn(caster, mSoundStart);
        mEffects.Sound(sound ? sound : CGameUtility::PlaySoundOn(caster, mSoundStart));
    }

    void UpdateBuff(float deltaTime) override {
        if (CountDown(deltaTime) || !mChecks.Ticks(deltaTime)) return;
        for (const auto& [character, modifier] : mMembers) {
            // The edge counts as inside: with a range of 300, a member at exactly 300 gains and
            // one at 301 does not. A member whose reference has become empty counts as outside,
            // which also keeps its position from being read.
            const bool isInside = character && Distance(mCentre, character->GetPosition()) <= mCircle.range;
            modifier->Set(isInside ? mModifyPercent : 0);
        }
    }

    EEntityDataFields mDataField = EEntityDataFields::None;
    float mModifyPercent = 0;
    Reach mCircle;
    std::string mSoundStart;
    ParticleList mParticleAOE;
    engine::Vector3 mCentre;
    std::vector<Member> mMembers;
    Interval mChecks{CheckSeconds};
};

}  // namespace

void AddZoneStatBuffs(BuffTable& table) {
    using enum BuffType;
    table.Add<CBuffModifyDataStatTriggerStaticZone>(TriggerStaticZoneToModifyDataStat, StatUnit::Points);
    table.Add<CBuffModifyDataStatTriggerStaticZone>(TriggerStaticZoneToModifyDataStatPercent,
                                                    StatUnit::Percent);
    table.Add<CBuffModifyDataStatPercentRangeAOE>(ModifyDataStatPercentTriggerAOE);
}
