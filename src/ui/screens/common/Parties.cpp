#include "ui/screens/common/Parties.h"

#include "core/web/HttpStatus.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "match/CGameplayConfig.h"
#include "match/MatchRecords.h"
#include "match/modes/campaign/CCampaignMode.h"
#include "model/heroes/HeroTypes.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/audio/CAudioManager.h"
#include "session/connection/ZResponse.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/dialogs/Dialogs.h"

using CLanguageManager::LoadKey;

namespace Parties {

namespace {

// What a battle has places for.
constexpr int MostHeroes = 3, MostPets = 2;
constexpr int ServerBusy = 409;

const engine::Json* ObjectAt(const engine::Json& data, std::string_view key) {
    const engine::Json* found = engine::Find(data, key);
    return found && engine::IsObject(*found) ? found : nullptr;
}

// The higher, the further in front.
float FormationOf(const std::string& id) {
    const auto info = CDataManager::Instance()->GetCharacterInfo(id);
    return info ? info->Formation() : 0;
}

}  // namespace

int Count() {
    const auto config = CDataManager::Instance()->GameplayConfig();
    return std::max(config ? config->NumOfPartiesForAP : 0, 1);
}

int SelectedIndex() { return std::clamp(CUserCache::GetCampaignTeamPartyIndex(), 0, Count() - 1); }

Members Load(int index) {
    Members party;
    int heroPlaces = MostHeroes, petPlaces = MostPets;
    for (const std::string& id : CUserCache::GetCampaignTeamParty(index)) {
        if (!ZUserProfile::Instance()->GetCharacter(id) || std::ranges::count(party, id) > 0) continue;
        int& places = IsHeroID(id) ? heroPlaces : petPlaces;
        if (--places >= 0) party.push_back(id);
    }
    return party;
}

void Save(const Members& party, int index) {
    CUserCache::SetCampaignTeamParty(party, index);
    CUserCache::SetCampaignTeamPartyIndex(index);
}

void Join(Members& party, const std::string& id) {
    const auto standsBehind = [&](const std::string& other) { return FormationOf(other) < FormationOf(id); };
    party.insert(std::ranges::find_if(party, standsBehind), id);
}

Members HeroesOf(const Members& party) {
    Members heroes;
    std::ranges::copy_if(party, std::back_inserter(heroes), IsHeroID);
    return heroes;
}

Members PetsOf(const Members& party) {
    Members pets;
    std::ranges::remove_copy_if(party, std::back_inserter(pets), IsHeroID);
    return pets;
}

void RequestBattle(int nodeID, const Members& party,
                   engine::Callback<int, const ZClientV2::ZResponse*> answered) {
    CCampaignMode::OnCampaignRequestMatch(nodeID, HeroesOf(party), PetsOf(party), std::move(answered));
}

void TellOfFailure(int errCode, std::string_view closeKey) {
    if (errCode == ServerBusy) return Dialogs::Tell("_main_ServerBusy", LoadKey("_main_SeverBusyInfo"));
    if (errCode == HttpTimeOut) return Dialogs::Tell("_main_TimeOut", LoadKey("_main_TimeOutInfo"));
    Dialogs::TellWithButton("_main_TimeOut", LoadKey("_main_txtErrorCallCustomerSupport"), closeKey);
}

void EnterBattle(int nodeID, const Members& party, const ZClientV2::ZResponse& answer) {
    if (!answer.Data) return;
    const engine::Json& data = *answer.Data;
    const engine::Json* matchID = engine::Find(data, "_id");
    const engine::Json* seedValue = engine::Find(data, "seed");
    const std::optional<int> seed = seedValue ? engine::As<int>(*seedValue) : std::nullopt;
    if (!matchID || !seed) return;

    if (const engine::Json* changes = ObjectAt(data, "profile"))
        ZUserProfile::Instance()->UpdateProfile(*changes);
    CAudioManager::Instance()->StopMusic2D(true);
    CUserCache::SetCampaignTeamAttack(party);
    CDataManager* tables = CDataManager::Instance();
    tables->LoadCampaignMatchInfo(engine::Text(*matchID), *seed, nodeID, party, ObjectAt(data, "extra"));
    if (!tables->CampaignMatchInfo->NodeInfo) return;

    CUxManager::Instance()->ShowLoading();
    CUxManager::Instance()->SwitchPlayScene(tables->CampaignMatchInfo->NodeInfo->SceneID);
}

}  // namespace Parties
