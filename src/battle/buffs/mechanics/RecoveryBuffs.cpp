/*
 * Three buffs that heal their carrier: two when a watched target is attacked, one when a character
 * of another team is killed. InitBuff reads the parameters, InstanceBuff starts the time and
 * subscribes to the events through mEffects, and UpdateBuff decides when the buff ends. The
 * healing is done in the event handlers, which go through HealSelf. Handlers and updates meet in
 * plain members such as the state or the count of heals left, so a change to one side has to fit
 * the other.
 */
#include "battle/buffs/BuffTable.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/rules/CGameUtility.Effects.h"
#include "engine/Numbers.h"

using engine::Ref;
using VORN::EElemental;

namespace {

void HealSelf(CCharacter& character, int health) { character.ApplyHeal(&character, health, true); }

// The Ref is tested first, so an empty one counts as not alive and is not dereferenced.
bool Lives(const Ref<CCharacter>& character) { return character && character->IsAlive(); }

// Each hit on the target heals the carrier by a multiple of its damage in the chosen elements.
class CBuffHealHPEachTimeBeBeatenByPercentDamage final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    // The keys are looked up exactly as spelled here, so correcting the spelling of one would
    // break the match with the data.
    static constexpr std::pair<EElemental, const char*> ElementKeys[] = {
        {EElemental::Arcane, "IsTriggerDamageAracene"},  {EElemental::Darkness, "IsTriggerDamageDarkness"},
        {EElemental::Fire, "IsTriggerDamageFire"},       {EElemental::Ice, "IsTriggerDamageIce"},
        {EElemental::Light, "IsTriggerDamageLight"},     {EElemental::Lightning, "IsTriggerDamageLightning"},
        {EElemental::Physical, "IsTriggerDamagePhysic"}, {EElemental::Poison, "IsTriggerDamagePoison"},
    };

    void InitBuff(ParamReader& in) override {
        in.Need("BuffTime", mBuffTime).Need("HealPercent", mMultiple);
        // Each flag arrives as a 16-bit number and is kept as a bool, so the map has an entry for
        // every element in the list.
        for (const auto& [element, key] : ElementKeys) in.Need<uint16_t>(key, mHeals[element]);
        in.Skip<uint16_t>("Caster").Need("Target", mWatched);
    }

    void InstanceBuff() override {
        Last(mBuffTime);
        // Without a target nothing is subscribed, and the first update ends the buff.
        if (mWatched)
            mEffects.On(mWatched->OnAttacked, &CBuffHealHPEachTimeBeBeatenByPercentDamage::OnNormalAttacked);
    }

    void UpdateBuff(float deltaTime) override {
        if (CountDown(deltaTime) || !Lives(mWatched)) Stop();
    }

    // Each chosen element in a hit gives a heal of its own, rounded by itself. With fire and ice
    // chosen and a multiple of 2, a hit of 30 fire, 10 ice and 50 poison heals 60 and then 20.
    void OnNormalAttacked(CCharacter& /*attacker*/, VORN::EHitType, const VORN::DamageByElement& hit) {
        for (const auto& [element, damage] : hit) {
            if (mHeals[element]) HealSelf(Character(), engine::Round(static_cast<float>(damage) * mMultiple));
        }
    }

    Ref<CCharacter> mWatched;
    uint16_t mMultiple = 0;  // 1 gives all the damage back
    std::map<EElemental, bool> mHeals;
};

// Once the target's health is under a threshold, each hit on it heals the carrier for a while. Then the buff
// rests before it looks again.
class CBuffHealHPEachTimeBeBeatenWithHPTrigger final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    // The states go round in this order until the buff ends. The enumerator CountDown is scoped
    // and does not clash with the method of that name.
    enum class EState : uint8_t { Ready, Active, CountDown };

    void InitBuff(ParamReader& in) override {
        in.Need("BuffTime", mBuffTime)
            .Need("CountDown", mRestSeconds)
            .Need("Duration", mActiveSeconds)
            .Need("Health", mHealthPerHit)
            .Need("HPThreshHold", mThreshold)
            .Skip<uint16_t>("Caster")
            .Need("Target", mWatched);
        CheckRead(in, "CBuffHealHPEachTimeBeBeatenWithHPTrigger");
    }

    void InstanceBuff() override {
        Last(mBuffTime);
        if (mWatched)
            mEffects.On(mWatched->OnAttacked, &CBuffHealHPEachTimeBeBeatenWithHPTrigger::OnNormalAttacked);
    }

    void UpdateBuff(float deltaTime) override {
        // Ends the buff when the target is missing, so the states below can use mWatched without a
        // test.
        if (CountDown(deltaTime) || !Lives(mWatched)) return Stop();
        switch (mState) {
            case EState::Ready:
                // Strictly below: with a threshold of 500, a health of 499 starts the healing and
                // 500 does not. Health is not looked at again while Active, so a target that
                // recovers does not cut that phase short.
                if (mWatched->GetHealth() < mThreshold) Enter(EState::Active, mActiveSeconds);
                break;
            case EState::Active:
                if (RunsOut(mWait, deltaTime, MinusOne::Over)) Enter(EState::CountDown, mRestSeconds);
                break;
            case EState::CountDown:
                if (RunsOut(mWait, deltaTime, MinusOne::Over)) mState = EState::Ready;
                break;
        }
    }

    // One timer serves both timed states, so state and time have to be set together. Ready waits
    // for no time and is set directly.
    void Enter(EState state, float seconds) {
        mState = state;
        mWait.SetCountDown(seconds);
    }

    void OnNormalAttacked() {
        // The subscription lasts through all states; hits outside Active are simply ignored.
        if (mState == EState::Active) HealSelf(Character(), mHealthPerHit);
    }

    Ref<CCharacter> mWatched;
    float mRestSeconds = 0;
    float mActiveSeconds = 0;
    uint16_t mHealthPerHit = 0;
    uint16_t mThreshold = 0;  // in points of health
    EState mState = EState::Ready;
    ZCore::ZTimer mWait;
};

// The death of an enemy heals the carrier. Those who join the battle later do not count.
class CBuffHealHPWhenEnemyDie final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InitBuff(ParamReader& in) override {
        mParticles = ParticleList(in.Text("buffparticle"));
        in.Need("heal", mHeal)
            .Need("particle", mSparkle)
            .Need("bufftime", mBuffTime)
            .May("CountTrigger", mHealsLeft);
        CheckRead(in, "CBuffHealHPWhenEnemyDie");
    }

    void InstanceBuff() override {
        PlayParticle();
        Last(mBuffTime);
        // The list is walked once, at the start, and teams are compared as they are at that
        // moment.
        for (CCharacter* other : CEntityManager::Instance()->Characters) {
            if (other->GetTeam() != Character().GetTeam())
                mEffects.On(other->OnKilled, &CBuffHealHPWhenEnemyDie::OnKilled);
        }
    }

    void UpdateBuff(float deltaTime) override {
        if (CountDown(deltaTime) || mHealsLeft < 1) Stop();
    }

    // All who die within one step heal, however few heals are left.
    void OnKilled() {
        // The test keeps the count from going below 0. With 1 heal left and three deaths before
        // the next update, the carrier is healed three times, the count stays at 0, and that
        // update ends the buff.
        if (mHealsLeft > 0) --mHealsLeft;
        CGameUtility::ShowParticlesOn(Character(), mSparkle, Caster());
        HealSelf(Character(), mHeal);
    }

    int mHeal = 0;
    int mHealsLeft = 999;
    ParticleList mSparkle;
};

}  // namespace

void AddRecoveryBuffs(BuffTable& table) {
    table.Add<CBuffHealHPEachTimeBeBeatenByPercentDamage>(BuffType::HealHPEachTimeBeBeatenByPercentDamage);
    table.Add<CBuffHealHPEachTimeBeBeatenWithHPTrigger>(BuffType::HealHPEachTimeBeBeatenWithHPTrigger);
    table.Add<CBuffHealHPWhenEnemyDie>(BuffType::HealHPWhenEnemyDie);
}
