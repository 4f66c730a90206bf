#pragma once

#include "engine/Json.h"

class ZCharacter;

// One battle of the arena's history.
class ZArenaV1HistoryInfo {
public:
    // One of its sides.
    struct PlayerInfo {
        std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

        // None for one that it does not have.
        std::shared_ptr<ZCharacter> GetCharacter(std::string_view id) const;
        std::shared_ptr<ZCharacter> GetHero(std::string_view id) const;
        std::shared_ptr<ZCharacter> GetPet(std::string_view id) const;

        std::vector<std::shared_ptr<ZCharacter>> ListHero, ListPet;
        std::string _ID;
        std::string Name;  // as it is shown
        int AccountLevel = 0;
        std::vector<std::string> ListCharID;  // its team, without the empty slots
    };

    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    std::string ReplayKey;
    std::string MatchResult;      // "win" when the attacker won
    std::string Time;             // as the server wrote it
    std::string PokeID;           // the message that the winner left
    std::string UserID, EnemyID;  // who attacked, and who defended
    std::optional<PlayerInfo> AttackerInfo, DefenderInfo;
};
