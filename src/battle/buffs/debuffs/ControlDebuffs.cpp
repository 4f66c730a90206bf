#include "battle/buffs/BuffTable.h"
#include "battle/buffs/debuffs/Debuff.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CStatisticalCompoment.h"
#include "battle/entities/controller/ControllerTypes.h"
#include "battle/rules/CGameUtility.Targets.h"
#include "presentation/models/CGameUtility.Models.h"

using VORN::EDebuff;
using VORN::EStatus;
using VORN::EStunPhysical;

namespace {

// Tells the carrier's stunned state how it is thrown about.
Params StunMotion(EStunPhysical motion) { return {{"stuntype", engine::ToText(static_cast<int>(motion))}}; }

// Holds its carrier where it stands, and may hide its figure meanwhile.
class CDeBuff_Stun final : public Debuff {
public:
    using Debuff::Debuff;

private:
    void ReadOwnKeys(ParamReader& in) override {
        in.Need("Particles", mSigns).May("IsHideMeshRender", mHidesFigure);
    }

    void Begin() override {
        CGameUtility::HideSkinMeshRenderer(&Character(), mHidesFigure);
        mEffects.AtEnd([this] { CGameUtility::HideSkinMeshRenderer(&Character(), false); });
        Character().SetStunPhysicalValue(StunMotion(EStunPhysical::Stand));
    }

    bool mHidesFigure = false;
};

// A stun that throws its carrier, and lasts at least until it has landed.
class Knock : public Debuff {
public:
    using Debuff::Debuff;

private:
    static constexpr float ForceTime = 1;

    void InitBuff(ParamReader& in) final {
        Debuff::InitBuff(in);
        mBuffTime = std::max(mBuffTime, ForceTime);
    }
};

// Throws its carrier into the air.
class CDeBuff_KnockUp final : public Knock {
public:
    using Knock::Knock;

private:
    void Begin() override { Character().SetStunPhysicalValue(StunMotion(EStunPhysical::KnockUp)); }
};

// Throws its carrier away from the caster.
class CDeBuff_KnockBack final : public Knock {
public:
    using Knock::Knock;

private:
    void ReadOwnKeys(ParamReader& in) override { in.Need("Caster", mPusher).Need("Particles", mSigns); }

    void Begin() override {
        if (!mPusher) return;
        Params motion = StunMotion(EStunPhysical::Force);
        motion["Caster"] = engine::ToText(mPusher->UDID());
        Character().SetStunPhysicalValue(motion);
    }

    engine::Ref<CCharacter> mPusher;
};

// A sleeper loses count of its attacks.
class CDeBuff_Sleep final : public Debuff {
public:
    using Debuff::Debuff;

private:
    void Begin() override { Character().StatisticalComponent()->Reset(); }
};

// Turns its carrier against the nearest of its own side, and against the next when that one has fallen.
class CDeBuff_Charm final : public Debuff {
public:
    using Debuff::Debuff;

private:
    static constexpr uint16_t Range = 1000;

    void ReadOwnKeys(ParamReader& in) override { in.Need("ParticleSignal", mSigns); }

    void Act(float /*deltaTime*/) override {
        CCharacter& carrier = Character();
        if (!mTargetToAttack || !mTargetToAttack->IsAlive()) {
            mTargetToAttack = CGameUtility::FindTargetClosest(
                &carrier, carrier.GetPosition(), VORN::EScanMode::AllAllianceAliveWithOutMC, Range);
        }
        carrier.SetTargetEntity(mTargetToAttack.Get());
        // A fighter strikes only what it takes for an enemy, and forgets that with each target that falls.
        if (mTargetToAttack) carrier.SetTargetType(VORN::ETargetType::ENEMY);
    }

    // Even a charm that was shrugged off makes the carrier choose anew.
    void StopBuff() override { Character().SetTargetEntity(nullptr); }

    engine::Ref<CCharacter> mTargetToAttack;
};

}  // namespace

void AddControlDebuffs(BuffTable& table) {
    using enum EStatus;
    using Stat = VORN::EEntityDataFields;
    const std::vector helpless{LockInput, LockActiveSkill, LockPassiveSkill,
                               LockMove,  LockAttack,      LockEvation};
    std::vector entangled = helpless;
    entangled.push_back(LockHpRegen);

    const Affliction stunned{Stun, EDebuff::Stun, helpless};
    table.Add<CDeBuff_Stun>(BuffType::DeBuff_Stun, stunned);
    table.Add<CDeBuff_KnockUp>(BuffType::DeBuff_KnockUp, stunned);
    table.Add<CDeBuff_KnockBack>(BuffType::DeBuff_KnockBack, stunned);
    table.Add<CDeBuff_Stun>(BuffType::DeBuff_Entangle, Affliction{Stun, EDebuff::Entangle, entangled});
    table.Add<CDeBuff_Sleep>(BuffType::DeBuff_Sleep, Affliction{Sleep, EDebuff::Sleep, helpless});
    table.Add<Debuff>(BuffType::DeBuff_Freeze,
                      Affliction{Freeze, EDebuff::Freeze, helpless, {{Stat::ResistancePower, 30}}});
    table.Add<Debuff>(BuffType::DeBuff_Disarm,
                      Affliction{Disarm, EDebuff::Disarm, {LockActiveSkill, LockPassiveSkill, LockAttack}});
    table.Add<Debuff>(BuffType::DeBuff_Tie, Affliction{Tie, EDebuff::Tie, {LockMove}});
    table.Add<Debuff>(BuffType::DeBuff_Silent,
                      Affliction{Silent, EDebuff::Silent, {LockActiveSkill, LockPassiveSkill}});
    table.Add<Debuff>(BuffType::DeBuff_Cursed, Affliction{Cursed, EDebuff::Cursed, {LockNativeSkill}});
    table.Add<CDeBuff_Charm>(
        BuffType::DeBuff_Charm,
        Affliction{Charm, EDebuff::Charm, {LockInput, LockActiveSkill}, {{Stat::MovementSpeed, -20}}});
}
