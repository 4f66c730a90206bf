/*
 * Moves the small records of a profile between JSON and their members. The loaders with a static
 * Fields table pair a key with a member, or with a function when the value needs more than a plain
 * read, and hand the record to ReadRecord. ZNotice also raises flags in CUserCache, which outlive
 * the record itself.
 */
#include "model/profile/ProfileRecords.h"

#include "data/CUserCache.Account.h"
#include "model/Reading.h"
#include "tables/CDataManager.h"

#include <boost/json.hpp>

using engine::Json;
using engine::JsonField;
using engine::ParseError;

namespace {

// Reads the inner object "conf" into the same ZNotice, so its three counts lie beside the others.
void ReadChangedConfigs(const Json& configs, ZNotice& notice) {
    static const JsonField<ZNotice> Fields[] = {
        {"EVENT_CONFIG", &ZNotice::ConfigEvent},
        {"GAME_CONFIG", &ZNotice::ConfigGame},
        {"IAP_CONFIG", &ZNotice::ConfigIAP},
    };
    Reading::Nested(configs, notice, Fields);
}

}  // namespace

std::optional<ParseError> ZEnergy::LoadJSON(const Json& data) {
    // Built once and shared by later calls, so it holds pointers to members and not addresses
    // inside one record.
    static const JsonField<ZEnergy> Fields[] = {
        {"Quantity", &ZEnergy::mQuantity},
        {"BeginTime", &ZEnergy::mBeginTime},
    };
    return ReadRecord(data, *this, Fields);
}

std::shared_ptr<const ZCurrencyInfo> ZEnergy::Info() const {
    return CDataManager::Instance()->GetCurrencyInfo("Energy");
}

std::optional<ParseError> ZNotice::LoadJSON(const Json& data) {
    static const JsonField<ZNotice> Fields[] = {
        {"tour", &ZNotice::Tournament},
        {"pk", &ZNotice::PKHistory},
        {"castle_notice", &ZNotice::CastleHistory},
        {"rob", &ZNotice::RobberyHistory},
        {"as2h", &ZNotice::AssaultHistory},
        {"conf", ReadChangedConfigs},
    };
    return ReadRecord(data, *this, Fields);
}

// Only a count of exactly 1 raises a flag. Nothing here lowers one, so a later notice with 0
// leaves it raised.
void ZNotice::StoreHistoryFlags(const Json& data) {
    if (engine::Get<int>(data, "castle_notice") == 1) CUserCache::SetCastleHistoryNoti(1);
    if (engine::Get<int>(data, "rob") == 1) CUserCache::SetRobberyHistoryNoti(1);
    if (engine::Get<int>(data, "as2h") != 1) return;
    CUserCache::SetAssaultV2HistoryNoti(1);
    CUserCache::SetAssaultV2LadderNoti(1);  // whoever was beaten has lost places, too
}

void ZGlobalGift::LoadJSON(const Json& data) {
    // The new object replaces the old set. Only keys count: {"g1": 0, "g2": 1} marks both gifts as
    // received.
    mReceived.clear();
    for (const engine::JsonMember& gift : engine::Members(data)) mReceived.emplace(gift.key);
}

std::shared_ptr<const ZCurrencyInfo> ZDiamond::Info() const {
    return CDataManager::Instance()->GetCurrencyInfo("Diamond");
}

std::optional<ParseError> ZProgress::LoadJSON(const Json& data) {
    static const JsonField<ZProgress> Fields[] = {
        {"HighestCampaignChapter", &ZProgress::HighestCampaignChapter},
        {"HighestCampaignNodeID", &ZProgress::HighestCampaignNodeID},
    };
    return ReadRecord(data, *this, Fields);
}

// Writes just these two keys, the ones that LoadJSON reads, and leaves the rest of the object
// alone.
engine::JsonObject& ZProgress::SaveJSON(engine::JsonObject& into) const {
    into["HighestCampaignChapter"] = HighestCampaignChapter;
    into["HighestCampaignNodeID"] = HighestCampaignNodeID;
    return into;
}
