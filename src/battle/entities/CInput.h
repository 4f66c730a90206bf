#pragma once

#include "battle/entities/CEntity.h"

// What a team's player orders in a battle.
class CInput final : public CEntity {
public:
    using CEntity::CEntity;

    void SetupKind() override { SetTeam(VORN::ETeam::TeamA); }

    // The command gauge: its value, the moves that this pays for, and how full the next one is.
    float GetCommandSkillValue() const { return mCommandSkillValue; }
    void SetCommandSkillValue(float value) { mCommandSkillValue = value; }
    int GetTurnToMove() const override { return mTurnToMove; }
    void SetTurnToMove(int value) override { mTurnToMove.SetValue(value); }
    float GetCommandSkillUIValue() const override { return mCommandSkillUIValue; }
    void SetCommandSkillUIValue(float value) override { mCommandSkillUIValue.SetValue(value); }

private:
    float mCommandSkillValue = 0;
    ZNetworkLayer::ZObjectProperties<int32_t> mTurnToMove{"TurnToMove", 0};
    ZNetworkLayer::ZObjectProperties<float> mCommandSkillUIValue{"CommandSkillUIValue", 0};
};
