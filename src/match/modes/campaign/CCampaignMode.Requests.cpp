#include "match/modes/campaign/CCampaignMode.h"

#include "model/profile/ZUserProfile.h"
#include "model/tasks/ZNotification.h"
#include "session/ZAccount.h"
#include "session/ZGMManagerClient.h"
#include "session/ZResponse.h"
#include "session/ZTimeManager.h"
#include "tables/CDataManager.h"

using engine::Json;
using ZClientV2::ZGMManagerClient;
using ZClientV2::ZResponse;
using GMResponse = ZGMManagerClient::GMResponse;
using GMErrorCode = ZGMManagerClient::GMErrorCode;

namespace {

// The caller's callback travels with the request, so that an answer is taken in even when he is gone.
template <class Callback>
void Send(ZClientV2::FormData payload, void (*completion)(const GMResponse&), Callback callback) {
    const auto request = std::make_shared<ZGMManagerClient::GMRequest>();
    request->RequestPath = "/match";
    request->Payload = std::move(payload);
    request->Callback = completion;
    request->CustomData = std::make_shared<Callback>(std::move(callback));
    ZGMManagerClient::GetInstance()->AddRequest(request);
}

template <class Callback>
const Callback& CallbackOf(const GMResponse& response) {
    return *std::static_pointer_cast<Callback>(response.Request->CustomData);
}

// None unless it is an object.
const Json* ObjectAt(const Json* parent, std::string_view key) {
    const Json* found = parent ? engine::Find(*parent, key) : nullptr;
    return found && engine::IsObject(*found) ? found : nullptr;
}

engine::SharedJson Keep(const Json* value) { return value ? engine::Share(*value) : nullptr; }

engine::SharedJson GetPreReward(const Json* data) {
    return Keep(ObjectAt(ObjectAt(data, "profile"), "PreReward"));
}

void _OnRequestCampaignMatchComplete(const GMResponse& response) {
    const auto& callback = CallbackOf<CCampaignMode::MatchCallback>(response);
    if (response.ErrorCode != GMErrorCode::Success) return callback(static_cast<int>(response.ErrorCode), nullptr);
    const std::shared_ptr<ZResponse> answer = ZResponse::Parse(response.Response);
    if (!answer) return callback(static_cast<int>(GMErrorCode::UnknowError), nullptr);
    CDataManager::Instance()->CampaignPreReward = GetPreReward(answer->Data.get());
    callback(answer->Error, answer->DecodeDataAsDic() ? answer.get() : nullptr);
}

void ApplyResult(const Json& changes, ZUserProfile& player) {
    player.UpdateProfile(changes);
    // Never the reward of an earlier battle.
    std::vector<engine::SharedJson>& rewards = player.ListRewardJson();
    if (rewards.empty()) rewards.emplace_back();
    rewards.front() = Keep(ObjectAt(&changes, "RewardInfo"));
    ZAccount::Instance()->Notification().ParseJSON(changes);
}

void _OnCampaignEndComplete(const GMResponse& response) {
    const bool hasArrived = response.ErrorCode == GMErrorCode::Success;
    const std::shared_ptr<ZResponse> answer = hasArrived ? ZResponse::Parse(response.Response) : nullptr;
    const bool hasData = answer && answer->DecodeDataAsDic();
    if (hasData) {
        ZTimeManager::SyncOnlineTime(*answer);
        const Json* changes = ObjectAt(ObjectAt(answer->Data.get(), "profile"), "m_Data");
        if (changes && ZUserProfile::Instance()) ApplyResult(*changes, *ZUserProfile::Instance());
    }
    const bool tellsAnything = hasData || (answer && !answer->IsSuccess());
    CallbackOf<CCampaignMode::EndCallback>(response)(tellsAnything ? answer.get() : nullptr);
}

}  // namespace

void CCampaignMode::OnCampaignRequestMatch(int nodeID, std::span<const std::string> selectedHeroes,
                                           std::span<const std::string> selectedPets, MatchCallback callback) {
    Send({{"method", "campaign_begin"},
          {"nodeId", engine::ToText(nodeID)},
          {"selectedHero", engine::Join(selectedHeroes, ",")},
          {"selectedPet", engine::Join(selectedPets, ",")}},
         _OnRequestCampaignMatchComplete, std::move(callback));
}

void CCampaignMode::OnCampaignEnd(const std::string& matchID, const std::string& replayID, int star,
                                  EndCallback callback) {
    Send({{"method", "campaign_end"},
          {"matchID", matchID},
          {"replayID", replayID},
          {"result", "1"},
          {"star", engine::ToText(star)}},
         _OnCampaignEndComplete, std::move(callback));
}
