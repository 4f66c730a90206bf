/*
 * Offers a rewarded video and keeps its button in step with three things: the rest between videos,
 * the tickets left and whether a video is loaded. OnEnter draws everything and starts a one-second
 * timer; each time that runs out, OnUpdateUx draws the countdown and the button again, until the
 * rest is over. The main menu is told on opening and at the end of the rest. A tap closes the
 * popup before the video starts.
 */
#include "ui/screens/purchases/CWatchAdsRewardPopup.h"

#include "core/ZTextHelper.h"
#include "data/CLanguageManager.h"
#include "engine/Log.h"
#include "features/ZEventManager.h"
#include "model/account/Currencies.h"
#include "model/profile/ZUserProfile.h"
#include "model/shop/ZShopItemInfo.h"
#include "platform/CAdsManager.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/cells/RewardCells.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/common/Sales.h"
#include "ui/screens/lobby/CMainMenuPanel.h"

using CLanguageManager::LoadKey;

namespace {

constexpr std::string_view Ticket = "VideoAdsTicket";

// The main menu's button glows while there is a video.
void TellMainMenu() {
    CUxManager* screens = CUxManager::Instance();
    auto* menu = screens->GetPanel<CMainMenuPanel>("MainMenuPanel");
    // A menu that exists but is not the current panel is left alone.
    if (menu && screens->CheckIsPanelCurrent("MainMenuPanel")) menu->CheckAdsAvailable(false);
}

}  // namespace

void CWatchAdsRewardPopup::OnInit() {
    CloseWith({"Dim", "Board/Exit"});
    OnTap("//ShowAds", &CWatchAdsRewardPopup::OnClickShowAds);
}

void CWatchAdsRewardPopup::OnEnter() {
    CheckRefreshAds(ShowRest());
    ShowRewardStrip();
    mTimer.SetCountDown(1);
    TellMainMenu();
}

void CWatchAdsRewardPopup::OnUpdateUx(float seconds) {
    mTimer.Update(seconds);
    if (!mTimer.IsJustDone()) return;
    const bool isOver = ShowRest();
    CheckRefreshAds(isOver);
    // The timer is wound up again only while the rest lasts, so after its end the button is no
    // longer refreshed.
    isOver ? TellMainMenu() : mTimer.SetCountDown(1);
}

void CWatchAdsRewardPopup::ShowRewardStrip() {
    const auto offers = CDataManager::Instance()->GetShopItemByShopCatalog("videoads");
    std::vector<RewardEntry> rewards;
    if (!offers.empty()) {
        Sales::Update(offers.front());
        const engine::SharedJson shown = offers.front()->DisplayItem2;
        const std::string pictures = shown ? engine::Get<std::string>(*shown, "Top") : "";
        // "a|b" gives two cells, both with the quantity of the first offer. Empty names are passed
        // over, and without an offer the grid gets an empty list.
        for (const std::string_view name : engine::Split(pictures, '|')) {
            if (!name.empty())
                rewards.push_back({CUxAssetManager::LoadAvatar(name), offers.front()->Quantity});
        }
    }
    ShowRewards(Need("//Grid"), rewards);
}

bool CWatchAdsRewardPopup::ShowRest() const {
    const int64_t left = Me().CurrencyBlock().GetRemainingTimeMs(Ticket);
    // The countdown is hidden at zero or below, and the same comparison decides the result, so the
    // text and the button cannot disagree.
    Need("//Countdown").Show(left > 0);
    SetText("//Countdown/CountdownText", left > 0 ? ZCore::ZTextHelper::FormatDisplayTime(left) : "00:00");
    return left <= 0;
}

void CWatchAdsRewardPopup::CheckRefreshAds(bool available) {
    const auto currency = CDataManager::Instance()->GetCurrencyInfo(Ticket);
    // Without the currency's row the daily number is unknown; mIsReady and the button stay as they
    // were.
    if (!currency) return engine::LogError("Missing Config VideoAdsTicket");
    SetText("//Remain", engine::Format("{0} ({1}/{2})", LoadKey("_nodeinfo_turnRemainingValue"),
                                       Me().VideoAdsTicket(), currency->DailyNumber));
    mIsReady = available && Me().VideoAdsTicket() > 0 && CAdsManager::Instance()->IsRewardBasedVideoLoaded();
    Need<CUxButton>("//ShowAds")->SetGray(!mIsReady);
}

void CWatchAdsRewardPopup::OnClickShowAds() {
    // The button is only greyed and still takes taps, so that the player can be told why there is
    // no video.
    if (!mIsReady)
        return Dialogs::RefuseWithButton("_main_titleVideoAdsOff", LoadKey("_main_contentVideoAdsOff"),
                                         "_ex_btnOK");
    // mIsReady dates from the last refresh, and the video may have gone since. In that case the
    // popup stays open.
    if (!CAdsManager::Instance()->IsRewardBasedVideoLoaded()) return;
    Close();
    CAdsManager::Instance()->ShowRewardBasedVideo();
}
