#include "ui/screens/assault/AssaultTeamPanels.h"

#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "data/CUserCache.h"
#include "match/MatchRecords.h"
#include "model/assault/ZAssaultV2.h"
#include "model/profile/ZUserProfile.h"
#include "session/connection/ZResponse.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/assault/CAssaultV2MainPanel.h"
#include "ui/screens/assault/CAssaultV2Panel.h"
#include "ui/screens/lobby/Lobby.h"
#include "ui/screens/teams/StartedMatch.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;

namespace {

constexpr std::string_view Home = "AssaultV2Panel";
constexpr int SeasonIsOver = 500, NotEnoughTickets = 4090, NoProfile = 4091;
constexpr int BaseMissing[] = {4090, 4091};

ZGeneralInfo::TeamSize TeamSize() { return CDataManager::Instance()->GeneralInfo().AssaultV2; }

}  // namespace

ZGeneralInfo::TeamSize CAssaultV2AttackTeamSelection2DPanel::Size() const { return TeamSize(); }

PickedTeam::IDs CAssaultV2AttackTeamSelection2DPanel::LastTeam() const {
    return CUserCache::GetAssaultV2TeamAttack();
}

void CAssaultV2AttackTeamSelection2DPanel::_OnClickYes() {
    Lobby::SaveTutorialCheckPoint("firstAssaultV2Match");
    Start(EOnlineAction::AssaultV2Start,
          {{"targetjid", CUserCache::GetAssaultV2SelectedTargetID()},
           {"attackChars", engine::Join(Team(), "_")}},
          "AS2MatchData");
}

const MatchRecord* CAssaultV2AttackTeamSelection2DPanel::Prepare(const engine::Json& match) {
    const std::optional<StartedMatch> started = StartedMatch::Read(match);
    if (!started || started->team.empty()) return nullptr;
    CUserCache::SetGameMode(VORN::EGameMode::AssaultV2);
    CUserCache::SetAssaultV2TeamAttack(started->team);
    CDataManager* data = CDataManager::Instance();
    data->LoadAssaultV2MatchInfo(started->id, started->seed, started->team, started->me, started->target);
    return data->AssaultV2MatchInfo.get();
}

void CAssaultV2AttackTeamSelection2DPanel::Refuse(const Answer& answer) {
    if (answer.Error != SeasonIsOver) {
        return Dialogs::ShowRefusal(answer, {{NotEnoughTickets, "_main_contentNotEnoughTicket"},
                                             {NoProfile, "_as_contentMissingAssaultProfile"}});
    }
    const auto* assault = CUxManager::Instance()->GetPanel<CAssaultV2Panel>(Home);
    if (assault && assault->MainPanel()) assault->MainPanel()->ForceInit();
    OnClickBack();
}

void CAssaultV2AttackTeamSelection2DPanel::OnClickBack() { ShowPanel(Home); }

bool CAssaultV2DefenseTeamSelection2DPanel::OnLoadBegin() {
    const ZAssaultV2& assault = Me().AssaultV2();
    for (int base = 1; base <= assault.BaseLevel; ++base) {
        if (base == CUserCache::GetAssaultV2SelectedBase()) continue;
        for (const std::string& id : assault.GetDefenderIDs(base)) ListUnavailableID.insert(id);
    }
    SetTeamStructure(ETeam::Team_1, TeamSize());
    return true;
}

bool CAssaultV2DefenseTeamSelection2DPanel::OnLoadSelection() {
    const auto defenders = Me().AssaultV2().GetDefenderIDs(CUserCache::GetAssaultV2SelectedBase());
    ListCharacterTeam(ETeam::Team_1).assign(defenders.begin(), defenders.end());
    return true;
}

// Only a base that is not built yet keeps him here.
void CAssaultV2DefenseTeamSelection2DPanel::_OnClickYes() {
    const auto refused = [this](const Answer& answer) {
        if (std::ranges::count(BaseMissing, answer.Error) == 0) return OnClickBack();
        Dialogs::Tell("_as_titleBaseHasNotUnlock", LoadKey("_as_contentBaseHasNotUnlock"));
    };
    Send(EOnlineAction::AssaultV2SetDefend,
         {{"baseNo", CUserCache::GetAssaultV2SelectedBase()},
          {"heroes", engine::Join(ListCharacterTeam(ETeam::Team_1), "_")}},
         &CAssaultV2DefenseTeamSelection2DPanel::OnClickBack, refused);
}

void CAssaultV2DefenseTeamSelection2DPanel::OnClickBack() { ShowPanel(Home); }
