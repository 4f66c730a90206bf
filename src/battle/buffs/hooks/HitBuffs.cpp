#include "battle/buffs/BuffTable.h"
#include "battle/buffs/CBuffEffect_Base.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/rules/CGameUtility.Damage.h"
#include "battle/rules/CGameUtility.Effects.h"
#include "core/CGameUtility.Battle.h"
#include "core/CGameUtility.Random.h"

using VORN::DamageByElement;
using VORN::EHitType;
using VORN::ElementDamages;

namespace {

// The target hits back at whoever lands a normal attack of one kind on it: from close by, by a shot or by a
// beam.
class CBuff_ReflectDamage final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InitBuff(ParamReader& in) override {
        mParticles = ParticleList(in.Text("buffparticle"));
        int damage = 0;
        in.Need("bufftime", mBuffTime).Need<uint16_t>("AttackerType", mAttackerType);
        NeedCaster(in).Need("Target", mTarget).Need("Damage", damage);
        in.May("ParticleHit", mHit.particle).May("SoundHit", mHit.sound);
        CGameUtility::ReadHitFlags(in, mHit.flags);
        mHit.damage = ElementDamages::InAll(damage);
    }

    void InstanceBuff() override {
        if (!mTarget) return Stop();
        Last(mBuffTime);
        mEffects.On(mTarget->OnAttacked, &CBuff_ReflectDamage::ReflectDamage);
    }

    void ReflectDamage(CCharacter& attacker, EHitType hitType, const DamageByElement& /*damage*/) {
        if (hitType == EHitType::Normal &&
            attacker.GetCharacterData()->GetCharacterAttackType() == mAttackerType)
            CGameUtility::ApplyDamage(mTarget.Get(), &attacker, mHit);
    }

    void StopBuff() override { StopParticle(); }

    VORN::ECharacterAttackType mAttackerType = VORN::ECharacterAttackType::Melee;
    engine::Ref<CCharacter> mTarget;
    VORN::Hit mHit{.type = EHitType::None};  // no normal attack, so it is never reflected in turn
};

// Heals whoever lands a hit on its carrier.
class CBuffHealForAttacker final : public CBuffEffect_Base {
public:
    using CBuffEffect_Base::CBuffEffect_Base;

private:
    void InitBuff(ParamReader& in) override {
        CBuffEffect_Base::InitBuff(in);
        in.Need("BuffTime", mBuffTime).Need("HealValue", mHealValue).Need("Particles", mFlash);
    }

    void InstanceBuff() override {
        if (TakeHold()) mEffects.On(Character().OnAttacked, &CBuffHealForAttacker::OnAttacked);
    }

    void OnAttacked(CCharacter& attacker, EHitType /*hitType*/, const DamageByElement& /*damage*/) {
        attacker.ApplyHeal(Caster(), mHealValue, true);
        CGameUtility::SpawnParticles(attacker, mFlash, Caster());
    }

    int mHealValue = 0;
    ParticleList mFlash;
};

// One hit of the caster on the carrier. From cast to cast it goes round three duds of fixed damage and the
// real blow; where the round begins is drawn.
class CBuff_Joker_01 final : public CBuffEffect_Base {
public:
    using CBuffEffect_Base::CBuffEffect_Base;

private:
    static constexpr int RoundLength = 4;

    void InitBuff(ParamReader& in) override {
        CBuffEffect_Base::InitBuff(in);
        in.Need("Key", mKey)
            .Need("Value01", mDuds[0])
            .Need("Value02", mDuds[1])
            .Need("Value03", mDuds[2])
            .May("ParticleHitTroll", mDudParticle)
            .May("SoundHitTroll", mDudSound);
        CGameUtility::CalculateDamageByCaster(Values(), mBlow, 0);
    }

    void InstanceBuff() override {
        Stop();
        if (!Caster()) return;
        const int dud = mDuds[TakeTurn()];
        CGameUtility::ApplyDamage(Caster(), &Character(), dud < 1 ? mBlow : Dud(dud));
    }

    // Each caster has a round of its own for each key, which outlives the buff.
    size_t TakeTurn() const {
        const std::string key = mKey + engine::ToText(Caster()->UDID());
        auto round = CGameUtility::GetInfoFromLibrary(key);
        if (!round) {
            round = std::make_shared<CGameUtility::InfoDictionary>();
            (*round)["Random"] = CGameUtility::LogicalRandomInRange(1, 100) % RoundLength;
            CGameUtility::SaveInfoToLibrary(round, key);
        }
        Value& next = (*round)["Random"];
        const int turn = next.To<uint16_t>().value_or(0) % RoundLength;
        next = turn + 1;
        return static_cast<size_t>(turn);
    }

    VORN::Hit Dud(int damage) const {
        VORN::Hit dud = mBlow;
        dud.damage = ElementDamages::InAll(damage);
        dud.particle = mDudParticle;
        dud.sound = mDudSound;
        return dud;
    }

    std::string mKey;
    std::array<int, RoundLength> mDuds{};  // 0 stands for the real blow
    std::string mDudParticle;
    std::string mDudSound;
    VORN::Hit mBlow{.type = EHitType::None};
};

}  // namespace

void AddHitBuffs(BuffTable& table) {
    table.Add<CBuff_ReflectDamage>(BuffType::Buff_ReflectDamage);
    table.Add<CBuffHealForAttacker>(BuffType::HealForAttacker);
    table.Add<CBuff_Joker_01>(BuffType::Joker_01);
}
