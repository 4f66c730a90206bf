#pragma once

#include "model/modes/PastBattle.h"

class ZCastleNodeInfo;
class ZUserProfile;

// The castles that a player holds, and the sieges that the player took part in.
class ZCastle {
public:
    // One castle, and its three teams of defenders.
    struct Node {
        static constexpr int TeamCount = 3;

        std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
        std::shared_ptr<ZCastleNodeInfo> Info() const;

        // The first for any number but 2 and 3.
        const std::vector<std::string>& GetTeam(int team) const;
        // "" beyond the team.
        std::string GetCharID(int team, int index) const;
        int CountCharacter() const;
        void Clear();
        // Attackers see a team only when the castle has been held for long enough.
        bool IsShowDefense(int team) const;

        int _ID = 0;
        int64_t BeginTime = 0;  // since when it is held, in server milliseconds
        std::vector<std::string> Team1, Team2, Team3;
    };

    struct History : PastBattle {
        std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
        // Whether the player attacked.
        bool IsAttacker() const;

        int NodeID = 0;
        std::shared_ptr<ZUserProfile> Attacker, Defender;
    };

    // Replaces all castles. A bad one is left out, and told of.
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    // Replaces the history, which the player has then seen.
    void LoadJSONHistory(const engine::Json& list);

    // None for one that is not held.
    std::shared_ptr<Node> GetNode(int nodeID) const;
    std::vector<int> NodeIDs() const;

    int Fame = 0;
    std::vector<std::shared_ptr<Node>> ListNode;
    std::vector<std::shared_ptr<History>> ListHistory;
};
