/*
 * Two buffs that help their carrier to survive: one holds a status on it, the other changes its
 * health or one of its shields. Both act in InstanceBuff and register the way back with mEffects,
 * so the end of the buff takes the change back. A property set for good registers no way back and
 * stops the buff at once.
 */
#include "battle/buffs/BuffTable.h"
#include "battle/buffs/CBuffEffect_Base.h"
#include "battle/entities/character/CCharacter.h"
#include "engine/Numbers.h"

using VORN::EElemental;
using VORN::EEntityDataFields;
using VORN::EStatus;

namespace {

// Makes its carrier immortal, or overlooked by its enemies. It ends early when somebody clears that status.
class CBuff_SurvivalStatus final : public CBuffEffect_Base {
public:
    // The status comes from the table entry, so one class serves both buff types.
    CBuff_SurvivalStatus(const BuffOrder& order, EStatus status) : CBuffEffect_Base(order), mStatus(status) {}

private:
    void InitBuff(ParamReader& in) override {
        CBuffEffect_Base::InitBuff(in);
        in.Need("BuffTime", mBuffTime).Need("Particles", mGlow);
    }

    void InstanceBuff() override {
        // Each step needs the one before: without the hold no status is set, and without the
        // status no particles appear.
        if (TakeHold() && mEffects.Status(Character(), mStatus)) SpawnParticle(mGlow);
    }

    void UpdateBuff(float deltaTime) override {
        // Asks whether the carrier has the status, not who set it.
        if (CountDown(deltaTime) || !Character().HasStatus(mStatus)) Stop();
    }

    const EStatus mStatus;
    ParticleList mGlow;
};

// None for any other stat.
std::optional<EElemental> ElementOfShield(EEntityDataFields stat) {
    using enum EEntityDataFields;
    // The order must match VORN::Elements, because the position is the only link between the two:
    // Shield_Ice at index 2 gives VORN::Elements[2].
    constexpr std::array Shields{Shield_Physical, Shield_Fire,     Shield_Ice,    Shield_Lightning,
                                 Shield_Poison,   Shield_Darkness, Shield_Arcane, Shield_Light};
    const auto found = std::ranges::find(Shields, stat);
    if (found == Shields.end()) return std::nullopt;
    return VORN::Elements[static_cast<size_t>(found - Shields.begin())];
}

// Lends its carrier health, or sets one of its shields: for a time, or with "apply" 1 for good. A shield that
// is used up ends the buff.
class CBuffSetProperty final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InitBuff(ParamReader& in) override {
        in.May("propertyparticle", mGlow)
            .Need<int>("datafield", mDataField)
            .Need("propertyvalue", mValue)
            .Need<uint16_t>("apply", mIsForGood)
            .Need("bufftime", mBuffTime);
    }

    void InstanceBuff() override {
        mEffects.Particles(Character(), mGlow);
        Last(mBuffTime);
        if (mDataField == EEntityDataFields::HP) {
            ChangeHealth();
        } else if (const std::optional<EElemental> element = ElementOfShield(mDataField)) {
            SetShield(*element);
        } else {
            // Any other stat changes nothing, and the buff runs its time with its particles alone.
            return;
        }
        if (mIsForGood) Stop();
    }

    // Lending 300 to a carrier with 500 gives 800. If 600 are left at the end, it keeps 300; if
    // 200 are left, the sum of -100 is raised to 1.
    void ChangeHealth() {
        Character().SetHealth(HealthPlus(mValue));
        if (mIsForGood) return;
        // Taking it back neither kills nor wakes the dead.
        mEffects.AtEnd([this] {
            if (!Character().IsDead()) Character().SetHealth(std::max(HealthPlus(-mValue), 1.0f));
        });
    }

    // Fractions are dropped towards zero: 500 plus 12.7 gives 512.
    float HealthPlus(float points) const {
        return std::trunc(static_cast<float>(Character().GetHealth()) + points);
    }

    void SetShield(EElemental element) {
        // Brought into the range of the 16-bit shield before it is narrowed: 70000 becomes 65535,
        // and a negative value becomes 0.
        const float shield = std::clamp<float>(mValue, 0, UINT16_MAX);
        Character().SetShield(element, engine::Truncate<uint16_t>(shield));
        if (mIsForGood) return;
        // Subscribed after the shield is set, so the buff does not hear of its own change; a value
        // of 0 could otherwise stop it at once.
        mEffects.On(Character().OnShieldChange(element), &CBuffSetProperty::OnShieldChange);
        mEffects.AtEnd([this, element, shield] {
            Character().SetShield(element,
                                  engine::Truncate<uint16_t>(Character().GetShield(element) - shield));
        });
    }

    void OnShieldChange(uint16_t shield) {
        if (shield == 0) Stop();
    }

    ParticleList mGlow;
    EEntityDataFields mDataField = EEntityDataFields::None;
    float mValue = 0;
    bool mIsForGood = false;
};

}  // namespace

void AddSurvivalBuffs(BuffTable& table) {
    // The argument after the type is passed on to the constructor of the buff.
    table.Add<CBuff_SurvivalStatus>(BuffType::Buff_Immortal, EStatus::Immortal);
    table.Add<CBuff_SurvivalStatus>(BuffType::Buff_Ignore, EStatus::Ignore);
    table.Add<CBuffSetProperty>(BuffType::SetProperty);
}
