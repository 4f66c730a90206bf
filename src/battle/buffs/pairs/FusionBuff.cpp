#include "battle/buffs/BuffTable.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/controller/CSpecialCharEffectCompoment.h"
#include "battle/entities/controller/ControllerTypes.h"
#include "engine/Numbers.h"
#include "presentation/pools/CPoolerManager.h"

using engine::Vector3;

namespace {

// Where those wait who are off the field.
constexpr Vector3 CarrierParking{9999, 9999, 9999};
constexpr Vector3 FusionParking{99999, 0, 99999};

void Park(CCharacter& character, Vector3 parking) {
    character.SetPosition(parking);
    character.AddConfineCount();
}

void BringIn(CCharacter& character, Vector3 place) {
    character.SetPosition(place);
    character.SetTargetPoint(place);
    character.RemoveConfineCount(1);
}

// Takes its carrier off the field and puts a fusion in its place, until the time is up or the fusion is down
// to 1 health. Without a fusion the carrier is simply gone meanwhile.
class CBuffTransformFusion final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InitBuff(ParamReader& in) override {
        in.Need("BuffTime", mBuffTime).Need("Fusion", mFusionName);
        if (!CheckRead(in, "CBuffTransformFusion")) Stop();
        mAppearance = ParticleRef::Parse(in.Text("Particle"));
    }

    void InstanceBuff() override {
        Last(mBuffTime);
        mFusion = FindFusion();
        mCheckPoint = Character().GetPosition();
        Park(Character(), CarrierParking);
        mEffects.AtEnd([this] { TransformProtoplast(); });
        if (mFusion) TransformFusion(*mFusion);
    }

    void UpdateBuff(float deltaTime) override {
        CountDown(deltaTime);
        if (mFusion && mFusion->GetHealth() == 1) Stop();
    }

    // The last of that name in the carrier's team.
    CCharacter* FindFusion() const {
        const CEntityManager& entities = *CEntityManager::Instance();
        CCharacter* found = nullptr;
        for (const auto* fusions : {&entities.OwnerFusions, &entities.EnemyFusions}) {
            for (CCharacter* fusion : *fusions) {
                if (fusion->GetTeam() == Character().GetTeam() && fusion->Name() == mFusionName)
                    found = fusion;
            }
        }
        return found;
    }

    void TransformFusion(CCharacter& fusion) const {
        BringIn(fusion, mCheckPoint);
        fusion.AddImmortal();  // for good, so that it is there for the next time
        fusion.ApplyHeal(&fusion, engine::Truncate(fusion.GetCharacterData()->GetHP()), true);
        fusion.ActiveSkillIndex(VORN::CombinationSlot);

        if (mAppearance)
            CPoolerManager::Instance()->UseParticle(mCheckPoint, mAppearance->id, mAppearance->profile,
                                                    Caster());
        if (auto* cinematic = CSpecialCharEffectCompoment::Of(fusion)) cinematic->SetupScene(&fusion);
    }

    // The carrier returns to where it left, wherever the fusion has got to.
    void TransformProtoplast() const {
        BringIn(Character(), mCheckPoint);
        if (mFusion) Park(*mFusion, FusionParking);
    }

    std::string mFusionName;
    std::optional<ParticleRef> mAppearance;

    engine::Ref<CCharacter> mFusion;
    Vector3 mCheckPoint;
};

}  // namespace

void AddFusionBuff(BuffTable& table) { table.Add<CBuffTransformFusion>(BuffType::TransformFusion); }
