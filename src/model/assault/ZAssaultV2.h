#pragma once

#include "model/assault/ZAssaultV2Info.h"
#include "model/modes/PastBattle.h"

#include <span>

class ZAssaultLeagueInfo;
class ZUserProfile;

// A player's league, bases and potions in the assault.
class ZAssaultV2 {
public:
    static constexpr int FirstLeague = 1;
    static constexpr int Bases = 3, BaseWithTower = 1;

    struct History : PastBattle {
        std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
        // Players attack only those who rank better.
        bool IsAttacker() const;

        std::shared_ptr<ZUserProfile> Me, Enemy;
    };

    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    // Replaces the history, which the player has then seen.
    void LoadJSONHistory(const engine::Json& list);
    // Whose heroes defend; it owns this record. Without one they are the player's.
    void SetUserProfile(ZUserProfile* profile) { mUserProfile = profile; }
    // From a leaderboard that is newer than the profile.
    void ManualUpdateRank(int rank) { LeagueRank = rank; }

    // The rows of its levels; none for a level that has none.
    static std::shared_ptr<ZAssaultV2Info> Info();
    std::shared_ptr<ZAssaultV2Info::BaseInfo> BaseInfo() const;
    std::shared_ptr<ZAssaultV2Info::TowerInfo> TowerInfo() const;
    std::shared_ptr<ZAssaultV2Info::HPInfo> HPInfo() const;
    std::shared_ptr<ZAssaultV2Info::FPInfo> FPInfo() const;
    std::shared_ptr<ZAssaultV2Info::RPInfo> RPInfo() const;
    // The first league stands in for an unknown one.
    std::shared_ptr<ZAssaultLeagueInfo> LeagueInfo() const;
    // What the next search for an opponent costs.
    int MatchingGold() const;

    // Potions of health, fury and revival. Asking takes those into the stock that have come back meanwhile.
    int HPQuantity() { return mHP.Regenerate(HPInfo().get()); }
    int FPQuantity() { return mFP.Regenerate(FPInfo().get()); }
    int RPQuantity() { return mRP.Regenerate(RPInfo().get()); }
    // Seconds until the next; 0 while the stock is full.
    int HPRegenTime() const { return mHP.SecondsToNext(HPInfo().get()); }
    int FPRegenTime() const { return mFP.SecondsToNext(FPInfo().get()); }
    int RPRegenTime() const { return mRP.SecondsToNext(RPInfo().get()); }
    // Packs the potions for a battle.
    void LoadtemsForMatch();

    // Bases count from 1; one that the server did not tell of has nobody, and cannot be manned.
    std::span<const std::string> GetDefenderIDs(int base) const;
    void SetDefenseTeam(int base, std::vector<std::string> ids);
    // Of all teams and the tower; of one base that is in use, the tower standing in the first.
    int GetPower() const;
    int GetPower(int base) const;

    int LeagueID = 0;
    int LeagueRank = 0;         // -1 without one
    int64_t LeagueEndTime = 0;  // server milliseconds
    int CostLevel = 0;
    int BaseLevel = 0;  // so many bases are in use
    int TowerLevel = 0;
    int HPLevel = 0, FPLevel = 0, RPLevel = 0;  // 0 while it is locked
    // What was packed for the battle, and what is left of that.
    int HPQuantityInMatch = 0, FPQuantityInMatch = 0, RPQuantityInMatch = 0;
    int HPQuantityUseInMatch = 0, FPQuantityUseInMatch = 0, RPQuantityUseInMatch = 0;
    std::vector<std::shared_ptr<History>> ListHistory;

private:
    // Without a row it counts as empty.
    struct Stock {
        void Read(const engine::Json& value);
        bool IsGrowing(const ZAssaultV2Info::Potion& row) const;
        int Regenerate(const ZAssaultV2Info::Potion* row);
        int SecondsToNext(const ZAssaultV2Info::Potion* row) const;
        int ForMatch(const ZAssaultV2Info::Potion* row) const;

        int quantity = 0;
        int64_t beginTime = 0;  // since when the next one grows
    };

    bool HasTeam(int base) const { return base >= 1 && base <= std::ssize(mListDefenderIDs); }
    int PowerOf(std::span<const std::string> ids, const ZAssaultV2Info::TowerInfo* tower) const;

    ZUserProfile* mUserProfile = nullptr;
    Stock mHP, mFP, mRP;
    std::vector<std::vector<std::string>> mListDefenderIDs;
};

// An opponent that the server hands out.
struct ZAssaultV2Enemy {
    // The data is a profile's document.
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    std::string _ID;
    std::shared_ptr<ZUserProfile> Profile;
};

// A past assault, told by its roles in place of from the player's side.
struct ZAssaultV2History : PastBattle {
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    std::shared_ptr<ZUserProfile> Attacker, Defender;
};
