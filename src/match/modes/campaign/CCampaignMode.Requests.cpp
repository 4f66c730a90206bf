/*
 * Asks the server to begin a campaign battle and reports its end, both as forms sent to one
 * address and told apart by "method". Both requests are static and touch no running mode; their
 * results go to CDataManager or the player's profile first and then to the caller's callback. A
 * callback therefore finds the stored data already up to date.
 */
#include "match/modes/campaign/CCampaignMode.h"

#include "model/Reading.Answers.h"
#include "model/profile/ZUserProfile.h"
#include "model/tasks/ZNotification.h"
#include "session/ZAccount.h"
#include "session/connection/GameService.h"
#include "session/connection/ZGMManagerClient.h"
#include "session/connection/ZResponse.h"
#include "tables/CDataManager.h"

using engine::Json;
using Reading::ObjectAt;
using ZClientV2::ZGMManagerClient;
using ZClientV2::ZResponse;

namespace {

// The completion belongs to the client, so that an answer is taken in even when the asker is gone.
template <class Completion>
void AskForMatch(ZClientV2::FormData payload, Completion completion) {
    GameService::Ask("/match", std::move(payload), {ZGMManagerClient::GetInstance(), std::move(completion)});
}

// Makes a shared value of its own from a part of the answer; a missing part becomes null.
engine::SharedJson Keep(const Json* value) { return value ? engine::Share(*value) : nullptr; }

// What the enemies will drop.
engine::SharedJson GetPreReward(const ZResponse& answer) {
    const Json* profile = answer.Data ? ObjectAt(*answer.Data, "profile") : nullptr;
    return Keep(profile ? ObjectAt(*profile, "PreReward") : nullptr);
}

// Without an answer the callback gets GMNotFound and no data. Otherwise the drops are stored even
// when they are null, so those of an earlier battle cannot stay behind. An answer whose data
// cannot be decoded is withheld, but its error code is still passed on.
void _OnRequestCampaignMatchComplete(const ZResponse* answer, const CCampaignMode::MatchCallback& callback) {
    if (!answer) return callback(static_cast<int>(ZGMManagerClient::GMErrorCode::GMNotFound), nullptr);
    CDataManager::Instance()->CampaignPreReward = GetPreReward(*answer);
    callback(answer->Error, answer->DecodeDataAsDic() ? answer : nullptr);
}

void ApplyResult(const Json& changes, ZUserProfile& player) {
    player.UpdateProfile(changes);
    // Without a reward, that of an earlier battle must not be shown.
    std::vector<engine::SharedJson>& rewards = player.ListRewardJson();
    // The list may be empty, and front() needs an entry. Only that first entry is replaced; a null
    // in it means no reward.
    if (rewards.empty()) rewards.emplace_back();
    rewards.front() = Keep(ObjectAt(changes, "RewardInfo"));
    ZAccount::Instance()->Notification().ParseJSON(changes);
}

// The profile is changed before the callback runs, so a result screen can read the new values. A
// success without data is handed on as null, just like no answer, while a failed answer is passed
// through so that the caller can read its error.
void _OnCampaignEndComplete(const ZResponse* answer, const CCampaignMode::EndCallback& callback) {
    const Json* changes = answer ? answer->ProfileDocument() : nullptr;
    if (changes && ZUserProfile::Instance()) ApplyResult(*changes, *ZUserProfile::Instance());
    const bool isEmpty = answer && answer->IsSuccess() && !answer->DecodeDataAsDic();
    callback(isEmpty ? nullptr : answer);
}

}  // namespace

// The IDs travel as one text, joined by commas: "h26" and "h1" become "h26,h1". The callback is
// captured by value, because the answer comes after this function has returned.
void CCampaignMode::OnCampaignRequestMatch(int nodeID, std::span<const std::string> selectedHeroes,
                                           std::span<const std::string> selectedPets,
                                           MatchCallback callback) {
    AskForMatch({{"method", "campaign_begin"},
                 {"nodeId", engine::ToText(nodeID)},
                 {"selectedHero", engine::Join(selectedHeroes, ",")},
                 {"selectedPet", engine::Join(selectedPets, ",")}},
                [callback](const ZResponse* answer) { _OnRequestCampaignMatchComplete(answer, callback); });
}

// The result is always sent as "1", so this must be called for won battles only; the quality of
// the win is in the star count.
void CCampaignMode::OnCampaignEnd(const std::string& matchID, const std::string& replayID, int star,
                                  EndCallback callback) {
    AskForMatch({{"method", "campaign_end"},
                 {"matchID", matchID},
                 {"replayID", replayID},
                 {"result", "1"},
                 {"star", engine::ToText(star)}},
                [callback](const ZResponse* answer) { _OnCampaignEndComplete(answer, callback); });
}
