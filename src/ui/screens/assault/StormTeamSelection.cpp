/*
 * Turns the server's answer to an attack on somebody's bases into a match record, and words the
 * refusals. What differs between the kinds of attack comes from mKind. Nothing is stored until the
 * answer has been read and holds a team.
 */
#include "ui/screens/assault/StormTeamSelection.h"

#include "data/CUserCache.h"
#include "match/MatchRecords.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/teams/StartedMatch.h"

ZGeneralInfo::TeamSize StormTeamSelection::Size() const {
    return CDataManager::Instance()->GeneralInfo().AssaultV2;
}

const MatchRecord* StormTeamSelection::Prepare(const engine::Json& match, const Answer& /*answer*/) {
    const std::optional<StartedMatch> started = StartedMatch::Read(match);
    if (!started || started->team.empty()) return nullptr;
    CUserCache::SetGameMode(mKind.mode);
    mKind.keepTeam(started->team);
    CDataManager* data = CDataManager::Instance();
    data->LoadAssaultV2MatchInfo(started->id, started->seed, started->team, started->me, started->target);
    // The record stays with CDataManager; the caller gets a plain pointer to it.
    return data->AssaultV2MatchInfo.get();
}

void StormTeamSelection::Refuse(const Answer& answer) {
    constexpr int NotEnoughTickets = 4090, NoProfile = 4091;
    // In each entry the content's key comes before the title's.
    Dialogs::ShowRefusal(answer,
                         {{NotEnoughTickets, "_main_contentNotEnoughTicket", "_main_titleNotEnoughTicket"},
                          {NoProfile, "_as_contentMissingAssaultProfile", "_as_titleMissingAssaultProfile"}});
}

void StormTeamSelection::OnClickBack() { ShowPanel(mKind.home); }
