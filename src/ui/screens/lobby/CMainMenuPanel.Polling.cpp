/*
 * Spreads the lobby's recurring work over the frames, so that at most one job runs in each.
 * RunNextJob marks the jobs whose turn the frame counter has reached and runs the first marked one
 * in the order of the table; the rest keep their marks in mDueJobs for later frames. Some jobs
 * only refresh the screen or build portraits, others ask the server, and the answers about guild
 * war and tournament arrive in the free functions.
 */
#include "ui/screens/lobby/CMainMenuPanel.h"

#include "core/CGameUtility.Text.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "engine/widgets/Label.h"
#include "features/ZEventManager.h"
#include "features/ZGuildManager.h"
#include "features/ZIAPManager.h"
#include "features/ZTournamentManager.h"
#include "features/chat/ZChatManager.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "model/tournament/ZTournament.h"
#include "presentation/pools/CPoolerManager.h"
#include "session/ZGameManager.h"
#include "session/ZServerConfig.h"
#include "session/ZServerManager.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/Screens.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/lobby/LobbyModes.h"

using ZClientV2::ZResponse;

namespace {

// Wrapping here keeps the counter far from overflow. As 10,000,000 is no multiple of 15, the gap
// between two runs of a job may differ once at the wrap.
constexpr int FrameCountLimit = 10'000'000;
// So many portraits are built ahead for the screens of heroes.
constexpr int SparePortraits = 25;

void _OnLoadGuildWarComplete(const ZResponse* answer) {
    if (answer && answer->IsSuccess()) ZGuildManager::JustUpdatedGuildWar();
}

void _OnTournamentLoadGeneralInfoComplete(const ZResponse* answer) {
    const engine::Json* document = answer && answer->IsSuccess() ? answer->ProfileDocument() : nullptr;
    if (!document) return;
    ZTournament::Instance()->LoadJSONGeneral(*document);
    ZTournamentManager::JustUpdatedTournamentGeneral();
}

void LeaveToTheOtherDevice() {
    ZServerManager::Instance()->LogoutSDK();
    ZServerManager::ReturnToStart();
}

}  // namespace

// Due whenever the count of frames leaves `phase` of `period`.
struct CMainMenuPanel::Job {
    // The phase must be below the period, or the remainder never equals it and the job never runs.
    int period, phase;
    void (CMainMenuPanel::*run)();
    bool needsConfiguration = false;
};

// At count 15 both the leaderboard and the portraits fall due: the leaderboard runs in that frame,
// the portraits in the next. Without the server configuration the leaderboard is passed over but
// stays marked, and the portraits run at once.
void CMainMenuPanel::RunNextJob() {
    // The most urgent first.
    static constexpr Job Jobs[] = {
        {15, 3, &CMainMenuPanel::_LoadGuildWarEndTime}, {42, 15, &CMainMenuPanel::_UpdateLeaderboard, true},
        {42, 15, &CMainMenuPanel::_LoadPrefab},         {54, 9, &CMainMenuPanel::_RefreshNoti},
        {180, 72, &CMainMenuPanel::_LoadOnlineConfig},  {180, 72, &CMainMenuPanel::_CheckSameAccountLogin},
        {450, 240, &CMainMenuPanel::_LoadTournament},
    };
    for (size_t index = 0; index < std::size(Jobs); ++index) {
        // A mark is a single bit, so a job that falls due again before its turn still runs once.
        if (mCountFrame % Jobs[index].period == Jobs[index].phase) mDueJobs.set(index);
    }
    mCountFrame = (mCountFrame + 1) % FrameCountLimit;
    for (size_t index = 0; index < std::size(Jobs); ++index) {
        if (!mDueJobs[index] || (Jobs[index].needsConfiguration && !ZServerConfig::Instance())) continue;
        mDueJobs.reset(index);
        return (this->*Jobs[index].run)();
    }
}

void CMainMenuPanel::_LoadGuildWarEndTime() {
    const int seconds = Lobby::GuildWarSecondsLeft();
    const engine::Bound<> countdown = engine::Need(Building("GuildWar"), "//EndTime");
    countdown.Show(seconds > 0);
    if (seconds > 0) {
        engine::Need<engine::Label>(countdown, "Text")->SetText(CGameUtility::ConvertTime(seconds, false));
    } else if (ZGuildManager::IsNeedUpdateGuildWar()) {
        // Set before the request goes out and again on success. The job comes back every 15 frames
        // and must not ask anew while the answer is under way.
        ZGuildManager::JustUpdatedGuildWar();
        ZServerManager::Find<ZGuildManager>()->GetGuild(_OnLoadGuildWarComplete);
    }
}

void CMainMenuPanel::_LoadPrefab() {
    constexpr std::string_view Portrait = "SampleHeroV2";
    CPoolerManager* pool = CPoolerManager::Instance();
    // One portrait for each run, so the cost of filling the pool is spread out.
    if (pool->CountFreeUx(Portrait) < SparePortraits) pool->Return(pool->CreateUx(Portrait));
}

void CMainMenuPanel::_RefreshNoti() {
    engine::Need(Building("Campaign"), "//Notification").Show(CUserCache::GetCastleHistoryNoti());
    for (const Lobby::Mode& mode : Lobby::Modes()) {
        engine::Need(Building(mode.name), "//Notification").Show(Lobby::IsOpen(mode) && mode.hasNews());
    }
}

// Each asks only for what the server has marked as changed.
void CMainMenuPanel::_LoadOnlineConfig() {
    ZServerManager::Find<ZGameManager>()->Refresh(false, false);
    ZServerManager::Find<ZEventManager>()->Refresh(false, false);
    ZServerManager::Find<ZIAPManager>()->Refresh(false, false);
    ZServerManager::Instance()->Flush();
}

void CMainMenuPanel::_CheckSameAccountLogin() {
    // The flag keeps the dialog from opening every time the job runs; OnEnter clears it, so each
    // visit to the lobby can warn once.
    if (!ZServerManager::Find<ZChatManager>()->IsSameAccountLogin || mIsSameAccountLoginShowed) return;
    mIsSameAccountLoginShowed = true;
    Dialogs::Tell("_main_titleAlreadyLogin", CLanguageManager::LoadKey("_main_contentAlreadyLogin"),
                  LeaveToTheOtherDevice);
}

void CMainMenuPanel::_LoadTournament() {
    // Either a notice in the profile or the manager's own need is enough to load.
    if (Me().Notice().Tournament <= 0 && !ZTournamentManager::IsNeedUpdateTournamentGeneral()) return;
    ZTournamentManager::JustUpdatedTournamentGeneral();
    ZServerManager::Find<ZTournamentManager>()->OnTournamentLoadGeneralInfo(
        _OnTournamentLoadGeneralInfoComplete);
}
