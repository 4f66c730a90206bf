/*
 * Keeps the server's answers about who holds a castle and who held it before, each with a time
 * after which it should be asked for again. UpdateTime is that deadline, not the moment of the
 * answer. Loading only sets it; callers must check it and ask anew.
 */
#include "model/castle/ZCastleOwner.h"

#include "core/Milliseconds.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZTimeManager.h"
#include "tables/CDataManager.h"

using engine::Json;
using ZTimeManager::GetServerTimeNow;

namespace {

// For how long an answer is believed.
constexpr int64_t OwnerLifetime = 15 * Milliseconds::Minute;
constexpr int64_t HistoryLifetime = Milliseconds::Hour;

}  // namespace

void ZCastleOwner::LoadJSON(const Json* data) {
    EndTime = 0;
    // Set before the data is looked at, so the answer that nobody holds the castle is also kept
    // for 15 minutes.
    UpdateTime = GetServerTimeNow() + OwnerLifetime;
    // Dropped first, so that a former holder does not remain when the data is null or empty.
    Profile = nullptr;
    if (data && !engine::Members(*data).empty()) ReadProfile(*data, Profile);
}

bool ZCastleOwner::IsReachTargetTime() const { return GetServerTimeNow() > UpdateTime; }

bool ZCastleOwner::IsFullData() const {
    // One hero or one pet is enough.
    return Profile && (!Profile->ListHero().empty() || !Profile->ListPet().empty());
}

std::shared_ptr<ZCastleNodeInfo> ZCastleOwner::NodeInfo() const {
    return CDataManager::Instance()->GetCastleNodeInfo(_ID);
}

std::shared_ptr<ZCastle::Node> ZCastleOwner::NodeData() const {
    return Profile ? Profile->Castle().GetNode(_ID) : nullptr;
}

std::optional<engine::ParseError> ZCastleNodeHistory::Entry::LoadJSON(const Json& data) {
    static const engine::JsonField<Entry> Fields[] = {
        {"nodeID", &Entry::NodeID},
        {"mejid", &Entry::UserID},
        {"time", Reading::AsDate<&Entry::BeginTime>},
    };
    return engine::ReadRecord(data, *this, Fields);
}

void ZCastleNodeHistory::LoadJSON(const Json& list) {
    UpdateTime = GetServerTimeNow() + HistoryLifetime;
    ListEntry = ReadHistory<Entry>(list, "CastleHistory");
}

bool ZCastleNodeHistory::IsNeedUpdate() const { return GetServerTimeNow() > UpdateTime; }

std::vector<std::string> ZCastleNodeHistory::GetUserIDs() const {
    std::vector<std::string> ids;
    for (const auto& entry : ListEntry) {
        // Keeps the first mention and the order of the list: A, B, A gives A, B.
        if (std::ranges::count(ids, entry->UserID) == 0) ids.push_back(entry->UserID);
    }
    return ids;
}
