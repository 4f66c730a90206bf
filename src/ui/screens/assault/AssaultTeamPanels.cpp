/*
 * Lets the player choose the team that attacks another's bases, or the one that defends a base of
 * his own. Both panels take the target or the base from CUserCache, where an earlier screen left
 * it, and send the heroes' ids joined by underscores. The attack panel builds on
 * StormTeamSelection and adds its own request and refusal; the defence panel fills the team from
 * the profile and goes back to the assault panel.
 */
#include "ui/screens/assault/AssaultTeamPanels.h"

#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "data/CUserCache.h"
#include "model/assault/ZAssaultV2.h"
#include "model/profile/ZUserProfile.h"
#include "session/OnlineActionTypes.h"
#include "session/connection/ZResponse.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/assault/CAssaultV2MainPanel.h"
#include "ui/screens/assault/CAssaultV2Panel.h"
#include "ui/screens/common/Lobby.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;

namespace {

constexpr std::string_view Home = "AssaultV2Panel";
constexpr int SeasonIsOver = 500;
constexpr int BaseMissing[] = {4090, 4091};

}  // namespace

CAssaultV2AttackTeamSelection2DPanel::CAssaultV2AttackTeamSelection2DPanel()
    : StormTeamSelection({VORN::EGameMode::AssaultV2, Home, CUserCache::GetAssaultV2TeamAttack,
                          CUserCache::SetAssaultV2TeamAttack}) {}

void CAssaultV2AttackTeamSelection2DPanel::_OnClickYes() {
    Lobby::SaveTutorialCheckPoint("firstAssaultV2Match");
    Start(EOnlineAction::AssaultV2Start,
          {{"targetjid", CUserCache::GetAssaultV2SelectedTargetID()},
           {"attackChars", engine::Join(Team(), "_")}},
          "AS2MatchData");
}

// Once the season is over, only a new search finds somebody.
void CAssaultV2AttackTeamSelection2DPanel::Refuse(const Answer& answer) {
    if (answer.Error != SeasonIsOver) return StormTeamSelection::Refuse(answer);
    const auto* assault = CUxManager::Instance()->GetPanel<CAssaultV2Panel>(Home);
    // The assault panel or its main panel may not exist; the player is sent back in either case.
    if (assault && assault->MainPanel()) assault->MainPanel()->ForceInit();
    OnClickBack();
}

bool CAssaultV2DefenseTeamSelection2DPanel::OnLoadBegin() {
    SetButtonGo(EGo::Defense);
    const ZAssaultV2& assault = Me().AssaultV2();
    for (int base = 1; base <= assault.BaseLevel; ++base) {
        // Heroes of the other bases cannot be chosen, but those of this one must stay free: with
        // three bases and base 2 selected, the teams of 1 and 3 are barred.
        if (base == CUserCache::GetAssaultV2SelectedBase()) continue;
        for (const std::string& id : assault.GetDefenderIDs(base)) ListUnavailableID.insert(id);
    }
    SetTeamStructure(ETeam::Team_1, CDataManager::Instance()->GeneralInfo().AssaultV2);
    return true;
}

bool CAssaultV2DefenseTeamSelection2DPanel::OnLoadSelection() {
    const auto defenders = Me().AssaultV2().GetDefenderIDs(CUserCache::GetAssaultV2SelectedBase());
    // The ids are copied, so changes made on the screen leave the profile's own list alone.
    ListCharacterTeam(ETeam::Team_1).assign(defenders.begin(), defenders.end());
    return true;
}

// Only a base that is not built yet keeps him here.
void CAssaultV2DefenseTeamSelection2DPanel::_OnClickYes() {
    const auto refused = [this](const Answer& answer) {
        // Any other refusal leads back just as success does; the two codes for a missing base
        // bring a message and leave the team on the screen.
        if (std::ranges::count(BaseMissing, answer.Error) == 0) return OnClickBack();
        Dialogs::Refuse("_as_titleBaseHasNotUnlock", LoadKey("_as_contentBaseHasNotUnlock"));
    };
    Send(EOnlineAction::AssaultV2SetDefend,
         {{"baseNo", CUserCache::GetAssaultV2SelectedBase()},
          {"heroes", engine::Join(ListCharacterTeam(ETeam::Team_1), "_")}},
         &CAssaultV2DefenseTeamSelection2DPanel::OnClickBack, refused);
}

void CAssaultV2DefenseTeamSelection2DPanel::OnClickBack() { ShowPanel(Home); }
