#pragma once

#include "model/modes/PastBattle.h"

class ZCharacter;
class ZReward;
class ZUserProfile;

// A player's defence against robbers, and the robberies on either side.
class ZRobbery {
public:
    struct History : PastBattle {
        std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

        // Seen from the player: whether they robbed, who the other was, and whether they were robbed.
        bool IsAttacker() const;
        const std::string& TargetID() const { return IsAttacker() ? DefenderID : AttackerID; }
        bool IsLoseItem() const;

        std::string AttackerID, DefenderID;
        std::shared_ptr<ZUserProfile> Attacker, Defender;
        std::shared_ptr<ZReward> RewardData;  // what was taken, or none
        bool DidRevenge = false;
    };

    // Data without a team or a search leaves none.
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    // Replaces the history, which the player has then seen.
    void LoadJSONHistory(const engine::Json& list);
    // Whose heroes defend; it owns this record. Without one they are the player's.
    void SetUserProfile(ZUserProfile* profile) { mUserProfile = profile; }

    // The defender at that place, or none.
    std::shared_ptr<ZCharacter> GetCharacter(int index) const;
    int GetPower() const;
    // What the next search for a victim costs.
    int MatchingGold() const;
    // One for each entry of the history.
    std::vector<std::string> GetHistoryTargetIDs() const;

    int CostLevel = 0;
    // Until when the victim that was found waits, and nobody may rob this player: server milliseconds.
    int64_t MatchingTimeOut = 0;
    int64_t ProtectionExpire = 0;
    std::vector<std::string> DefenderIDs;
    std::vector<std::shared_ptr<History>> ListHistory;

private:
    const ZUserProfile* Owner() const;

    ZUserProfile* mUserProfile = nullptr;
};

// A victim that the server has found, and what is at stake. Both are there once it is loaded.
struct ZRobberyMatch {
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    std::string _ID;
    std::shared_ptr<ZReward> Reward;
    std::shared_ptr<ZUserProfile> EnemyProfile;
};
