/*
 * Keeps one record per castle for its holder and one for its history, found by node ID. Setters
 * either load new data into the record that is there or add one, while the setters of times leave
 * unknown castles alone. Screens ask which castles are due, send their requests, and pass the
 * answers to TakeAnswer.
 */
#include "features/ZCastleManager.h"

#include "model/FindByID.h"
#include "model/castle/ZCastleNodeInfo.h"
#include "model/castle/ZCastleOwner.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZTimeManager.h"
#include "session/connection/ZResponse.h"
#include "tables/CDataManager.h"

namespace {

// Own castles come from the player's profile, and there are none without a profile. For other
// chapters the castle table is searched.
std::vector<int> CastlesOf(int chapter) {
    if (chapter == ZCastleManager::OwnCastles) {
        const ZUserProfile* player = ZUserProfile::Instance();
        return player ? player->Castle().NodeIDs() : std::vector<int>();
    }
    std::vector<int> nodeIDs;
    for (const auto& castle : CDataManager::Instance()->ListCastleNodeInfo()) {
        if (castle->Chapter == chapter) nodeIDs.push_back(castle->_ID);
    }
    return nodeIDs;
}

}  // namespace

std::shared_ptr<ZCastleOwner> ZCastleManager::GetCastleOwner(int nodeID) const {
    return FindBy(mListCastleOwner, &ZCastleOwner::_ID, nodeID);
}

ZCastleManager::Owners ZCastleManager::GetCastleOwners(int chapter) {
    Owners owners;
    for (const int nodeID : CastlesOf(chapter)) {
        // An empty record is made for an unknown castle, so the result holds no null and follows
        // the order of CastlesOf.
        if (!GetCastleOwner(nodeID)) SetCastleOwnerData(nodeID, nullptr);
        owners.push_back(GetCastleOwner(nodeID));
    }
    return owners;
}

std::vector<int> ZCastleManager::GetCastleIDsNeedUpdateLayout(int chapter) const {
    std::vector<int> due = CastlesOf(chapter);
    std::erase_if(due, [this](int nodeID) {
        const std::shared_ptr<ZCastleOwner> owner = GetCastleOwner(nodeID);
        // UpdateTime is the moment until which a record counts as fresh. At a server time of 1000,
        // a record with 5000 is left out, while one with 999, or a castle without a record, is
        // due.
        return owner && owner->UpdateTime >= ZTimeManager::GetServerTimeNow();
    });
    return due;
}

// Each part comes in an answer of its own, and the lord's must not end a siege.
void ZCastleManager::TakeAnswer(int nodeID, const ZClientV2::ZResponse& answer) {
    if (const engine::Json* lord = answer.ProfilePart("CastleTargetDefendInfo")) {
        const auto known = GetCastleOwner(nodeID);
        // The end time is saved before the lord's data is loaded and put back after it; a castle
        // new to the list gets 0.
        const int64_t endTime = known ? known->EndTime : 0;
        SetCastleOwnerData(nodeID, lord);
        SetCastleOwnerEndTime(nodeID, endTime);
    }
    // Read after the lord, so that a siege time in the same answer wins and the record already
    // exists. Node 12 is looked up under "12"; if that key is missing, the known end time stays.
    if (const engine::Json* sieges = answer.ProfilePart("CastleStatus")) {
        const std::string key = engine::ToText(nodeID);
        if (engine::Find(*sieges, key)) SetCastleOwnerEndTime(nodeID, engine::Get<int64_t>(*sieges, key));
    }
}

void ZCastleManager::SetCastleOwnerData(int nodeID, const engine::Json* data) {
    // Loading into the existing record keeps its pointer, so whoever holds it sees the new data.
    if (const auto owner = GetCastleOwner(nodeID)) return owner->LoadJSON(data);
    mListCastleOwner.push_back(std::make_shared<ZCastleOwner>(nodeID, data));
}

std::shared_ptr<ZCastleNodeHistory> ZCastleManager::GetCastleNodeHistory(int nodeID) const {
    return FindBy(mListCastleNodeHistory, &ZCastleNodeHistory::_ID, nodeID);
}

void ZCastleManager::SetCastleNodeHistoryData(int nodeID, const engine::Json& list) {
    if (const auto history = GetCastleNodeHistory(nodeID)) return history->LoadJSON(list);
    mListCastleNodeHistory.push_back(std::make_shared<ZCastleNodeHistory>(nodeID, list));
}

void ZCastleManager::SetCastleOwnerEndTime(int nodeID, int64_t endTime) {
    if (const auto owner = GetCastleOwner(nodeID)) owner->EndTime = endTime;
}

void ZCastleManager::SetCastleOwnerUpdateTime(int nodeID, int64_t updateTime) {
    const std::shared_ptr<ZCastleOwner> owner = GetCastleOwner(nodeID);
    // A record that is not marked as updated keeps its old time.
    if (owner && owner->IsUpdated()) owner->UpdateTime = updateTime;
}

void ZCastleManager::SetCastleNodeHistoryUpdateTime(int nodeID, int64_t updateTime) {
    if (const auto history = GetCastleNodeHistory(nodeID)) history->UpdateTime = updateTime;
}
