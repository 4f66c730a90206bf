/*
 * Shows running events as tabs with one page at a time, and keeps the marks on the tabs up to
 * date. _LoadTabs builds mTabs, _SetTab picks mEvent from it, and ShowPage hides what belongs to
 * other kinds and fills what fits. A null entry in mTabs stands for the retention event, so mEvent
 * is null on that page. The place of a row equals its index in mTabs, on which _SetTab and
 * _RefreshNoti rely. OnUpdateUx drives the timer for the marks, while answers from the server fill
 * or refresh lists later.
 */
#include "ui/screens/events/CMainEventPopup.h"

#include "data/CUserCache.Account.h"
#include "engine/drawing/Sprite.h"
#include "engine/widgets/Image.h"
#include "features/ZEventManager.Events.h"
#include "model/profile/ZUserProfile.h"
#include "model/tasks/ZTask.h"
#include "model/tasks/ZTaskInfo.h"
#include "session/OnlineActionTypes.h"
#include "session/connection/ZResponse.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/framework/widgets/WebPicture.h"
#include "ui/screens/common/CShopChangeCurrencyPopup.h"
#include "ui/screens/common/PanelLink.h"
#include "ui/screens/common/Village.h"
#include "ui/screens/events/CUxEventBankChest.h"
#include "ui/screens/events/CUxEventRetention1.h"
#include "ui/screens/events/CUxEventSwitcher.h"
#include "ui/screens/events/CUxMainMenuEventRetention1.h"
#include "ui/screens/events/EventRace.h"
#include "ui/screens/events/EventRows.h"

#include <boost/json.hpp>

#include <numeric>

using engine::Json;
using Kind = ZEventManager::EEventType;

namespace {

// The first look at the marks comes a second after opening, then one every two seconds; a change
// of tab, a claim or a purchase asks for one a tenth of a second later.
constexpr float FirstLook = 1, SecondsPerLook = 2, AtOnce = 0.1f;

ZEventManager& Events() { return *ZServerManager::Find<ZEventManager>(); }

// An entry of the event's page that is the same in all languages; "" without one.
std::string DisplayOf(const ZEventManager::ZEvent* event, std::string_view key) {
    return event ? engine::Get<std::string>(*event->DisplayDataEventPopup, key) : "";
}

// The player's tasks of an event that the game knows.
std::vector<std::shared_ptr<ZTask>> TasksOf(const ZEventManager::ZEvent& event) {
    std::vector<std::shared_ptr<ZTask>> tasks;
    for (const std::string& id : event.EventPopupTaskIDs) {
        if (auto task = CDataManager::Instance()->GetTaskByTaskD(id)) tasks.push_back(std::move(task));
    }
    return tasks;
}

bool HasClaim(const std::string& taskID) {
    const std::shared_ptr<ZTask> task = Me().GetTask(taskID);
    // Done is not enough, as a task can be claimed up to its limit: with a limit of 3, a count of
    // 2 still leaves a reward and 3 does not.
    return task && task->IsQuestDone() && task->CountLimit < task->Info()->Limit;
}

void BuyEnergy() {
    const auto popup = ShowPopup<CShopChangeCurrencyPopup>("ShopChangeCurrencyPopup");
    if (popup) popup->SetCatalog("exchangeEnergy");
}

void Follow(std::string_view link) {
    constexpr std::string_view Web = "link.";
    if (link.empty()) return;
    // The prefix is cut off before the rest is opened as a web page, and its case matters, whereas
    // "EnergyPopup" is matched in whatever case.
    if (link.starts_with(Web)) {
        ZServerManager::ShowWebView(std::string(link.substr(Web.size())), /*appendParam=*/true,
                                    /*forceSystemWeb=*/false);
    } else if (engine::ToLower(link) == "energypopup") {
        BuyEnergy();
    } else {
        FollowPanelLink(link);
    }
}

}  // namespace

CMainEventPopup::CMainEventPopup() = default;
CMainEventPopup::~CMainEventPopup() = default;

void CMainEventPopup::Open(int event) {
    const auto popup = ShowPopup<CMainEventPopup>("MainEventPopup");
    if (!popup) return;
    // Counts events alone, without the retention tab.
    popup->mDefaultEvent = event;
    if (const Village* menu = CUxManager::Instance()->GetPanel<Village>("MainMenuPanel"))
        popup->mEventRetention1 =
            engine::May<CUxEventSwitcher>(menu->ParentPanel, "Events")->RunningRetention();
}

void CMainEventPopup::OnInit() {
    mBoardTab = Need<CUxScrollView>("//Tabs");
    mBoardAchivement = Need<CUxScrollView>("//EventAchivement");
    mBoardPromotionPack = Need<CUxScrollView>("//EventPromotionPack");
    mRace = std::make_unique<EventRace>(Need("//EventLeaderboard"));
    mEventBankChest = std::make_unique<CUxEventBankChest>(Need("//BankChest"));
    mEventRetention = std::make_unique<CUxEventRetention1>(Need("//EventRetention"));
    OnTap("//Go", &CMainEventPopup::OnClickGo);
    CloseWith({"Dim", "//Exit"});
}

void CMainEventPopup::OnEnter() {
    if (const std::vector<std::string> ids = Events().ListTaskID(); !ids.empty()) {
        // Success and refusal both just draw the rows again, so the tabs need not wait for the
        // answer.
        SendQuietly(EOnlineAction::EventInvidualTaskCheckLimit, {{"taskIDs", engine::Join(ids, ",")}},
                    &CMainEventPopup::_RefreshAchivement, &CMainEventPopup::_RefreshAchivement);
    }
    // Removed first, so that entering again does not listen twice.
    Events().EventComplete.Remove(this);
    Events().EventComplete.Add(this, &CMainEventPopup::OnEventsChange);
    _LoadTabs();
    SetRefreshNoti(FirstLook);
}

void CMainEventPopup::OnEventsChange(bool isLoaded) {
    // The open page is remembered as an event index, since _LoadTabs adds the offset again: with a
    // FirstEventTab of 1, tab 3 is kept as 2 and becomes 3 once more.
    mDefaultEvent = mCurrentTab - FirstEventTab();
    if (isLoaded && IsOpen()) _LoadTabs();
}

void CMainEventPopup::_LoadTabs() {
    mTabs.clear();
    if (mEventRetention1) mTabs.push_back(nullptr);
    for (const Event& event : Events().GetListAvailableEvent()) {
        // DisplayOf dereferences the display data, so an event without it must not get a tab.
        if (event->DisplayDataEventPopup && event->Place == "PopupDaily") mTabs.push_back(event);
    }
    const int count = static_cast<int>(mTabs.size());
    std::vector<int> places(mTabs.size());
    // The rows carry indices into mTabs, not events, because the retention tab has no event to
    // pass.
    std::iota(places.begin(), places.end(), 0);
    mBoardTab->Fill<CUxEventTab>(this, std::move(places), [this](CUxEventTab& row, int place) {
        row.SetData(mTabs[static_cast<size_t>(place)].get());
        OnTap(engine::Need<CUxButton>(row.Owner(), ""), [this, place] { _SetTab(place); });
    });
    Need("//TextNoEvent").Show(mTabs.empty());
    Need("//Page").Show(!mTabs.empty());
    // With a FirstEventTab of 1 and three tabs, event 1 opens tab 2, while event 2 would be tab 3
    // and falls back to 0. Without tabs _SetTab is skipped, as it indexes the list.
    const int tab = mDefaultEvent + FirstEventTab();
    if (!mTabs.empty()) _SetTab(tab >= 0 && tab < count ? tab : 0);
}

void CMainEventPopup::_SetTab(int tab) {
    mCurrentTab = tab;
    mEvent = mTabs[static_cast<size_t>(tab)];
    for (int place = 0; place < mBoardTab->Count(); ++place)
        engine::Need<CUxEventTab>(mBoardTab->GetItem(place), "")->SetSelected(place == tab);
    ShowTexts();
    ShowWebPicture(Need<engine::Image>("//ImgEvent"), DisplayOf(mEvent.get(), "eventimg"));
    ShowPage();
    SetRefreshNoti(AtOnce);
}

void CMainEventPopup::ShowTexts() {
    const Json* texts = mEvent ? mEvent->GetLocalizedDisplayDataPopup() : nullptr;
    // On the retention page the texts come from its task, as there is no event to ask.
    const std::shared_ptr<ZTask> task = mEvent || !mEventRetention1 ? nullptr : mEventRetention1->GetTask();
    SetText("//Title", task ? task->Info()->Title() : EventText(texts, "title"));
    SetText("//Time", EventText(texts, "time"));
    SetText("//Description", task ? task->Info()->Description() : EventText(texts, "content"));
    Need("//Go").Show(!DisplayOf(mEvent.get(), "button").empty());
}

void CMainEventPopup::ShowPage() {
    // Both lists are emptied before one is filled, so rows of the former tab do not linger while
    // an answer is awaited.
    mBoardAchivement->RemoveAllItem();
    mBoardPromotionPack->RemoveAllItem();
    const auto is = [this](Kind kind) { return mEvent && mEvent->EventType == kind; };
    mBoardAchivement.Show(is(Kind::Achivement));
    mBoardPromotionPack.Show(is(Kind::PromotionPack));
    mRace->Show(is(Kind::Leaderboard));
    // Hidden whatever the kind: RefreshEventBankChest shows it again, provided that the event has
    // a chest.
    mEventBankChest->Hide();
    mEventRetention->Show(!mEvent);
    if (!mEvent && mEventRetention1) mEventRetention->SetData(*mEventRetention1);
    if (is(Kind::Achivement)) ShowChores();
    if (is(Kind::Leaderboard))
        mRace->Open(std::static_pointer_cast<ZEventManager::ZEventLeaderboard>(mEvent));
    if (is(Kind::PromotionPack)) CheckEventPromoLimit();
    if (is(Kind::BankChest)) RefreshEventBankChest();
}

void CMainEventPopup::ShowChores() {
    mBoardAchivement->Fill<CUxEventAchivement>(
        this, TasksOf(*mEvent), [this](CUxEventAchivement& row, const std::shared_ptr<ZTask>& task) {
            row.SetData(task, mEvent->DisplayID);
            // Clears the listener of an earlier fill, so that one claim asks for one look.
            row.OnClaimed.Clear();
            row.OnClaimed.Add(this, [this] { SetRefreshNoti(AtOnce); });
        });
}

void CMainEventPopup::_RefreshAchivement() {
    for (const CUxScrollView::Item& row : mBoardAchivement->GetListItems())
        engine::Need<CUxEventAchivement>(row.Get(), "")->Refresh();
}

void CMainEventPopup::CheckEventPromoLimit() {
    if (mEvent->EventPopupTaskIDs.empty()) return;
    Send(EOnlineAction::EventPromoPackCheckLimit, {{"packIDs", engine::Join(mEvent->EventPopupTaskIDs, ",")}},
         &CMainEventPopup::RefreshEventPromo, [](const Answer& answer) {
             ShowEventRefusal(answer, {{404, "Promo Pack Config Not Found"}});
         });
}

// The answer tells how many of each pack were sold. Of one that it never names, all are left.
void CMainEventPopup::RefreshEventPromo(const Answer& answer) {
    const Json* limits = answer.ProfilePart("EvPromoLimit");
    // By the time of the answer the player may have gone to the retention page, where mEvent is
    // null.
    if (!limits || !mEvent) return;
    std::vector<std::shared_ptr<ZTask>> packs = TasksOf(*mEvent);
    for (const std::shared_ptr<ZTask>& pack : packs) {
        const Json* sold = engine::Find(*limits, pack->_ID);
        const std::optional<int> count = sold ? engine::As<int>(*sold) : std::nullopt;
        std::string& left = pack->ServerPurchasesRemain;
        // With a maximum of 100 and 30 sold, 70 are left. A pack without a readable count gets 100
        // if nothing was known of it, and otherwise keeps the number it had.
        if (count || left.empty())
            left = engine::ToText(pack->Info()->MaxServerPurchases - count.value_or(0));
    }
    mBoardPromotionPack->Fill<CUxEventPromotionPack>(
        this, std::move(packs), [this](CUxEventPromotionPack& row, const std::shared_ptr<ZTask>& pack) {
            row.SetData(pack, mEvent->DisplayID);
            row.OnBought.Clear();
            row.OnBought.Add(this, [this] { SetRefreshNoti(AtOnce); });
        });
}

// Of several chests the last one counts.
void CMainEventPopup::RefreshEventBankChest() {
    const std::vector<std::shared_ptr<ZTask>> chests = TasksOf(*mEvent);
    if (chests.empty()) return;
    mEventBankChest->Show();
    mEventBankChest->SetData(chests.back(), mEvent, mCurrentTab - FirstEventTab());
}

void CMainEventPopup::OnUpdateUx(float seconds) {
    // In every frame, for on the way back from the Counting House the village appears only after the board.
    Village::SetCovered(true);
    mTimerNoti.Update(seconds);
    if (mTimerNoti.IsJustDone()) _RefreshNoti();
    if (!mEvent) mEventRetention->Refresh();
    if (mEvent && mEvent->EventType == Kind::BankChest) mEventBankChest->Update();
}

// A new event is marked until the player has seen its page; after that, one in which a reward waits.
void CMainEventPopup::_RefreshNoti() {
    std::vector<std::string> seen;
    for (int place = 0; place < mBoardTab->Count(); ++place) {
        const Event& event = mTabs[static_cast<size_t>(place)];
        // The retention tab has no ID to remember, and its mark is not touched here.
        if (!event) continue;
        const bool isNew = !event->IsExpired() && CUserCache::CheckNewPopupEventID(event->DisplayID);
        const bool isUnseen = isNew && place != mCurrentTab;
        // The page on display counts as seen at once. An unseen event is left out of the list, so
        // that it is still new at the next look.
        if (!isUnseen) seen.push_back(event->DisplayID);
        engine::Need<CUxEventTab>(mBoardTab->GetItem(place), "")
            ->SetNoti(isUnseen ||
                      (event->IsAvailable() && std::ranges::any_of(event->EventPopupTaskIDs, HasClaim)));
    }
    CUserCache::SetPopupEventIDs(seen);
    // The timer runs once, so each look asks for the next.
    SetRefreshNoti(SecondsPerLook);
}

void CMainEventPopup::OnClickGo() {
    // Copied before Close, so that following the link does not depend on the popup's event.
    const std::string link = DisplayOf(mEvent.get(), "button");
    Close();
    Follow(link);
}

// OnUpdateUx covers the village in each frame; this gives it back.
void CMainEventPopup::OnExit() { Village::SetCovered(false); }
