#pragma once

#include "engine/Json.h"

// The leaderboards as they were last fetched. Screens ask the server, and hand the answers to the loaders.
class ZLeaderboard {
public:
    // A player or a guild, and where they stand.
    struct Record {
        static constexpr int Unranked = -1;

        void LoadJSON(const engine::Json& data);

        std::string _ID;
        std::string Name;
        int Rank = 0;
        int Score = 0;
        int Avatar = 0;
    };
    using Records = std::vector<std::shared_ptr<Record>>;
    using IDs = std::vector<std::string>;

    // For sorting by rank: below, at or above 0.
    static int CompareRankSortID(const Record& first, const Record& second);

    // What the server calls the boards. Those of a day are yesterday's until the guild boss has opened.

    static std::string GetLeaderboardTeamPowerID() { return "hpow"; }
    static std::string GetLeaderboardAccountLevelID() { return "acclevel"; }
    static std::string GetLeaderboardAssaultID() { return "assault_top_lb"; }
    static std::string GetLeaderboardCastleDailyID();
    static std::string GetLeaderboardCastleTotalID() { return "castle:total"; }
    static std::string GetLeaderboardGuildID() { return "guild_gp"; }
    static std::string GetLeaderboardGuildWarID();
    static std::string GetLeaderboardGuildBossFightID();
    static std::string GetLeaderboardBossFightID();

    // Each board has its loader, the player's own record (none while unranked), the listed records in the
    // server's order, and the IDs of the first so many.

    void LoadTeamPower(const engine::Json& answer) { mTeamPower.Load(answer); }
    std::shared_ptr<Record> TeamPower() const { return mTeamPower.own; }
    const Records& ListTeamPower() const { return mTeamPower.list; }
    IDs GetTeamPowerIDs(int quantity) const { return mTeamPower.FirstIDs(quantity); }

    void LoadAccountLevel(const engine::Json& answer) { mAccountLevel.Load(answer); }
    std::shared_ptr<Record> AccountLevel() const { return mAccountLevel.own; }
    const Records& ListAccountLevel() const { return mAccountLevel.list; }
    IDs GetAccountLevelIDs(int quantity) const { return mAccountLevel.FirstIDs(quantity); }

    void LoadAssault(const engine::Json& answer) { mAssault.Load(answer); }
    std::shared_ptr<Record> Assault() const { return mAssault.own; }
    const Records& ListAssault() const { return mAssault.list; }
    IDs GetAssaultIDs(int quantity) const { return mAssault.FirstIDs(quantity); }

    void LoadCastleDaily(const engine::Json& answer) { mCastleDaily.Load(answer); }
    std::shared_ptr<Record> CastleDaily() const { return mCastleDaily.own; }
    const Records& ListCastleDaily() const { return mCastleDaily.list; }
    IDs GetCastleDailyIDs(int quantity) const { return mCastleDaily.FirstIDs(quantity); }

    void LoadCastleTotal(const engine::Json& answer) { mCastleTotal.Load(answer); }
    std::shared_ptr<Record> CastleTotal() const { return mCastleTotal.own; }
    const Records& ListCastleTotal() const { return mCastleTotal.list; }
    IDs GetCastleTotalIDs(int quantity) const { return mCastleTotal.FirstIDs(quantity); }

    void LoadGuild(const engine::Json& answer) { mGuild.Load(answer); }
    std::shared_ptr<Record> Guild() const { return mGuild.own; }
    const Records& ListGuild() const { return mGuild.list; }
    IDs GetGuildIDs(int quantity) const { return mGuild.FirstIDs(quantity); }

    void LoadGuildWar(const engine::Json& answer) { mGuildWar.Load(answer); }
    std::shared_ptr<Record> GuildWar() const { return mGuildWar.own; }
    const Records& ListGuildWar() const { return mGuildWar.list; }
    IDs GetGuildWarIDs(int quantity) const { return mGuildWar.FirstIDs(quantity); }

    void LoadGuildBossFight(const engine::Json& answer) { mGuildBossFight.Load(answer); }
    std::shared_ptr<Record> GuildBossFight() const { return mGuildBossFight.own; }
    const Records& ListGuildBossFight() const { return mGuildBossFight.list; }
    IDs GetGuildBossFightIDs(int quantity) const { return mGuildBossFight.FirstIDs(quantity); }

    // Takes the board's answer, or the list of the records around the player.
    void LoadBossFight(const engine::Json& answerOrList);
    std::shared_ptr<Record> BossFight() const { return mBossFight.own; }
    const Records& ListBossFight() const { return mBossFight.list; }
    IDs GetBossFightIDs(int quantity) const { return mBossFight.FirstIDs(quantity); }
    // Who stands just above the player, or none.
    std::shared_ptr<Record> NextBossFight() const;

    // A player who is not among the listed joins the end of the list.
    void LoadEvent(const engine::Json& answer);
    // Merges single records, each under its rank, into the list.
    void LoadEventByRank(const engine::Json& byRank);
    std::shared_ptr<Record> Event() const { return mEvent.own; }
    const Records& ListEvent() const { return mEvent.list; }
    IDs GetEventIDs(int quantity) const { return mEvent.FirstIDs(quantity); }
    std::shared_ptr<Record> GetEvent(int rank) const;

    // When a screen last loaded each, in server milliseconds. The two boards of castles share theirs.
    int64_t TeamPowerUpdateTime = 0;
    int64_t AccountLevelUpdateTime = 0;
    int64_t AssaultUpdateTime = 0;
    int64_t CastleUpdateTime = 0;
    int64_t GuildUpdateTime = 0;
    int64_t GuildWarUpdateTime = 0;
    int64_t GuildBossFightUpdateTime = 0;
    int64_t BossFightUpdateTime = 0;
    int64_t EventUpdateTime = 0;

private:
    struct Board {
        void Load(const engine::Json& answer);
        IDs FirstIDs(int quantity) const;

        std::shared_ptr<Record> own;
        Records list;
    };

    Board mTeamPower, mAccountLevel, mAssault, mCastleDaily, mCastleTotal;
    Board mGuild, mGuildWar, mGuildBossFight, mBossFight, mEvent;
    Records mListBossFightAround;
};
