#pragma once

#include "model/arena/ZArena.h"

class ZCharacter;

// What the arena tells of either side of a battle.
class ArenaPlayer {
public:
    using Characters = std::vector<std::shared_ptr<ZCharacter>>;

    std::string _ID;
    std::string Name;
    std::string AvatarID;
    int Level = 1;
    ZArena Arena;

protected:
    // Also tells all the heroes and pets that the data holds.
    std::optional<engine::ParseError> LoadPlayer(const engine::Json& data, Characters& owned);
};

class ZArenaAttackerInfo : public ArenaPlayer {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    int GetAttackTeamPower() const;

    Characters ListAttackCharacter;  // in the order of the slots
};

class ZArenaOpponentInfo : public ArenaPlayer {
public:
    // "Arena" is required.
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    engine::JsonObject SaveJSON() const;
    int GetDefenseTeamPower() const;

    Characters ListDefenseCharacter;  // in the order in which they are owned, heroes first
};
