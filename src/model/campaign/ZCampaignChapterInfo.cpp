/*
 * Reads a chapter's row and derives its number of nodes from the two ends.
 */
#include "model/campaign/ZCampaignChapterInfo.h"

#include "engine/Numbers.h"

std::optional<engine::ParseError> ZCampaignChapterInfo::LoadJSON(const engine::Json& data) {
    static const engine::JsonField<ZCampaignChapterInfo> Fields[] = {
        {"_Chapter", &ZCampaignChapterInfo::_Chapter},
        {"Name", &ZCampaignChapterInfo::Name},
        {"BeginNodeID", &ZCampaignChapterInfo::BeginNodeID},
        {"EndNodeID", &ZCampaignChapterInfo::EndNodeID},
    };
    return engine::ReadRecord(data, *this, Fields);
}

int ZCampaignChapterInfo::NodeQuantity() const {
    // Both ends count: 20001 to 20010 makes 10. The 64-bit sum cannot overflow, and Saturate
    // brings it back into int.
    return engine::Saturate<int>(int64_t{EndNodeID} - BeginNodeID + 1);
}
