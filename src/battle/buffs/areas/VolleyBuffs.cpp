/*
 * Buffs that send shots or sub-skills at several characters. Two of them do all their work in
 * InstanceBuff and then take a duration of 0; the third draws up a chain when it begins and moves
 * along it by one leap per tick of its interval. Targets come from a scan around a character or a
 * place, and the projectiles from CPoolerProjectile, which may have no instance, in which case no
 * projectile is spawned. AddVolleyBuffs ties each class to its buff type.
 */
#include "battle/buffs/BuffArea.h"
#include "battle/buffs/BuffRules.h"
#include "battle/buffs/BuffTable.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/Characters.h"
#include "battle/rules/CGameUtility.Damage.h"
#include "battle/skills/SubSkills.h"
#include "presentation/pools/CPoolerProjectile.h"

using CGameUtility::Targets;
using engine::Ref;

namespace {

// The carrier shoots at enemies around it or before it, one shot each, and spares the one that it is
// fighting.
class CBuffApplyDamageClosetByProjectile final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    enum class EAOEType : uint8_t { Circle, Arc };

    void InitBuff(ParamReader& in) override {
        in.Need("AOEType", mShape)
            .Need("ProjectileCount", mProjectileCount)
            .Need("ProjectileID", mProjectileID);
        CGameUtility::CalculateDamageByCaster(Values(), mHit, 0);
        in.Resume().Need("Range", mRange);
        // Only an arc asks for an angle, so parameters for a circle can do without one.
        if (mShape == EAOEType::Arc) in.Need("Angle", mAngle);
        CheckRead(in, "CBuffApplyDamageClosetByProjectile");
    }

    void InstanceBuff() override {
        OnActive();
        Last(0);
    }

    // A carrier that is fighting nobody does not shoot at all. The spared one is taken out before
    // the list is cut: with a count of 3 and four enemies in reach, its target among them, three
    // shots go out, where cutting first could leave two. Those kept are the first in the order of
    // the scan; nothing here sorts them by distance.
    void OnActive() {
        const CCharacter* spared = TargetOf(Character());
        if (!spared) return;
        Targets enemies = EnemiesInReach();
        std::erase(enemies, spared);
        if (enemies.size() > mProjectileCount) enemies.resize(mProjectileCount);
        for (const CCharacter* enemy : enemies) ShootAt(*enemy);
    }

    // A shape that is neither circle nor arc gives an empty list, and so no shots.
    Targets EnemiesInReach() const {
        constexpr VORN::EScanMode Enemies = VORN::EScanMode::AllEnemyAlive;
        const CCharacter& archer = Character();
        if (mShape == EAOEType::Circle) return ScanAround(archer, Enemies, mRange);
        Targets found;
        if (mShape == EAOEType::Arc) {
            CGameUtility::FindTargetAOEWithArc(&archer, found, {}, archer.GetPosition(), Enemies, mAngle,
                                               archer.GetRotation(), mRange);
        }
        return found;
    }

    void ShootAt(const CCharacter& enemy) const {
        CPoolerProjectile* quiver = CPoolerProjectile::Instance();
        if (!quiver) return;
        // The projectile wants its damage as a list of pairs, so the figures are copied out with
        // one entry for each element in VORN::Elements.
        VORN::DamageByElement damage;
        for (const VORN::EElemental element : VORN::Elements)
            damage.emplace_back(element, mHit.damage[element]);
        quiver->SpawnProjectile(mProjectileID, Character().UDID(), enemy.UDID(), damage,
                                VORN::EHitType::Skill, EDummyType::ProjectileOutput);
    }

    EAOEType mShape = EAOEType::Circle;
    uint16_t mProjectileCount = 0;
    uint16_t mProjectileID = 0;
    uint16_t mRange = 0;
    float mAngle = 0;
    VORN::Hit mHit;  // a shot carries only its damage
};

// The caster casts a sub-skill at everybody around it, in a drawn order.
class CBuffApplyDamageAOEWithProjectile final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InitBuff(ParamReader& in) override {
        // "Target" is passed over in its place among the keys; the targets come from the scan
        // instead.
        in.Need("Caster", mAttacker).Skip<uint16_t>("Target");
        mReach.Read(in).Need("SubSkill", mSubSkill);
        CheckRead(in, "CBuffApplyDamageAOEWithProjectile");
    }

    void InstanceBuff() override {
        // Set before the caster is checked, so the buff is given its end even when there is nobody
        // to cast.
        Last(0);
        if (!mAttacker) return;
        // All casts go out within this one call; the drawn order only settles who comes first.
        for (const CCharacter* target : mReach.Shuffled(*mAttacker, mAttacker->GetPosition()))
            mSubSkill.Cast(*mAttacker, target);
    }

    void StopBuff() override { StopParticle(); }

    Ref<CCharacter> mAttacker;
    Reach mReach;
    OneSubSkill<'-'> mSubSkill;
};

// A bolt that leaps from the target to those around it, in a drawn order and round again. The caster casts a
// sub-skill wherever it lands.
class CBuffDurationActiveSkillRandomWithNTarget final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InitBuff(ParamReader& in) override {
        in.Need("Caster", mAttacker)
            .Need("Target", mTarget)
            .Need("IntervalTime", mInterval.seconds)
            .Need("BuffTime", mBuffTime);
        mReach.Read(in)
            .Need("ProjectileID", mProjectileID)
            .Need("SubSkill", mSubSkill)
            .May("NTarget", mLinksLeft)
            .May("SoundStart", mSound);
        CheckRead(in, "CBuffDurationActiveSkillRandomWithNTarget");
    }

    // Without both caster and target there is no chain, so the buff stops before the clock starts.
    // The later steps rely on this check when they use the caster.
    void InstanceBuff() override {
        if (!mAttacker || !mTarget) return Stop();
        Last(mBuffTime);
        const std::array first{mTarget->UDID()};
        mChain = mReach.Shuffled(*mAttacker, mTarget->GetPosition(), first);
        // The target's UDID goes to Shuffled and the target itself is put in front by hand. So the
        // chain has at least one member, and mPlace, which starts at 0, points at the target.
        mChain.insert(mChain.begin(), mTarget.Get());
        mEffects.LoopSound(*mTarget, mSound);
    }

    void UpdateBuff(float deltaTime) override {
        if (!CountDown(deltaTime) && mInterval.Ticks(deltaTime)) ActionActiveSkill();
    }

    void StopBuff() override { StopParticle(); }

    // One leap.
    void ActionActiveSkill() {
        // Has to be taken before NextTarget, which moves mPlace on; otherwise the bolt would start
        // where it lands.
        const CCharacter* from = mChain[mPlace];
        // With "NTarget" at 4 the bolt leaps three times, as the count falls from 4 to 1 and the
        // next tick stops the buff. At 1, or when the key is absent and the count is 0, the first
        // tick already stops it.
        const CCharacter* to = mLinksLeft > 1 ? NextTarget() : nullptr;
        if (!to) return Stop();
        --mLinksLeft;
        mSubSkill.Cast(*mAttacker, to);
        if (CPoolerProjectile* bolts = CPoolerProjectile::Instance()) {
            // The bolt is given an empty damage list; the sub-skill cast just before does the
            // work, and it is cast even when there is no pooler.
            bolts->SpawnProjectile(mProjectileID, from->UDID(), to->UDID(), {}, VORN::EHitType::Normal,
                                   EDummyType::ProjectileInput);
        }
    }

    // Moves on to the next who lives; after a full round that is where it stands. None when all are dead.
    const CCharacter* NextTarget() {
        // In a chain of three, standing at 2, it tries 0, then 1, then 2 itself. A lone living
        // target can therefore be leapt to again and again. When all are dead, mPlace ends where
        // it began.
        for (size_t tried = 0; tried < mChain.size(); ++tried) {
            mPlace = (mPlace + 1) % mChain.size();
            if (mChain[mPlace]->IsAlive()) return mChain[mPlace];
        }
        return nullptr;
    }

    Ref<CCharacter> mAttacker;
    Ref<CCharacter> mTarget;
    Interval mInterval;
    Reach mReach;
    uint16_t mProjectileID = 0;
    OneSubSkill<'-'> mSubSkill;
    int mLinksLeft = 0;  // the one where it stands included
    std::string mSound;
    Targets mChain;
    size_t mPlace = 0;
};

}  // namespace

void AddVolleyBuffs(BuffTable& table) {
    table.Add<CBuffApplyDamageClosetByProjectile>(BuffType::ApplyDamageClosetByProjectile);
    table.Add<CBuffApplyDamageAOEWithProjectile>(BuffType::ApplyDamageAOEWithProjectile);
    table.Add<CBuffDurationActiveSkillRandomWithNTarget>(BuffType::DurationActiveSkillRandomWithNTarget);
}
