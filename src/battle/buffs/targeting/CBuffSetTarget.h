#pragma once

#include "battle/buffs/CBuffBase.h"

// Its carrier and another character fight each other, for a time or until the other dies. It has no number in
// the catalogue, so content cannot give it.
class CBuffSetTarget final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InitBuff(ParamReader& in) override;
    void InstanceBuff() override;
    void UpdateBuff(float deltaTime) override;

    ParticleList mGlow;
    engine::Ref<CCharacter> mTarget;
};
