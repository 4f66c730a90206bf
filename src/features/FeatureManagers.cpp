/*
 * Hands the hub the classes of the online features, one registration for each.
 */
#include "features/FeatureManagers.h"

#include "features/ZArenaLeaderboard.h"
#include "features/ZEventManager.h"
#include "features/ZGuildManager.h"
#include "features/ZIAPManager.h"
#include "features/ZPVPMatching.h"
#include "features/ZTournamentManager.h"
#include "features/cards/ZVCardManager.h"
#include "features/chat/ZChatManager.h"
#include "features/mail/ZEmailManager.h"
#include "features/replays/ZArenaReplayManager.h"
#include "features/replays/ZArenaV2Manager.h"

// The class is passed as a template argument alone, with no object or name beside it, so a further
// manager needs its header above and one line here. Each class is listed once.
void RegisterFeatureManagers() {
    RegisterHubManager<ZEmailManager>();
    RegisterHubManager<ZArenaV2Manager>();
    RegisterHubManager<ZArenaReplayManager>();
    RegisterHubManager<ZChatManager>();
    RegisterHubManager<ZVCardManager>();
    RegisterHubManager<ZGuildManager>();
    RegisterHubManager<ZArenaLeaderboard>();
    RegisterHubManager<ZTournamentManager>();
    RegisterHubManager<ZIAPManager>();
    RegisterHubManager<ZPVPMatching>();
    RegisterHubManager<ZEventManager>();
}
