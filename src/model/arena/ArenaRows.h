#pragma once

#include "model/modes/RankRewards.h"

class ZRewardInfo;

struct ArenaRankReward : RankRange {
    void Read(const engine::Json& value);
    std::shared_ptr<ZRewardInfo> RewardInfo() const;

    int RewardID = 0;
};

// A season of the arena, and what its ranks earn.
class ArenaSeason : public RankRewards<ArenaRankReward> {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    std::string GenerationID;
    int64_t BeginTime = 0, EndTime = 0;  // local dates
};

// Rows of "ArenaV1Pack" and "ArenaV2Pack".
class ZArenaV1Generation : public ArenaSeason {};
class ZArenaV2Generation : public ArenaSeason {};

// A row of "PKMessage": what a winner may leave for the loser to read.
struct ZPKMessage {
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    std::string ID;
    std::string PKMessage;  // a language key
};
