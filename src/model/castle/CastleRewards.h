#pragma once

#include "model/modes/RankRewards.h"
#include "session/ZTimeConfig.h"

class ZItem;
class ZItemInfo;

// A row of "CastleWorship": an item that may be offered at a castle, at certain hours.
class ZCastleWorshipInfo {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    // In the player's language.
    std::string Description() const;
    bool IsValidTime() const;
    std::shared_ptr<ZItemInfo> ItemInfo() const;
    // The player's, or none.
    std::shared_ptr<ZItem> ItemData() const;

    int _ID = 0;
    std::string ItemID;

private:
    std::string mDescription;
    ZTimeConfig mValidTime;
};

struct CastleRankReward : RankRange {
    void Read(const engine::Json& value);

    engine::SharedJson Reward;  // amounts by currency; "ListItem" is "<item>@<count>|..."
};

// The table "CastleDailyReward": what the ranks of fame earn each day.
class ZCastleDailyRewardInfo : public RankRewards<CastleRankReward> {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data) { return LoadRanges(data); }
};
