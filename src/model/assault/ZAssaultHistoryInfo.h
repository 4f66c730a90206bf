#pragma once

#include "model/heroes/ZCharacterStatus.h"

struct ZCharacterFixedData;

// One attack in the history of the older assault, with the battles that were fought for its nodes.
struct ZAssaultHistoryInfo {
    // The attacker or the defender.
    struct PlayerInfo {
        std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
        // The first at that place of the team, or none.
        std::shared_ptr<ZCharacterFixedData> GetCharacter(int index) const;

        std::string _ID, Name;
        int AccountLevel = 0, DefenseLevel = 0;
        std::vector<std::shared_ptr<ZCharacterFixedData>> ListCharacterData;
    };

    // The fight for one node, and how everybody came out of it.
    struct BattleInfo {
        std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

        std::string _ID, Node, Status;
        std::vector<ZCharacterStatus> ListAttacker, ListDefender;
        std::vector<ZCharacterStatus> ListAssistant;  // who came from other nodes to help
        std::string ReplayFile;
    };

    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    std::string Key, Status;
    std::string Time;  // as the server wrote it
    int WinnerNewRank = 0, LoserNewRank = 0;
    std::optional<PlayerInfo> Attacker, Defender;
    std::vector<BattleInfo> ListBattle;
};
