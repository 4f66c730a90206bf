/*
 * Lets the player pick a team for an attack in the guild war and starts the match. The base class
 * does the picking, with the mode, the panel name and the two cache functions given to the
 * constructor.
 */
#include "ui/screens/war/CGuildWarAttackTeamSelection2DPanel.h"

#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "data/CUserCache.h"
#include "session/OnlineActionTypes.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/dialogs/Dialogs.h"

#include <boost/json.hpp>

CGuildWarAttackTeamSelection2DPanel::CGuildWarAttackTeamSelection2DPanel()
    : StormTeamSelection({VORN::EGameMode::GuildWar, "GuildWarPanel", CUserCache::GetGuildWarTeamAttack,
                          CUserCache::SetGuildWarTeamAttack}) {}

void CGuildWarAttackTeamSelection2DPanel::_OnClickYes() {
    // The target must be in the cache before this screen is used. Members a, b and c are sent as
    // "a_b_c".
    Start(EOnlineAction::GuildWarMatchStart,
          {{"targetIndex", CUserCache::GetGuildWarSelectedTargetIndex()},
           {"attackChars", engine::Join(Team(), "_")}},
          "GWMatchData");
}

void CGuildWarAttackTeamSelection2DPanel::Refuse(const Answer& answer) {
    constexpr int IsFought = 4092, NothingToWin = 4093;
    // Both codes lead back to the previous screen after one message; other errors are left to the
    // base class.
    if (answer.Error != IsFought && answer.Error != NothingToWin) return StormTeamSelection::Refuse(answer);
    Dialogs::Refuse("_g_titleGWUserIsFighting", CLanguageManager::LoadKey("_g_contentGWUserIsFighting"),
                    Own(&CGuildWarAttackTeamSelection2DPanel::OnClickBack));
}
