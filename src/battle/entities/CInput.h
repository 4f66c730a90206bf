#pragma once

#include "battle/entities/CEntity.h"

// What a team's player orders in a battle.
class CInput final : public CEntity {
public:
    using CEntity::CEntity;

    void SetupKind() override { SetTeam(VORN::ETeam::TeamA); }
};
