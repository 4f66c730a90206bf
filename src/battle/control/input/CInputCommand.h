#pragma once

#include "battle/entities/PackedArguments.h"

#include <boost/describe/enum.hpp>

namespace VORN {

// The arguments of each begin with the UDID of the character that it is for.
enum class EInputCommand : uint8_t {
    None,
    SELECT_POINT,   // then the target to take on arrival, a target type, and the point
    SELECT_TARGET,  // then the target and its type
    SELECT_OWNER,
    PLAY_SKILL,  // then the type of the skill
};
BOOST_DESCRIBE_ENUM(EInputCommand, None, SELECT_POINT, SELECT_TARGET, SELECT_OWNER, PLAY_SKILL)

}  // namespace VORN

// One thing that the player has asked for. Both teams take theirs from one pool.
class CInputCommand : public PackedArguments {
public:
    static constexpr size_t PoolSize = 255;

    VORN::EInputCommand OpCode = VORN::EInputCommand::None;
    // Tells one hero's combination from another's; it is not sent.
    uint16_t CharacterUDID = 0;

    // The first free record; none, and an error in the log, when all are in use.
    static CInputCommand* Create(VORN::EInputCommand cmd) { return Create(0, cmd); }
    static CInputCommand* Create(uint16_t characterUDID, VORN::EInputCommand cmd);
    static void Return(CInputCommand& cmd) { cmd.mIsFree = true; }
    // Free in the pool.
    bool IsActive() const { return mIsFree; }

private:
    bool mIsFree = true;
};
