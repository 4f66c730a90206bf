/*
 * Turns taps on the lobby bar into popups and panels, and runs the menu that slides out of it.
 * Whether the menu is out is not stored here: the animator's state is asked. A menu entry that
 * leads to a panel first puts the tutorial and the menu away, then passes its lock if it has one,
 * and only then are the way back trimmed and the panel shown. Mail and inventory skip the menu
 * steps and go straight to the panel. The menu's locks, icon and captions are written separately,
 * and can be refreshed without touching its state.
 */
#include "ui/screens/common/CHUDPanel.h"

#include "core/ZTextHelper.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "engine/scene/Animator.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "features/ZEventManager.h"
#include "features/ZPopupManager.h"
#include "platform/CNativeNotificationManager.h"
#include "presentation/quality/ZAutoQualitySetting.h"
#include "session/ZServerManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/screens/common/Lobby.h"

namespace {

// Of the panels that the bar leads to, the way back holds one at most.
constexpr std::string_view SubFlows[] = {"CharacterSelectionV2Panel",
                                         "ShopV2Panel",
                                         "InventoryPanel",
                                         "AchievementPanel",
                                         "MailBoxPanel",
                                         "GuildsPanel",
                                         "GuildPanel",
                                         "MinePanel",
                                         "LotteryPanel"};

// The address is not tested here, because SetActiveBotBar hides the button while FacebookURL is
// empty. Without a ZEventManager the tap does nothing.
void OpenSocialPage() {
    if (const ZEventManager* events = ZServerManager::Find<ZEventManager>())
        ZServerManager::ShowWebView(events->FacebookURL, false, true);
}

// The time until there is something to fetch, or else the name of the place.
std::string Caption(int seconds, std::string_view key) {
    // Zero and negative counts both mean that there is nothing to wait for. Otherwise 90 seconds
    // are handed on as 90000. The widening comes before the multiplication, since an int would
    // overflow from about 2.1 million seconds on.
    if (seconds < 1) return CLanguageManager::LoadKey(key);
    return ZCore::ZTextHelper::FormatDisplayTime(int64_t{seconds} * 1000, false);
}

}  // namespace

void CHUDPanel::BindButtons() {
    OnTap("TopBar//HUDUser", [] { ShowPopup("AccountPopup"); });
    // mBackAction is read at the tap and not at the binding, so Arrange can replace it without
    // binding the button again.
    OnTap("TopBar//HUDBack", [this] { mBackAction ? mBackAction() : CUxManager::Instance()->GoBack(); });
    OnTap("TopBar//HUDMenu", &CHUDPanel::OnClickMenu);
    OnTap(May<CUxButton>("TopBar//Ads"), &CHUDPanel::OnClickAds);

    // The dim shares the toggle of the menu button, so a tap on it while the menu is out closes
    // the menu.
    OnTap("TopBar/Menu//Dim", &CHUDPanel::OnClickMenu);
    OnTap("TopBar/Menu//IconVLM", [] { ZPopupManager::Instance()->ShowAvailablePopup(); });
    OnTap("TopBar/Menu//Heroes", &CHUDPanel::OnClickHeroesV2);
    OnTap("TopBar/Menu//Journal", &CHUDPanel::OnClickAchivement);
    OnTap("TopBar/Menu//Guild", &CHUDPanel::OnClickGuild);
    OnTap("TopBar/Menu//Mine", &CHUDPanel::OnClickMine);
    OnTap("TopBar/Menu//Shop", &CHUDPanel::OnClickShop);
    OnTap("TopBar/Menu//Lottery", &CHUDPanel::OnClickLottery);

    OnTap("BotBar//Mail", &CHUDPanel::OnClickMailBox);
    OnTap("BotBar//FB", OpenSocialPage);
    OnTap("BotBar//ChatBox", &CHUDPanel::OnClickChatBox);
    OnTap("BotBar//Daily", &CHUDPanel::OnClickDaily);
    OnTap("BotBar//Option", [] { ShowPopup("OptionPopup"); });
    OnTap("BotBar//Inventory", &CHUDPanel::OnClickInventory);
}

void CHUDPanel::PlayAnim(std::string_view anim) { mAnimator->Play(anim); }

// "TempDisappear" counts as closed as soon as the animator reports it, so a tap during that
// animation opens the menu again. Any state but these two counts as open.
bool CHUDPanel::IsMenuClosed() const {
    return mAnimator->State() == "TempDefault" || mAnimator->State() == "TempDisappear";
}

// Both directions ask for the state first, so a repeated call does not start the animation over.
void CHUDPanel::SetActiveMenu(bool value) {
    if (value && IsMenuClosed()) {
        // Screens of 4:3 have an opening state of their own. Closing recognises both by the prefix
        // "TempAppear", so a new opening state must keep it, or SetActiveMenu(false) would leave
        // the menu out.
        PlayAnim(ZAutoQualitySetting::GetInstance()->Ratio == "4:3" ? "TempAppear 43" : "TempAppear");
    } else if (!value && mAnimator->State().starts_with("TempAppear")) {
        PlayAnim("TempDisappear");
    }
}

void CHUDPanel::OnClickMenu() {
    // This closes the menu from any state that is not closed, also from one that
    // SetActiveMenu(false) would pass over. The tutorial is told only of an opening.
    if (!IsMenuClosed()) return PlayAnim("TempDisappear");
    SetActiveMenu(true);
    Lobby::TellTutorial(*this);
}

void CHUDPanel::OnClickHeroesV2() {
    // Written before the panel is asked for, so that it is in place when the panel is entered.
    CUserCache::MemCache_RoleCharacterSelectionIndex = ECharacterBoardType::All;
    OpenFromMenu("CharacterSelectionPanel");
}

void CHUDPanel::OnClickGuild() {
    // Membership picks the panel, but one lock guards both.
    OpenFromMenu(Lobby::IsInGuild() ? "GuildPanel" : "GuildsPanel", "Unlock_Guild");
}

void CHUDPanel::OnClickAchivement() { OpenFromMenu("AchievementPanel"); }
void CHUDPanel::OnClickShop() { OpenFromMenu("ShopPanel", "Unlock_Shop"); }
void CHUDPanel::OnClickMailBox() { Open("MailBoxPanel"); }
void CHUDPanel::OnClickMine() { OpenFromMenu("MinePanel", "Unlock_Mine"); }
void CHUDPanel::OnClickLottery() { OpenFromMenu("LotteryPanel"); }
void CHUDPanel::OnClickInventory() { Open("InventoryPanel"); }
void CHUDPanel::OnClickDaily() { ShowPopup("DailyPopup"); }
void CHUDPanel::OnClickAds() { ShowPopup("WatchAdsRewardPopup"); }

void CHUDPanel::OnClickChatBox() {
    if (Lobby::Admit("Unlock_ChatBox")) ShowPopup("ChatPopup");
}

// The menu closes before the lock is asked, so a tap on a locked entry also puts the menu away,
// and the player stays on his screen. An empty unlockID means that there is no lock.
void CHUDPanel::OpenFromMenu(std::string_view panelName, std::string_view unlockID) {
    Lobby::HideTutorial();
    SetActiveMenu(false);
    if (unlockID.empty() || Lobby::Admit(unlockID)) Open(panelName);
}

void CHUDPanel::Open(std::string_view panelName) {
    CUxManager* screens = CUxManager::Instance();
    if (!screens->CheckIsPanelCurrent(panelName)) {
        // The way back is trimmed before the new panel shows, because a panel puts itself on it
        // when entered. Going from "MinePanel" to "LotteryPanel" thus takes the mine off first,
        // and back does not lead through it.
        if (screens->GetPanel(panelName)) ClearAllSubFlow();
        ShowPanel(panelName);
    }
    // This also runs when the panel is already current, so the tap at least uncovers it.
    screens->HideAllPopup();
}

void CHUDPanel::ClearAllSubFlow() {
    CUxManager* screens = CUxManager::Instance();
    const auto isOnTheWay = [screens](std::string_view name) { return screens->CheckFlowExist(name); };
    // The search goes by the order of the list, not of the visits, and stops at the first hit.
    // That is enough only while the way back holds one of these at most.
    const auto found = std::ranges::find_if(SubFlows, isOnTheWay);
    if (found != std::end(SubFlows)) screens->PopFlow(*found);
}

void CHUDPanel::_RefreshLock() {
    // One word makes both the path and the key: "Mine" gives "//Mine//Locked" and "Unlock_Mine",
    // the key that OnClickMine asks for. It is a std::string because two literals cannot be joined
    // with +.
    for (const std::string entry : {"Guild", "Mine", "Shop"})
        engine::Need(mMenu, "//" + entry + "//Locked").Show(Lobby::IsLocked("Unlock_" + entry));
}

void CHUDPanel::_LoadLogo() {
    engine::Need<engine::Image>(mMenu, "//IconVLM")
        ->SetSprite(CUxAssetManager::LoadAvatar(ZPopupManager::Instance()->GetAvatarPopup()));
}

// Runs on each tick of the bar, which is what makes the times count down.
void CHUDPanel::_LoadCaptions() {
    engine::Need<engine::Label>(mMenu, "//Lottery/Text")
        ->SetText(Caption(CNativeNotificationManager::CheckFreeLottery(), "_main_btnLottery"));
    engine::Need<engine::Label>(mMenu, "//Mine/Text")
        ->SetText(Caption(CNativeNotificationManager::CheckFullMine(), "_main_btnMine"));
}
