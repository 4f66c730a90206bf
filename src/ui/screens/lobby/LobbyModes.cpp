/*
 * Lists the buildings of the village and tells for each whether it is open and whether its badge
 * should show. Each row of the table carries its own test, so a screen can go through Modes()
 * without telling the modes apart. The tests read the player's profile when they are called and
 * keep nothing, so the answers change with tickets, notices and server time.
 */
#include "ui/screens/lobby/LobbyModes.h"

#include "engine/Numbers.h"
#include "model/account/Currencies.h"
#include "model/assault/ZAssaultV2.h"
#include "model/guild/ZGuild.h"
#include "model/guild/ZGuildWar.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZServerConfig.h"
#include "session/ZTimeManager.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/screens/common/Lobby.h"

using ZTimeManager::GetServerTimeNow;

namespace Lobby {

namespace {

bool CanUse(int tickets, std::string_view blockName) {
    return tickets >= 1 && Me().CurrencyBlock().GetBlockTime(blockName) < GetServerTimeNow();
}

bool HasAssaultNews() {
    const ZAssaultV2& assault = Me().AssaultV2();
    // An ended league is news at any rank, but a usable ticket counts only from rank 2 on.
    return Me().Notice().AssaultHistory == 1 || assault.LeagueEndTime < GetServerTimeNow() ||
           (assault.LeagueRank >= 2 && CanUse(Me().AssaultTicket(), "ArenaTicket"));
}

bool HasCrusadeNews() { return CanUse(Me().CrusadeTicket(), "CrusadeTicket"); }

bool HasGuildWarNews() {
    const auto& member = Me().GuildWar().MyInfo;
    // A player without a record in this war counts as having something to do there; one with a
    // record needs a ticket left.
    return GuildWarSecondsLeft() > 0 && (!member || member->Ticket > 0);
}

bool HasBossNews() {
    const ZServerConfig* config = ZServerConfig::Instance();
    const bool isReady = IsInGuild() && Me().Guild().Boss.IsEnable;
    if (!config || !isReady || !CanUse(Me().BossTicket(), "BossTicket")) return false;
    const ZServerConfig::PackageTime* open = config->GetCurrentBossPackagePack();
    return open && CDataManager::Instance()->GetBossPackageInfo(open->Pack);
}

bool HasArenaNews() { return Me().Notice().PKHistory == 1 || Me().Notice().Tournament == 1; }

bool HasRobberyNews() {
    return Me().Notice().RobberyHistory == 1 || CanUse(Me().RobberyTicket(), "RobberyTicket");
}

constexpr Mode AllModes[] = {
    {"Assault", "Unlock_Assault", "AssaultV2Panel", HasAssaultNews},
    {"Crusade", "Unlock_Crusade", "CrusadePanel", HasCrusadeNews},
    {"GuildWar", "Unlock_GuildWar", "GuildWarPanel", HasGuildWarNews},
    {"Boss", "Unlock_Boss", "BossPanel", HasBossNews},
    {"PK", "Unlock_Arena", "ArenaV1Panel", HasArenaNews},
    {"Robbery", "Unlock_Robbery", "RobberyPanel", HasRobberyNews},
};

}  // namespace

std::span<const Mode> Modes() { return AllModes; }

int RequiredLevel(const Mode& mode) {
    constexpr int OutOfReach = 99;
    // A missing row keeps a mode shut below level 99, while Lobby::IsLocked treats the same case
    // as open.
    return UnlockLevel(mode.unlockID).value_or(OutOfReach);
}

bool IsOpen(const Mode& mode) { return Me().Level() >= RequiredLevel(mode); }

int GuildWarSecondsLeft() {
    const ZGuild::WarInfo& war = Me().Guild().War;
    // Whoever leaves a guild still has the record of its war.
    if (!IsInGuild() || war._ID.empty() || war.State != "playing") return 0;
    // Times are in milliseconds. 90,500 left gives 90, and 900 gives 0, so the news of the war
    // ends within its last second; a time gone by gives 0 too.
    return std::max(engine::Saturate<int>((war.EndTime - GetServerTimeNow()) / 1000), 0);
}

}  // namespace Lobby
