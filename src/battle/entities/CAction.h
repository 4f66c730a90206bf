#pragma once

#include "battle/entities/PackedArguments.h"

namespace VORN {

enum class EAction {
    NONE,
    PARTICLE_SPAWN,
    PARTICLE_UNSPAWN_BY_UDID,
    PARTICLE_UNSPAWN_BY_IDPROFILE,
    PARTICLE_REMOVE_BY_UDID,
    PARTICLE_REMOVE_BY_IDPROFILE,
    CHARACTER_MOVE,
    CHARACTER_SELECT_TARGET,
    CHARACTER_PLAY_SKILL,
    CHARACTER_INPUT_MOVE,
    CHARACTER_INPUT_SELECT_TARGET,
    CHARACTER_INPUT_SELECT_NEXT_TARGET,
    CHARACTER_INPUT_PLAY_SKILL,
    PROJECTILE_SPAWN,
    PROJECTILE_SPAWN_ANIMATION_PATH,
    SKILL_SPAWN_INSTANCE,
    SKILL_SPAWN_TARGETPOSITION,
    SKILL_SPAWN_TARGETENTITY,
    SKILL_UNSPAWN,
};

}  // namespace VORN

// An order to one entity. CEntity::Order takes it from the pool and writes its
// arguments; from then on it belongs to the entity, which returns it after its next step.
class CAction : public PackedArguments {
public:
    CAction() = default;
    // A record of one's own, which the pool never hands out.
    explicit CAction(VORN::EAction opCode, std::span<const uint8_t> arguments = {}) : OpCode(opCode) {
        SetArgs(arguments);
    }

    VORN::EAction OpCode = VORN::EAction::NONE;

    // The free record nearest the start of the pool; none, and an error in the log, when all are in use.
    static CAction* Create(VORN::EAction cmd);
    static void Return(CAction* cmd);
    // Free in the pool.
    bool IsActive() const { return mIsFree; }
    // Every record is free again: for the end of a battle.
    static void Reset();
    static void InitPool() { Reset(); }

private:
    bool mIsFree = true;
};
