/*
 * Reads the rows for castle offerings and for the daily rewards of fame. An offering keeps only an
 * item's ID, a language key and its hours; the text, the item and whether it is open are worked
 * out at each call.
 */
#include "model/castle/CastleRewards.h"

#include "data/CLanguageManager.h"
#include "model/modes/ModeTimes.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"

using engine::Json;

std::optional<engine::ParseError> ZCastleWorshipInfo::LoadJSON(const Json& data) {
    using Worship = ZCastleWorshipInfo;
    static const engine::JsonField<Worship> Fields[] = {
        {"_ID", &Worship::_ID},
        {"ItemID", &Worship::ItemID},
        {"Description", &Worship::mDescription},
        {"ValidDailyTime", [](const Json& value, Worship& row) { row.mValidTime = ReadDailyHours(value); }},
    };
    return engine::ReadRecord(data, *this, Fields);
}

std::string ZCastleWorshipInfo::Description() const { return CLanguageManager::LoadKey(mDescription); }

bool ZCastleWorshipInfo::IsValidTime() const { return IsOpenAtThisHour(mValidTime); }

std::shared_ptr<ZItemInfo> ZCastleWorshipInfo::ItemInfo() const {
    return CDataManager::Instance()->GetItemInfo(ItemID);
}

std::shared_ptr<ZItem> ZCastleWorshipInfo::ItemData() const {
    const ZUserProfile* player = ZUserProfile::Instance();
    // Null both without a player and when GetItem finds nothing, so callers must check.
    return player ? player->GetItem(ItemID) : nullptr;
}

// The reward stays JSON here; whoever uses it picks the amounts out.
void CastleRankReward::Read(const Json& value) { Reward = engine::Share(Reading::Object(value)); }
