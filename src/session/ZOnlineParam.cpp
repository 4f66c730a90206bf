#include "session/ZOnlineParam.h"

#include "data/CUserCache.h"
#include "features/ZEventManager.h"
#include "features/ZIAPManager.h"
#include "features/mail/ZEmailManager.h"
#include "model/account/ZCustomerServices.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "session/OnlineActionTypes.h"
#include "session/ZAccount.h"
#include "session/ZGameManager.h"
#include "session/ZServerManager.h"
#include "session/connection/ZResponse.h"

#include <boost/json.hpp>

using engine::Json;
using ZClientV2::ZResponse;

namespace {

template <class Manager>
void HandTo(const ZResponse& response) {
    if (Manager* manager = ZServerManager::Find<Manager>()) manager->OnGetOnlineConfigComplete(response);
}

struct Configuration {
    std::string_view key;
    void (*handOver)(const ZResponse& response);
    int ZNotice::*hasChanged;
};

// Those that come with the profile, in the order in which they are delivered.
constexpr Configuration Configurations[] = {
    {"GAME_CONFIG", HandTo<ZGameManager>, &ZNotice::ConfigGame},
    {"EVENT_CONFIG", HandTo<ZEventManager>, &ZNotice::ConfigEvent},
    {"IAP_CONFIG", HandTo<ZIAPManager>, &ZNotice::ConfigIAP},
};

std::string HashKey(std::string_view key) { return CUserCache::GetSubID().append(key) + "_Hash"; }
std::string DataKey(std::string_view key) { return CUserCache::GetSubID().append(key) + "_Data"; }

// After a refusal, so that the lobby asks again for all that somebody waits for.
void NoteAsChanged() {
    const ZServerManager* hub = ZServerManager::Instance();
    const ZUserProfile* player = ZUserProfile::Instance();
    if (!hub || !player) return;
    for (const Configuration& configuration : Configurations) {
        if (hub->GetOnlineParamater(configuration.key)) player->Notice().*configuration.hasChanged = 1;
    }
}

// The copy that has come, which the device keeps; or else the one that it has kept.
Json Freshest(std::string_view key, const Json& entry) {
    const Json* document = engine::Find(entry, "d");
    if (!document || document->is_null()) return {{"d", CUserCache::GetCustomData(DataKey(key))}};
    const std::string text = engine::WriteJson(*document);
    // The hash comes last: it vouches for the text.
    CUserCache::SetCustomData(DataKey(key), text);
    CUserCache::SetCustomData(HashKey(key), engine::Get<std::string>(entry, "h"));
    engine::JsonObject fresh = entry.get_object();
    fresh["d"] = text;
    return fresh;
}

// What those get who wait for an entry. The mailbox and the letter for help read the game's without asking.
ZResponse Receive(std::string_view key, const Json& entry) {
    ZResponse response;
    response.Data = std::make_shared<const Json>(Freshest(key, entry));
    const ZServerManager* hub = ZServerManager::Instance();
    if (hub && key == "GAME_CONFIG") {
        if (auto* mailbox = hub->Manager<ZEmailManager>()) mailbox->UpdateNewsEmail(*response.Data);
        hub->CustomerServices().LoadData(*response.Data);
    }
    return response;
}

}  // namespace

void ZOnlineParam::GetOnlineConfig(std::string id, Completion callback, bool isFlushNow) {
    mID = std::move(id);
    if (callback && std::ranges::count(mCompletions, callback) == 0)
        mCompletions.push_back(std::move(callback));
    ZAccount::Instance()->AddOnlineAction(EOnlineAction::GetOnlineConfig,
                                          {{"key", mID}, {"hash", CUserCache::GetCustomData(HashKey(mID))}});
    if (isFlushNow) Flush();
}

// With nothing to send the session would answer at once, in place of the server that was asked before.
void ZOnlineParam::Flush() {
    ZAccount* account = ZAccount::Instance();
    if (account->HasWaitingActions()) account->FlushAction({this, &ZOnlineParam::_OnServerRequestComplete});
}

void ZOnlineParam::Clear() {
    mID.clear();
    mCompletions.clear();
}

void ZOnlineParam::_OnServerRequestComplete(bool) {
    const std::shared_ptr<ZResponse> answer = ZAccount::Instance()->LastFlushActionResponse;
    if (answer && !answer->IsSuccess()) NoteAsChanged();
    const Json* entries = answer && answer->IsSuccess() ? answer->ProfilePart("OnlineConfig") : nullptr;
    if (!entries || !engine::Find(*entries, mID)) Clear();
    if (!entries) return;

    std::vector<std::string> keys;
    for (const Configuration& configuration : Configurations) keys.emplace_back(configuration.key);
    if (!mID.empty() && std::ranges::count(keys, mID) == 0) keys.push_back(mID);
    for (const std::string& key : keys) {
        if (const Json* entry = engine::Find(*entries, key)) Deliver(key, Receive(key, *entry));
    }
}

void ZOnlineParam::Deliver(std::string_view key, const ZResponse& response) {
    const ZServerManager* hub = ZServerManager::Instance();
    ZOnlineParam* request = hub ? hub->GetOnlineParamater(key) : nullptr;
    if (!request) return;
    // Free before it calls: a completion may ask again.
    const std::vector<Completion> waiting = std::move(request->mCompletions);
    request->Clear();
    for (const Completion& completion : waiting) completion(response);
}

void ZOnlineParam::FillLocalConfigHash(engine::JsonObject& configHash) {
    for (const Configuration& configuration : Configurations) {
        configHash[configuration.key] = CUserCache::GetCustomData(HashKey(configuration.key));
    }
}

void ZOnlineParam::DeliverAtLoad(const Json& onlineConfig) {
    for (const Configuration& configuration : Configurations) {
        const Json* entry = engine::Find(onlineConfig, configuration.key);
        if (entry) configuration.handOver(Receive(configuration.key, *entry));
    }
}
