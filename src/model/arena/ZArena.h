#pragma once

#include "engine/Json.h"

class ZCharacterInfo;

// A player's standing in the arena.
class ZArena {
public:
    // Data without a defence team leaves none.
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    // Without the rank.
    engine::JsonObject SaveJSON() const;

    void SetTurns(int turns) { Turns = turns; }
    void SetNextTime(int64_t time) { NextTime = time; }
    void SetDefenseTeam(std::vector<std::string> ids) { ListDefenseCharacterID = std::move(ids); }
    // A row for each slot; none where it is empty.
    std::vector<std::shared_ptr<ZCharacterInfo>> ListDefenseCharacter() const;
    // With the player's own characters in its slots.
    int GetDefenseTeamPower() const;

    int Rank = 0;
    int Turns = 0;
    int64_t NextTime = 0;                             // of the next turn, in server milliseconds
    std::vector<std::string> ListDefenseCharacterID;  // by slot; "" is an empty one
};
