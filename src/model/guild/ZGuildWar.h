#pragma once

#include "engine/Json.h"

class ZAssaultEnemyInfo;
struct ZAssaultV2Enemy;

// The present war of the player's guild, and its past ones. Times are server milliseconds.
class ZGuildWar {
public:
    struct MyMemberInfo {
        void LoadJSON(const engine::Json& data);

        std::string _ID;
        int Index = 0;   // by which matches name the member
        int Ticket = 0;  // attacks left
        int Buy = 0;     // attacks bought
        int CurrentStar = 0;
    };

    struct EnemyMemberInfo {
        void LoadJSON(const engine::Json& data);
        // Whether that player has beaten the member already.
        bool CheckWinner(std::string_view playerID) const;
        void SetAssaultInfo(const engine::Json& data);

        std::string _ID;
        int Index = 0;
        std::string Status;   // "idle" while nobody fights the member
        int64_t Timeout = 0;  // of the fight that is under way
        std::vector<std::string> WinnerIDs;
        int Star = 0;  // what a win is worth
        int TotalStar = 0, CurrentStar = 0;
        // The defence once a screen has asked for it, and the same in the form of the older assault.
        std::shared_ptr<ZAssaultV2Enemy> Data;
        std::shared_ptr<ZAssaultEnemyInfo> AssaultInfo;
    };

    // One attack on the enemy.
    struct MatchInfo {
        void LoadJSON(const engine::Json& data);
        // In the player's present war; 1 for an unknown defender.
        int GetDefenderStar() const;

        int AttackerIndex = 0, DefenderIndex = 0;
        int64_t Time = 0;
        std::string Result;  // "win", or not
    };
    using Matches = std::vector<std::shared_ptr<MatchInfo>>;

    struct MemberAchivement {
        std::string ID, Achivement;
    };

    // A past war.
    struct HistoryInfo {
        void LoadJSON(const engine::Json& data);

        bool IsRevengeMode = false, IsRevenged = false;
        std::string AttackerID, DefenderID;
        std::string AttackerName, DefenderName;
        int64_t Time = 0;
        int TotalStar = 0, CurrentStar = 0;
        int AttackerPoint = 0;  // above 0 when the attack succeeded
        std::vector<MemberAchivement> Attackers, Defenders;
    };

    // Takes "GWBattle", and brings the guild's own summary of the war in line.
    void LoadJSON(const engine::Json& data);
    // Takes "GWBattleLog".
    void LoadBattleHistory(const engine::Json& list);
    // There is no war; all else stays until the next is loaded.
    void Clear() { _ID.clear(); }

    // The own side's first.
    std::vector<std::string> GetAllMemberIDs() const;
    std::shared_ptr<MyMemberInfo> GetMyMember(int index) const;
    std::shared_ptr<MyMemberInfo> GetMyMember(std::string_view id) const;
    std::shared_ptr<EnemyMemberInfo> GetEnemyMember(int index) const;
    std::shared_ptr<EnemyMemberInfo> GetEnemyMember(std::string_view id) const;
    Matches GetMyMemberMatchs(int index) const;
    Matches GetEnemyMemberMatchs(int index) const;

    std::string _ID;  // "" without a war
    std::string MyGuildName, EnemyGuildName;
    int64_t EndTime = 0;
    // The stars that there are, those that were won, and the marks on the way.
    int TotalStar = 0, CurrentStar = 0;
    std::vector<int> Checkpoints;
    std::vector<std::shared_ptr<MyMemberInfo>> ListMyMember;
    std::vector<std::shared_ptr<EnemyMemberInfo>> ListEnemyMember;
    std::vector<std::shared_ptr<HistoryInfo>> ListHistory;
    std::shared_ptr<MyMemberInfo> MyInfo;                // none for a player who takes no part
    std::shared_ptr<EnemyMemberInfo> TargetEnemyMember;  // whom the player has chosen to attack

private:
    Matches mListMatch;
};
