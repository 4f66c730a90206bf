/*
 * Runs the lobby: the buildings that open game modes, the marks of events, the strongest heroes
 * and the button for video advertisements. OnInit wires buttons and callbacks; OnEnter fills in
 * what depends on the profile, OnVisible resumes payments and brings up the tutorial or
 * promotions, and OnUncovered refreshes locks, marks and the advertisement button. Without a
 * profile OnEnter stops early and the frames do no work. The subscription to EventComplete made in
 * OnEnter ends in OnExit, so the two must stay paired.
 */
#include "ui/screens/lobby/CMainMenuPanel.h"

#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "data/CUserCache.h"
#include "engine/scene/Animator.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/ScrollRect.h"
#include "features/ZEventManager.Events.h"
#include "features/ZPopupManager.h"
#include "model/Reading.h"
#include "model/heroes/ZCharacter.h"
#include "model/profile/ZUserProfile.h"
#include "model/shop/ZShopItemInfo.h"
#include "model/tasks/ZNotification.h"
#include "model/tasks/ZTask.h"
#include "platform/CAdsManager.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "platform/publisher/CIAPManager.h"
#include "presentation/quality/ZAutoQualitySetting.h"
#include "session/OnlineActionTypes.h"
#include "session/ZAccount.h"
#include "session/ZServerConfig.h"
#include "tables/CDataManager.h"
#include "tutorial/CTutorialManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/CRewardPopup.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/campaign/CCampaignMapPanel.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/common/MenuModels.h"
#include "ui/screens/events/CUxEventSwitcher.h"
#include "ui/screens/lobby/LobbyModes.h"

#include <boost/json.hpp>

using engine::Json;
using engine::Label;
using engine::SceneObject;

namespace {

// Each name serves twice: it finds the building in the scene and is the key into an event's icons
// and texts.
constexpr std::string_view ModesWithEvents[] = {"Campaign", "Crusade", "Boss", "Assault", "GuildWar"};
constexpr float AdRetrySeconds = 2;

void ArrangeBar() {
    using enum CHUDPanel::Part;
    CHUDPanel::Arrange({Account, Energy, Gold, Diamond});
    CHUDPanel* bar = CHUDPanel::Find();
    if (!bar) return;
    const bool isTall = ZAutoQualitySetting::GetInstance()->Ratio == "4:3";
    bar->SetActiveBotBar(true);
    bar->PlayAnim(isTall ? "TempDefaultAppear 43" : "TempDefaultAppear");
    bar->ShowAdsButton(true);
}

void OpenMode(const Lobby::Mode& mode) {
    if (!Lobby::Admit(mode.unlockID)) return;
    Lobby::HideTutorial();
    ShowPanel(mode.panel);
}

void OnClickLeaderboard() {
    Lobby::HideTutorial();
    ShowPopup("LeaderboardPopup");
}

// Anybody without a guild is told to join one.
bool AdmitGuildMember() {
    if (Lobby::IsInGuild()) return true;
    Dialogs::Refuse("_g_titleGWJoinGuildFirst", CLanguageManager::LoadKey("_g_contentGWJoinGuildFirst"));
    return false;
}

// The opening is shown once to each account.
std::string_view LookOf(const Lobby::Mode& mode) {
    if (!Lobby::IsOpen(mode)) return "MainMenuPanel_UnlockMode_Lock";
    if (CUserCache::GetLockMainMenu(mode.unlockID)) return "MainMenuPanel_UnlockMode_Default";
    // Asking uses up the opening: the first call for an open mode sets the flag, and later calls
    // get the default look. Call this only when the look is really going to be played.
    CUserCache::SetLockMainMenu(mode.unlockID, true);
    return "MainMenuPanel_UnlockMode_Unlock";
}

// An event whose mark names tasks tells of their rewards: it is over once all are taken.
bool HasMark(const ZEventManager::ZEvent& event) {
    if (!event.DisplayDataMainMenu || !event.IsAvailable()) return false;
    const Json* tasks = engine::Find(*event.DisplayDataMainMenu, "tasks");
    // Without "tasks" the mark lasts as long as the event is available. With it, one task that is
    // done suffices, and IDs the profile does not know are skipped: "a,b" with only b known and
    // done gives a mark.
    return !tasks || std::ranges::any_of(Reading::Texts(*tasks, ','), [](const std::string& id) {
        const std::shared_ptr<ZTask> task = Me().GetTask(id);
        return task && task->IsQuestDone();
    });
}

// The event needs both an icon and a text for this mode. If either is missing the building is left
// untouched, so the mark of an earlier event stays.
void _ShowEvent(SceneObject* building, std::string_view mode, const Json& display) {
    const Json* icons = engine::Find(display, "icon");
    const Json* texts = engine::Find(display, "text");
    const Json* icon = icons ? engine::Find(*icons, mode) : nullptr;
    const Json* text = texts ? engine::Find(*texts, mode) : nullptr;
    if (!icon || !text) return;
    const engine::Bound<> mark = engine::May(building, "//Event");
    engine::May<engine::Image>(mark, "imgEvent")->SetSprite(CUxAssetManager::LoadAvatar(engine::Text(*icon)));
    engine::May<Label>(mark, "Text")->SetText(engine::Plain(engine::Text(*text)));
    mark.Show();
}

void RequestVideo(float waitingSeconds) {
    CAdsManager::Instance()->RequestRewardBasedVideo(ZServerManager::GetVideoAdsRewardUDID(), waitingSeconds);
}

}  // namespace

void CMainMenuPanel::OnInit() {
    mModeScroll = Need<engine::ScrollRect>("Mode");
    mBoard = Need<CUxScrollView>("Mode");
    const auto button = [this](std::string_view mode) { return engine::Need<CUxButton>(Building(mode), ""); };
    // The handler keeps a reference to the mode, so the entries of Lobby::Modes() must outlive the
    // buttons.
    for (const Lobby::Mode& mode : Lobby::Modes()) OnTap(button(mode.name), [&mode] { OpenMode(mode); });
    // These three have more to do.
    OnTap(button("Campaign"), &CMainMenuPanel::OnClickCampaign);
    OnTap(button("GuildWar"), &CMainMenuPanel::OnClickGuildWar);
    OnTap(button("Boss"), &CMainMenuPanel::OnClickBoss);

    Need<CUxEventSwitcher>("Events")->Init(Need("EventButtons"));
    const engine::Bound<> ranks = Need("//Leaderboard/Ranks");
    mPowerStrip.Bind(ranks);
    for (CUxButton* slot : ranks->GetAllBelow<CUxButton>()) OnTap(slot, OnClickLeaderboard);
    CAdsManager::Instance()->SetAdLoadedAction({this, &CMainMenuPanel::AdLoadedAction});
    CAdsManager::Instance()->SetAdRewardedAction({this, &CMainMenuPanel::AdRewardedAction});
}

void CMainMenuPanel::OnEnter() {
    // Clearing before pushing makes the lobby the root of the flow, with no earlier screen behind
    // it to go back to.
    CUxManager::Instance()->ClearFlow();
    CUxManager::Instance()->PushFlow(this);
    if (!ZUserProfile::Instance()) return;
    if (ZServerManager* hub = ZServerManager::Instance()) hub->SetConfig();
    SetEnableScroll(true);
    ArrangeBar();
    // Reads and clears the flag in one step, so that coming back to the lobby does not report the
    // same login again.
    if (std::exchange(ZAccount::Instance()->Notification().DoDailyLogin, false))
        CAnalyticTrackingMethod::_SendAccountLoginAnalyticReport();
    mIsSameAccountLoginShowed = false;
    if (ZEventManager* events = ZServerManager::Find<ZEventManager>())
        events->EventComplete.Add(this, &CMainMenuPanel::EventLoadComplete);
    _LoadEventInfo();
    CheckUnlock();
    Need<CUxEventSwitcher>("Events")->Refresh();
    ShowStrongestHeroes();
    // Fills the ranks at once instead of leaving them to the polled job, under the same condition
    // that the job has.
    if (ZServerConfig::Instance()) _UpdateLeaderboard();
    CUserCache::SetDoShowGetItemFlow(false);
    CheckAdsAvailable(true);
}

bool CMainMenuPanel::OnVisible() {
    if (!ZUserProfile::Instance()) return true;
    CIAPManager::Instance()->ResumePayment();
    // Has to come before the promotions, whose check must see a tutorial that was opened just now.
    Lobby::TellTutorial(*this);
    ZPopupManager* promotions = ZPopupManager::Instance();
    if (!CTutorialManager::Instance()->IsShowTutorial() && promotions->CheckAvailableShow())
        promotions->ShowAvailablePopup();
    if (Me().CheckAvatarExpire() && CHUDPanel::Find()) CHUDPanel::Find()->LoadAvatar();
    return true;
}

void CMainMenuPanel::OnUpdateUx(float) {
    // The jobs use both without checks of their own.
    if (ZServerManager::Instance() && ZUserProfile::Instance()) RunNextJob();
}

void CMainMenuPanel::OnExit() {
    Lobby::HideTutorial();
    if (ZEventManager* events = ZServerManager::Find<ZEventManager>()) events->EventComplete.Remove(this);
    if (CHUDPanel* bar = CHUDPanel::Find()) bar->ShowAdsButton(false);
    // Leaves the list free to scroll, whatever was set during the visit.
    SetEnableScroll(true);
}

// Mode names double as names of scene objects below "Mode/Content", so renaming one side alone
// breaks the lookup.
engine::Bound<> CMainMenuPanel::Building(std::string_view mode) const {
    return Need("Mode/Content/" + std::string(mode));
}

void CMainMenuPanel::CheckUnlock() {
    for (const Lobby::Mode& mode : Lobby::Modes()) {
        const engine::Bound<> building = Building(mode.name);
        engine::Need<engine::Animator>(building, "")->Play(LookOf(mode));
        engine::Need<Label>(building, "//Lock/Level")->SetText(engine::ToText(Lobby::RequiredLevel(mode)));
    }
}

// The sort is stable, so heroes of equal power keep their order in the profile. A place's index
// among its siblings is its rank: with 2 heroes and 3 places, the place at index 2 is hidden.
void CMainMenuPanel::ShowStrongestHeroes() {
    ZUserProfile::Characters heroes = Me().ListHero();
    std::ranges::stable_sort(heroes, std::greater(), &ZCharacter::Power);
    for (SceneObject* place : Need("Party")->Children()) {
        const auto rank = static_cast<size_t>(place->SiblingIndex());
        place->SetActive(rank < heroes.size());
        if (rank < heroes.size()) MenuModels::Stand(*engine::Need(place, "Feet"), *heroes[rank]);
    }
}

void CMainMenuPanel::SetEnableScroll(bool enable) { mModeScroll->SetEnabled(enable); }
void CMainMenuPanel::ScrollToBeginList() { mBoard->MoveToStartInstance(); }
void CMainMenuPanel::ScrollToEndList() { mBoard->MoveToEndInstance(); }

void CMainMenuPanel::OnClickCampaign() {
    Lobby::HideTutorial();
    // The panel may not be found yet; then the flag is skipped and the map is opened all the same.
    if (auto* map = CUxManager::Instance()->GetPanel<CCampaignMapPanel>("CampaignMapPanel"))
        map->EnableCloudFX = true;
    ShowPanel("CampaignMapPanel");
}

void CMainMenuPanel::OnClickGuildWar() {
    if (!Lobby::Admit("Unlock_GuildWar")) return;
    // Comes before the guild check, so a player without a guild is told the lesson too.
    Lobby::TellTutorial(*this, "guildWar");
    if (AdmitGuildMember()) ShowPanel("GuildWarPanel");
}

void CMainMenuPanel::OnClickBoss() {
    if (!Lobby::Admit("Unlock_Boss")) return;
    Lobby::HideTutorial();
    // Without a guild the lesson ends at the door.
    if (!AdmitGuildMember()) return Lobby::SaveTutorialCheckPoint("boss", /*isFlushRightNow=*/true);
    if (ZServerConfig::Instance()) ShowPanel("BossPanel");
}

// Of two events on one building the later one is shown.
void CMainMenuPanel::_LoadEventInfo() {
    const ZEventManager* events = ZServerManager::Find<ZEventManager>();
    if (!events) return;
    for (const std::string_view mode : ModesWithEvents) {
        // _ShowEvent can only show a mark, never remove one, so without this the mark of a
        // finished event would stay.
        engine::May(Building(mode), "//Event").Hide();
        for (const auto& event : events->ListEventAnnouncement()) {
            if (HasMark(*event)) _ShowEvent(Building(mode), mode, *event->DisplayDataMainMenu);
        }
    }
}

// With `request` false only the button's mark is brought up to date; with true a missing video is
// also asked for, without waiting.
void CMainMenuPanel::CheckAdsAvailable(bool request) {
    CHUDPanel* bar = CHUDPanel::Find();
    if (!bar) return;
    const bool isLoaded = CAdsManager::Instance()->IsRewardBasedVideoLoaded();
    bar->ShowAdsButtonNoti(isLoaded);
    if (!isLoaded && request) RequestVideo(0);
}

// Lighter than OnEnter: the flow, the heroes and the ranks are left as they are.
void CMainMenuPanel::OnUncovered() {
    CheckUnlock();
    _LoadEventInfo();
    CheckAdsAvailable(true);
}

void CMainMenuPanel::AdLoadedAction(bool isLoaded) {
    CHUDPanel* bar = CHUDPanel::Find();
    // OnExit does not take this callback off, so an answer can come while another panel is
    // current. It is then ignored, which also ends the chain of retries until OnEnter or
    // OnUncovered asks again.
    if (!bar || !CUxManager::Instance()->CheckIsPanelCurrent(Name)) return;
    bar->ShowAdsButtonNoti(isLoaded);
    // The pause keeps repeated failures from asking in a tight loop.
    if (!isLoaded) RequestVideo(AdRetrySeconds);
}

// What the advertisement callback passes in is ignored: the first item of the catalogue "videoads"
// is requested from the server, and the reward comes with its answer. A refusal is passed over
// silently.
void CMainMenuPanel::AdRewardedAction(const std::string&, double) {
    const auto offers = CDataManager::Instance()->GetShopItemByShopCatalog("videoads");
    if (offers.empty()) return;
    Send(
        EOnlineAction::Lottery, {{"shopID", offers.front()->_ID}}, [] { AdRewardedComplete(); }, [] {});
    // Counts the video as watched once the request is handed over, whatever the server answers.
    CAnalyticTrackingMethod::SendAdsWatchVideoAnalyticReport();
}

// The mark goes out even when the answer brought no reward; the popup opens only if there is one.
void CMainMenuPanel::AdRewardedComplete() {
    if (CHUDPanel* bar = CHUDPanel::Find()) bar->ShowAdsButtonNoti(false);
    if (Me().ListRewardJson().empty()) return;
    const auto popup = ShowPopup<CRewardPopup>("RewardPopup");
    if (popup) popup->SetReward(*Me().ListRewardJson().front());
}
