#include "ui/screens/war/CGuildWarAttackTeamSelection2DPanel.h"

#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "data/CUserCache.h"
#include "match/MatchRecords.h"
#include "session/connection/ZResponse.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/teams/StartedMatch.h"

#include <boost/json.hpp>

ZGeneralInfo::TeamSize CGuildWarAttackTeamSelection2DPanel::Size() const {
    return CDataManager::Instance()->GeneralInfo().AssaultV2;
}

PickedTeam::IDs CGuildWarAttackTeamSelection2DPanel::LastTeam() const {
    return CUserCache::GetGuildWarTeamAttack();
}

void CGuildWarAttackTeamSelection2DPanel::_OnClickYes() {
    Start(EOnlineAction::GuildWarMatchStart,
          {{"targetIndex", CUserCache::GetGuildWarSelectedTargetIndex()},
           {"attackChars", engine::Join(Team(), "_")}},
          "GWMatchData");
}

const MatchRecord* CGuildWarAttackTeamSelection2DPanel::Prepare(const engine::Json& match) {
    const std::optional<StartedMatch> started = StartedMatch::Read(match);
    if (!started || started->team.empty()) return nullptr;
    CUserCache::SetGameMode(VORN::EGameMode::GuildWar);
    CUserCache::SetGuildWarTeamAttack(started->team);
    CDataManager* data = CDataManager::Instance();
    data->LoadAssaultV2MatchInfo(started->id, started->seed, started->team, started->me, started->target);
    return data->AssaultV2MatchInfo.get();
}

void CGuildWarAttackTeamSelection2DPanel::Refuse(const Answer& answer) {
    constexpr int NotEnoughTickets = 4090, NoProfile = 4091, IsFought = 4092, NothingToWin = 4093;
    if (answer.Error == IsFought || answer.Error == NothingToWin) {
        return Dialogs::Tell("_g_titleGWUserIsFighting",
                             CLanguageManager::LoadKey("_g_contentGWUserIsFighting"),
                             Own(&CGuildWarAttackTeamSelection2DPanel::OnClickBack));
    }
    Dialogs::ShowRefusal(answer, {{NotEnoughTickets, "_main_contentNotEnoughTicket"},
                                  {NoProfile, "_as_contentMissingAssaultProfile"}});
}

void CGuildWarAttackTeamSelection2DPanel::OnClickBack() { ShowPanel("GuildWarPanel"); }
