/*
 * Reads the arena's seasons with their rank rewards, and the messages for losers; rewards are kept
 * as numbers and looked up in the tables on demand.
 */
#include "model/arena/ArenaRows.h"

#include "tables/CDataManager.h"

using engine::Json;

void ArenaRankReward::Read(const Json& value) { engine::ReadValue(value, RewardID); }

std::shared_ptr<ZRewardInfo> ArenaRankReward::RewardInfo() const {
    return CDataManager::Instance()->GetRewardInfo(RewardID);
}

std::optional<engine::ParseError> ArenaSeason::LoadJSON(const Json& data) {
    static const engine::JsonField<ArenaSeason> Fields[] = {
        {"GenerationID", &ArenaSeason::GenerationID},
        {"BeginTime", Reading::AsDate<&ArenaSeason::BeginTime>},
        {"EndTime", Reading::AsDate<&ArenaSeason::EndTime>},
    };
    // A fault in the ID or the dates returns before LoadRanges, so the ranks are then not read.
    if (auto error = engine::ReadRecord(data, *this, Fields)) return error;
    return LoadRanges(data);
}

std::optional<engine::ParseError> ZPKMessage::LoadJSON(const Json& data) {
    static const engine::JsonField<ZPKMessage> Fields[] = {
        {"ID", &ZPKMessage::ID},
        {"Message", &ZPKMessage::PKMessage},
    };
    return engine::ReadRecord(data, *this, Fields);
}
