/*
 * Runs channels during which, or at whose end, sub-skills are cast. InitBuff reads the parameters,
 * InstanceBuff starts the clock and fixes what must not change later, and UpdateBuff counts the
 * time down and casts. The first three classes cast on the ticks of an Interval; the last one
 * gathers damage while it runs and casts once, when its time is up. The carrier does the casting,
 * except in the class that goes round a list of victims, where the caster does.
 */
#include "battle/buffs/BuffArea.h"
#include "battle/buffs/BuffRules.h"
#include "battle/buffs/BuffTable.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/rules/CGameUtility.Damage.h"
#include "battle/skills/SubSkills.h"

using engine::Ref;

namespace {

// The more fury the carrier has as the channel begins, the more often it casts a sub-skill during it.
class CBuffChannelingActiveSkillByFuryPercent final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    // "40|4": above 40% of fury, four casts. What is no number stays 0, and so does all behind it.
    struct Condition {
        static std::optional<Condition> Parse(std::string_view text) {
            const std::vector<std::string_view> parts = engine::Split(text, '|');
            const std::optional<uint16_t> percent = engine::ParseNumber<uint16_t>(parts.front());
            const bool hasCount = percent && parts.size() > 1;
            const std::optional<uint16_t> count = engine::ParseNumber<uint16_t>(hasCount ? parts[1] : "");
            return Condition{.isGiven = true, .Percent = percent.value_or(0), .Count = count.value_or(0)};
        }

        bool isGiven = false;
        uint16_t Percent = 0;
        uint16_t Count = 0;
    };

    void InitBuff(ParamReader& in) override {
        in.Need("BuffTime", mBuffTime)
            .Need("SubSkill", mSubSkill)
            .May("Low", mLow)
            .May("Mid", mMid)
            .May("High", mHigh);
    }

    void InstanceBuff() override {
        StopOnDeath();
        Last(mBuffTime);
        // The fury is read once, here, so what is gained or spent later changes nothing. A channel
        // of 8 seconds with 4 casts gets an interval of 2 seconds. A count of 0 leaves mInterval
        // empty and is never divided by.
        if (const uint16_t casts = CastsForFury()) mInterval.emplace(mBuffTime / casts);
    }

    void UpdateBuff(float deltaTime) override {
        if (CountDown(deltaTime)) return;
        if (mInterval && mInterval->Ticks(deltaTime)) mSubSkill.Cast(Character(), nullptr);
    }

    void StopBuff() override { StopParticle(); }

    uint16_t CastsForFury() const {
        const float share = Character().GetFuryPercentage();
        // The highest band comes first because the first match wins. With bands 30|2, 60|4 and
        // 90|6, a share of 0.7 fails 0.9, passes 0.6 and returns 4; from the low end it would stop
        // at 2. A share of exactly 0.6 is not above 60%.
        for (const Condition& band : {mHigh, mMid, mLow}) {
            if (band.isGiven && share > static_cast<float>(band.Percent) / 100) return band.Count;
        }
        return 0;
    }

    OneSubSkill<'|'> mSubSkill;
    Condition mLow, mMid, mHigh;
    std::optional<Interval> mInterval;  // none when the fury is not enough for any cast
};

// The carrier casts sub-skills, each time at a drawn character near it, until it becomes helpless or the
// caster dies or walks.
class CBuffChannelingActiveSkillRandom final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InitBuff(ParamReader& in) override {
        in.Need("Caster", mChanneller)
            .Need("Target", mTarget)
            .Need("IntervalTime", mInterval.seconds)
            .Need("BuffTime", mBuffTime);
        mReach.Read(in)
            .Need("SubSkill", mSubSkills)
            .May("ParticleDynamic", mGlowOnCarrier)
            .May("ParticleStatic", mGlowOnGround)
            .May("SoundChanneling", mSound);
    }

    void InstanceBuff() override {
        // IsBroken follows mChanneller unchecked, so a buff without a caster has to end here. The
        // target only carries the sound and may be missing.
        if (!mChanneller) return Stop();
        Last(mBuffTime);
        if (mTarget) mEffects.LoopSound(*mTarget, mSound);
        mEffects.Wear(Character(), mGlowOnCarrier);
        mEffects.Particles(Character().GetPosition(), mGlowOnGround);
    }

    void UpdateBuff(float deltaTime) override {
        // Time and breaks are looked at before the interval, so the update that ends the channel
        // casts nothing.
        if (CountDown(deltaTime) || IsBroken()) return Stop();
        if (mInterval.Ticks(deltaTime)) ActiveSkill();
    }

    void StopBuff() override { StopParticle(); }

    bool IsBroken() const {
        return !mChanneller->IsAlive() || IsWalking(*mChanneller) || IsHelpless(Character());
    }

    void ActiveSkill() {
        // The search starts from where the carrier stands now, so it moves along with it. With
        // nobody in reach this tick passes without a cast, and the channel goes on.
        if (const CCharacter* victim = mReach.PickOne(Character(), Character().GetPosition()))
            mSubSkills.Cast(Character(), victim);
    }

    Ref<CCharacter> mChanneller;
    Ref<CCharacter> mTarget;
    Interval mInterval;
    Reach mReach;
    SubSkills mSubSkills;
    ParticleList mGlowOnCarrier;
    ParticleList mGlowOnGround;
    std::string mSound;
};

// The caster casts a sub-skill at those who stood around the target as it began: in turn, in a drawn order,
// and whether they still live or not.
class CBuffChannelingActiveSkillRandomWithNTarget final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InitBuff(ParamReader& in) override {
        in.Need("Caster", mChanneller)
            .Need("Target", mTarget)
            .Need("IntervalTime", mInterval.seconds)
            .Need("BuffTime", mBuffTime);
        mReach.Read(in).Need("SubSkill", mSubSkill).May("NTarget", mCastsLeft).May("SoundStart", mSound);
        CheckRead(in, "CBuffChannelingActiveSkillRandomWithNTarget");
    }

    void InstanceBuff() override {
        if (!mChanneller || !mTarget) return Stop();
        Last(mBuffTime);
        StopOnDeath();
        // The list is drawn up once, around the place where the target stands now. Whoever comes
        // near later is not added, and whoever walks away stays on it.
        mVictims = mReach.Shuffled(*mChanneller, mTarget->GetPosition());
        mEffects.LoopSound(*mTarget, mSound);
    }

    void UpdateBuff(float deltaTime) override {
        if (!CountDown(deltaTime) && mInterval.Ticks(deltaTime)) ActionActiveSkill();
    }

    void StopBuff() override { StopParticle(); }

    void ActionActiveSkill() {
        if (mCastsLeft < 1 || mVictims.empty()) return;
        --mCastsLeft;
        // The turn moves on before the cast, so three victims are taken as 1, 2, 0, 1. The list is
        // shuffled, so it does not matter who opens the round. The check for an empty list above
        // keeps this from dividing by zero.
        mTurn = (mTurn + 1) % mVictims.size();
        mSubSkill.Cast(*mChanneller, mVictims[mTurn]);
    }

    Ref<CCharacter> mChanneller;
    Ref<CCharacter> mTarget;
    Interval mInterval;
    Reach mReach;
    OneSubSkill<'|'> mSubSkill;
    // Read from NTarget, it limits the casts and not the victims: 5 casts at three victims strike
    // two of them twice. Left out, it stays 0 and nothing is cast.
    int mCastsLeft = 0;
    std::string mSound;
    CGameUtility::Targets mVictims;
    size_t mTurn = 0;
};

// The carrier stores a fixed damage for each wound that it takes. If it lives to the end, it casts sub-skills
// and hands them what it has stored.
class CBuffChannelingStackDamageByReceiveDamage final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InitBuff(ParamReader& in) override {
        in.Need("BuffTime", mBuffTime).Need("SubSkill", mSubSkills).Need("KeyOfStackDamage", mKey);
        CGameUtility::CalculateBonusDamage(Values(), mPerWound);
    }

    void InstanceBuff() override {
        Last(mBuffTime, MinusOne::Over);
        StopOnDeath();
        mEffects.On(Character().OnReceiveDamage, &CBuffChannelingStackDamageByReceiveDamage::OnReceiveDamage);
    }

    void UpdateBuff(float deltaTime) override {
        // Reached with a cast only when the time has run out, so a carrier that dies earlier loses
        // what it has stored. Without a key there is no name to hand the damage over by, and
        // nothing is cast.
        if (CountDown(deltaTime) && !mKey.empty()) ActiveSkill();
    }

    void OnReceiveDamage() { AddDamage(mStored, mPerWound); }

    void ActiveSkill() {
        // Every element gets an entry, even one with nothing stored. The map is shared, so a cast
        // that holds on to it can outlast this method.
        const auto figures = std::make_shared<std::map<std::string, Value>>();
        for (const VORN::EElemental element : VORN::Elements)
            figures->emplace(mKey + engine::EnumName(element), mStored[element]);
        mSubSkills.Cast(Character(), nullptr, figures);
    }

    SubSkills mSubSkills;
    std::string mKey;  // "Stored" hands over "StoredFire", and so on
    VORN::ElementDamages mPerWound;
    VORN::ElementDamages mStored;
};

}  // namespace

void AddChannelledCastBuffs(BuffTable& table) {
    table.Add<CBuffChannelingActiveSkillByFuryPercent>(BuffType::ChannelingActiveSkillByFuryPercent);
    table.Add<CBuffChannelingActiveSkillRandom>(BuffType::ChannelingActiveSkillRandom);
    table.Add<CBuffChannelingActiveSkillRandomWithNTarget>(BuffType::ChannelingActiveSkillRandomWithNTarget);
    table.Add<CBuffChannelingStackDamageByReceiveDamage>(
        BuffType::ChannelingStackDamageByReceiveDamageAndActiveSkill);
}
