/*
 * Buffs that keep damage off a character, either by element or by attacker. Ward turns the flags
 * in the parameters into statuses and raises them in the set of effects it is handed, and that set
 * decides how long they last: mEffects for the whole buff, mWhileActive for one phase of low
 * health, mAgainstOpponent for one opponent. The glow is worn through the same set, so it goes
 * when the protection goes. The two comparing buffs leave the choice of moment to their base and
 * only fill in Grant.
 */
#include "battle/buffs/BuffTable.h"
#include "battle/buffs/StatComparisonBuff.h"
#include "battle/entities/character/CCharacter.h"

using VORN::EStatus;

namespace {

// The elements whose damage a buff keeps off.
class Ward {
public:
    // Optional passes over a key that is absent and leaves that element unprotected; Required asks
    // for every key.
    enum class Keys { Optional, Required };

    // Any number but 0 wards the element off.
    ParamReader& Read(ParamReader& in, Keys keys = Keys::Optional) {
        // The flag starts at 0 for each element, so an absent key adds nothing. With fire 1 and
        // ice 0, only IgnoreDamageFire is added.
        for (const auto& [key, status] : Elements) {
            uint8_t flag = 0;
            if (keys == Keys::Required || in.Has(key)) in.Need(key, flag);
            if (flag != 0) mStatuses.push_back(status);
        }
        // Handed back so that callers can go on reading in the same chain.
        return in;
    }

    // The ward does not remember whom it protects; lifting the statuses is left to the effects.
    void Raise(CCharacter& character, BuffEffects& effects) const {
        for (const EStatus status : mStatuses) effects.Status(character, status);
    }

private:
    static constexpr std::pair<const char*, EStatus> Elements[] = {
        {"isIgnoreDmgPhysic", EStatus::IgnoreDamagePhysic},
        {"isIgnoreDmgFire", EStatus::IgnoreDamageFire},
        {"isIgnoreDmgIce", EStatus::IgnoreDamageIce},
        {"isIgnoreDmgLightning", EStatus::IgnoreDamageLightning},
        {"isIgnoreDmgPoison", EStatus::IgnoreDamagePoison},
        {"isIgnoreDmgDarkness", EStatus::IgnoreDamageDarkness},
        {"isIgnoreDmgArcane", EStatus::IgnoreDamageArcane},
        {"isIgnoreDmgLight", EStatus::IgnoreDamageLight},
    };

    std::vector<EStatus> mStatuses;
};

// Its carrier takes no damage of some elements.
class CBuffIgnoreDamageElement final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InitBuff(ParamReader& in) override {
        in.Need("BuffTime", mBuffTime);
        mWard.Read(in).May("Particle", mGlow);
    }

    void InstanceBuff() override {
        Last(mBuffTime);
        mEffects.Wear(Character(), mGlow);
        StopOnDeath();
        mWard.Raise(Character(), mEffects);
    }

    Ward mWard;
    ParticleList mGlow;
};

// Whenever the target's health is below so many points, its carrier takes no damage of some elements for a
// while. Then the buff rests.
class CBuffIgnoreDamageElementWithHPTrigger final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    // Ready waits for low health, Active protects, CountDown rests, and then it is Ready again.
    enum class EState { Ready, Active, CountDown };

    void InitBuff(ParamReader& in) override {
        in.Need("BuffTime", mBuffTime)
            .Need("CountDown", mCountDown)
            .Need("Duration", mDuration)
            .Need("HPThreshHold", mHPThreshHold);
        NeedCaster(in).Need("Target", mTarget);
        mWard.Read(in).May("Particle", mGlow);
    }

    void InstanceBuff() override { Last(mBuffTime, MinusOne::Over); }

    void UpdateBuff(float deltaTime) override {
        // Past this line the target exists and is alive, so the cases can use it without a test.
        if (CountDown(deltaTime) || !mTarget || !mTarget->IsAlive()) return Stop();
        // The timer runs before the state is looked at, so a time set further down starts to count
        // with the next update. In Ready the result is not used.
        const bool isStateOver = RunsOut(mStateTimer, deltaTime, MinusOne::Over);
        switch (mState) {
            case EState::Ready:
                // With a threshold of 200, a Duration of 4 and a CountDown of 6, a health of 199
                // brings 4 seconds of protection, even if the target recovers, and then 6 seconds
                // without. A health of 200 does not start it.
                if (mTarget->GetHealth() < mHPThreshHold) ActiveIgnoreDamage();
                break;
            case EState::Active:
                if (isStateOver) RemoveIgnoreDamage();
                break;
            case EState::CountDown:
                if (isStateOver) mState = EState::Ready;
                break;
        }
    }

    void ActiveIgnoreDamage() {
        // Statuses and glow go to the target named in the parameters, not to Character().
        mWard.Raise(*mTarget, mWhileActive);
        mWhileActive.Wear(*mTarget, mGlow);
        mState = EState::Active;
        mStateTimer.SetCountDown(mDuration);
    }

    void RemoveIgnoreDamage() {
        // Takes off statuses and glow together, since both were put on through this set.
        mWhileActive.Undo();
        mState = EState::CountDown;
        mStateTimer.SetCountDown(mCountDown);
    }

    float mCountDown = 0;
    float mDuration = 0;
    uint16_t mHPThreshHold = 0;
    engine::Ref<CCharacter> mTarget;
    Ward mWard;
    ParticleList mGlow;
    EState mState = EState::Ready;
    ZCore::ZTimer mStateTimer;
    // Kept apart from mEffects so that it can be undone and filled again while the buff goes on.
    BuffEffects mWhileActive{*this};
};

// Protects the target while it fights an opponent with whom the comparison holds.
class ComparingWardBuff : public StatComparisonBuff {
public:
    using StatComparisonBuff::StatComparisonBuff;

protected:
    // Reads what both comparing buffs need. A class that overrides this must call it, or subject,
    // time and comparison stay unread.
    void InitBuff(ParamReader& in) override {
        NeedCaster(in).Need("Target", mSubject).Need("Bufftime", mBuffTime).Need("Particle", mGlow);
        ReadComparison(in);
    }

    ParticleList mGlow;
};

// Protects from the damage of some elements, whoever strikes.
class CBuffIgnoreDamageElementWithStatCompare final : public ComparingWardBuff {
public:
    using ComparingWardBuff::ComparingWardBuff;

private:
    void InitBuff(ParamReader& in) override {
        ComparingWardBuff::InitBuff(in);
        // Unlike in the other two buffs with a ward, the flags are not optional here.
        mWard.Read(in, Ward::Keys::Required);
    }

    void Grant(CCharacter& subject, CCharacter& /*opponent*/) override {
        // Raised in mAgainstOpponent and not in mEffects, so the protection can end before the
        // buff does.
        mWard.Raise(subject, mAgainstOpponent);
        mAgainstOpponent.Wear(subject, mGlow);
    }

    Ward mWard;
};

// Protects from everybody but the opponent with whom it is compared.
class CBuffIgnoreDamageEnemyWithStatCompare final : public ComparingWardBuff {
public:
    using ComparingWardBuff::ComparingWardBuff;

private:
    void Grant(CCharacter& subject, CCharacter& opponent) override {
        subject.AddSpecialAttacker(opponent.UDID());
        // The id is copied, so the removal does not need the opponent any more. The subject is
        // held by reference and must still exist when this runs.
        mAgainstOpponent.AtEnd([&subject, udid = opponent.UDID()] { subject.RemoveSpecialAttacker(udid); });
        mAgainstOpponent.Wear(subject, mGlow);
    }
};

}  // namespace

void AddIgnoreDamageBuffs(BuffTable& table) {
    using enum BuffType;
    table.Add<CBuffIgnoreDamageElement>(EffectIgnoreDamage);
    table.Add<CBuffIgnoreDamageElementWithHPTrigger>(IgnoreDamageElementWithHPTrigger);
    table.Add<CBuffIgnoreDamageElementWithStatCompare>(IgnoreDamageElementWithStatCompare);
    table.Add<CBuffIgnoreDamageEnemyWithStatCompare>(IgnoreDamageEnemyWithStatCompare);
}
