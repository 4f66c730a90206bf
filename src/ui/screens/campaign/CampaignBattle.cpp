/*
 * Takes a battle from the request to its scene. Request sends the node with the party split into
 * heroes and pets, TellOfFailure turns an error code into a dialog, and Enter uses a good answer.
 * Enter updates the profile and stores the mode, the party and the match before it switches the
 * scene.
 */
#include "ui/screens/campaign/CampaignBattle.h"

#include "core/web/HttpStatus.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "data/CUserCache.h"
#include "match/MatchRecords.h"
#include "match/modes/campaign/CCampaignMode.h"
#include "model/Reading.Answers.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/audio/CAudioManager.h"
#include "session/connection/ZResponse.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/dialogs/Dialogs.h"

using CLanguageManager::LoadKey;
using Reading::ObjectAt;

namespace CampaignBattle {

namespace {

constexpr int ServerBusy = 409;

}  // namespace

void Request(int nodeID, const Parties::Members& party,
             engine::Callback<int, const ZClientV2::ZResponse*> answered) {
    CCampaignMode::OnCampaignRequestMatch(nodeID, Parties::HeroesOf(party), Parties::PetsOf(party),
                                          std::move(answered));
}

void TellOfFailure(int errCode, std::string_view closeKey) {
    // A busy server and a timeout have words of their own; any other code gets the text about
    // customer support, and only there does closeKey matter.
    if (errCode == ServerBusy) return Dialogs::Refuse("_main_ServerBusy", LoadKey("_main_SeverBusyInfo"));
    if (errCode == HttpTimeOut) return Dialogs::Refuse("_main_TimeOut", LoadKey("_main_TimeOutInfo"));
    Dialogs::RefuseWithButton("_main_TimeOut", LoadKey("_main_txtErrorCallCustomerSupport"), closeKey);
}

void Enter(int nodeID, const Parties::Members& party, const ZClientV2::ZResponse& answer) {
    if (!answer.Data) return;
    const engine::Json& data = *answer.Data;
    const engine::Json* matchID = engine::Find(data, "_id");
    const engine::Json* seedValue = engine::Find(data, "seed");
    const std::optional<int> seed = seedValue ? engine::As<int>(*seedValue) : std::nullopt;
    // Checked before anything is changed: an answer without an ID, or with a seed that does not
    // read as an int, leaves the profile, the music and the cache alone.
    if (!matchID || !seed) return;

    if (const engine::Json* changes = ObjectAt(data, "profile")) Me().UpdateProfile(*changes);
    CAudioManager::Instance()->StopMusic2D(true);
    CUserCache::SetGameMode(VORN::EGameMode::Campaign);
    CUserCache::SetCampaignTeamAttack(party);
    CDataManager* tables = CDataManager::Instance();
    tables->LoadCampaignMatchInfo(engine::Text(*matchID), *seed, nodeID, party, ObjectAt(data, "extra"));
    // NodeInfo comes from the load just above and holds the SceneID, so it is tested before the
    // loading screen goes up.
    if (!tables->CampaignMatchInfo->NodeInfo) return;

    CUxManager::Instance()->ShowLoading();
    CUxManager::Instance()->SwitchPlayScene(tables->CampaignMatchInfo->NodeInfo->SceneID);
}

}  // namespace CampaignBattle
