#pragma once

#include "battle/entities/CEntity.h"

// What controllers of characters accept.
class CGameCharacter : public CEntity {
public:
    using CEntity::CEntity;
};
