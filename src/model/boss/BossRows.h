#pragma once

#include "model/modes/RankRewards.h"
#include "session/ZTimeConfig.h"

// A row of "Boss": a guild boss as its screen shows it.
struct ZBossInfo {
    struct SkillInfo {
        std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

        std::string Avatar;
        std::string Name, Description;  // language keys
    };

    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    std::string ID;
    std::string Background;
    std::string Color;  // "#RRGGBB"
    int RewardID = 0;
    std::vector<SkillInfo> ListSkill;
};

// A row of "BossPackage": the bosses that take turns in the course of a day.
class ZBossPackageInfo {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    // In the player's language.
    std::string Name() const;
    std::string Description() const;
    // The boss whose hour it is, or else the first; none without any.
    std::optional<std::string> GetAvailableCharID() const;
    std::shared_ptr<ZBossInfo> CurrentBoss() const;

    int _Pack = 0;
    int RewardID = 0;
    std::string NodeID;
    std::vector<ZTimeConfig> ListCharID;  // the hours of each boss, with its ID as their extra data

private:
    std::string mNameKey, mDesKey;
};

struct BossRankReward : RankRange {
    void Read(const engine::Json& value);

    engine::SharedJson RewardData;  // amounts by currency
};

// The table "BossReward": what the ranks of the players' damage board earn.
class ZBossRewardInfo : public RankRewards<BossRankReward> {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    int _ID = 0;
};

// A row of "BossGuildReward": for the guilds of its own range of ranks, what their members earn by their rank
// within the guild.
class ZBossGuildRewardInfo : public RankRange, public RankRewards<BossRankReward> {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
};
