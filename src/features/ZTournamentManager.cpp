/*
 * Requests the tournament overview and holds one shared mark that it needs to be asked for again.
 * Sending the request leaves the mark alone; it changes only through the Remind and JustUpdated
 * methods.
 */
#include "features/ZTournamentManager.h"

#include "engine/Singleton.h"
#include "session/OnlineActionTypes.h"

#include <boost/json.hpp>

namespace {

// Kept outside the manager because static methods use it, without an instance at hand.
struct OverviewMark : engine::Singleton<OverviewMark> {
    bool isSet = false;
};

}  // namespace

void ZTournamentManager::OnTournamentLoadGeneralInfo(ServerAnswered completion) {
    AskServer(EOnlineAction::TournamentgGeneralInfo, {}, std::move(completion));
}

void ZTournamentManager::RemindUpdateTournamentGeneral() { OverviewMark::Instance()->isSet = true; }
void ZTournamentManager::JustUpdatedTournamentGeneral() { OverviewMark::Instance()->isSet = false; }
bool ZTournamentManager::IsNeedUpdateTournamentGeneral() { return OverviewMark::Instance()->isSet; }
