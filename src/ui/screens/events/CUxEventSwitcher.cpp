/*
 * Runs a banner of four slots: Refresh empties them, fills them from the player's tasks and the
 * server's events, and selects one to show. Init must come first, because Refresh and FrameStep do
 * nothing until it has made mEventRetention1. FrameStep drives two timers, one that turns to the
 * next slot with a visible tab and one that renews marks and countdowns. A task that has ended or
 * an offer that is gone leads from there back into Refresh, so the slots may change in the middle
 * of a call.
 */
#include "ui/screens/events/CUxEventSwitcher.h"

#include "core/CGameUtility.Text.h"
#include "core/ZTextHelper.h"
#include "data/CDlcUtility.h"
#include "data/CGameUtility.Images.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/Animator.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "features/ZEventManager.Events.h"
#include "model/profile/ZUserProfile.h"
#include "model/tasks/ZTask.h"
#include "model/tasks/ZTaskInfo.h"
#include "model/tasks/ZTaskInvestment.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/screens/events/CMainEventPopup.h"
#include "ui/screens/events/CUxMainMenuEventRetention1.h"
#include "ui/screens/journal/CAchievementPanel.h"

using engine::Label;
using engine::Need;
using ZCore::ZTextHelper::Contains;
using Switch = ZEventManager::ZEventSwitch;

namespace {

constexpr float SecondsPerSlot = 5, SecondsPerTick = 0.5f, AtOnce = 0.01f;
// In the order of Place, since Init uses one index for both. Another order would tie the buttons
// to the wrong slots.
constexpr std::string_view TabNames[] = {"LevelUp", "Event", "Invest1", "Invest2"};
constexpr std::string_view DefaultPicture = "Atlas/Atlas_ArtWork/EventDefault";

// The time is checked besides the status, so a task past its deadline is left out even if its
// status does not say so yet. Otherwise the Refresh that UpdateCountdown asks for at the end would
// pick the same task again.
bool IsLiveRetention(const std::shared_ptr<ZTask>& task) {
    return task->Info()->Tag == "eventRetention1" && task->Status != "timeout" &&
           task->Status != ZTask::REWARD_TAG && CUxMainMenuEventRetention1::TimeLeft(*task) > 0;
}

// The player's offer that an entry advertises, or none.
std::shared_ptr<ZTaskInvestment> OfferOf(const Switch* entry) {
    // The cast gives null for a null entry as well as for one of another type, so callers may pass
    // an empty slot.
    const auto* investment = dynamic_cast<const ZEventManager::ZEventSwitchInvestment*>(entry);
    return investment ? Me().GetTaskInvestment(investment->ID) : nullptr;
}

bool HasClaimsLeft(const std::string& taskID) {
    const std::shared_ptr<ZTask> task = Me().GetTask(taskID);
    // Both bounds are strict: with a Limit of 3, a CountLimit of 1 or 2 passes, and 0 or 3 does
    // not.
    return task && task->IsQuestDone() && task->CountLimit > 0 && task->CountLimit < task->Info()->Limit;
}

// An event that the player has not seen, or in which a reward waits.
bool HasEventNews() {
    const auto* events = ZServerManager::Find<ZEventManager>();
    return events && std::ranges::any_of(events->GetListAvailableEvent(), [](const auto& event) {
               return event->DisplayDataEventPopup &&
                      (CUserCache::CheckNewPopupEventID(event->DisplayID) ||
                       std::ranges::any_of(event->EventPopupTaskIDs, HasClaimsLeft));
           });
}

// The game's own picture has no words on it.
std::string CaptionOf(const Switch* entry) {
    const std::shared_ptr<ZTaskInvestment> offer = OfferOf(entry);
    return offer && offer->Info() ? offer->Info()->Title() : CLanguageManager::LoadKey("_event_txtToday");
}

// "DailyPopup", "LotteryPanel", "AchievementPanel.investment.fund"
void OpenTarget(const Switch* entry) {
    if (!entry) return;
    // "AchievementPanel.investment.fund" gives three parts and opens the panel with "investment"
    // and "fund"; without the last part, "" is passed. The exact name "MainEventPopup" is tested
    // before the search for "Popup", which it would match too.
    const std::vector<std::string_view> parts = engine::Split(entry->Direct, '.');
    const std::string_view screen = parts.front();
    if (screen == "MainEventPopup") {
        CMainEventPopup::Open();
    } else if (Contains(screen, "Popup")) {
        ShowPopup(screen);
    } else if (screen == "AchievementPanel" && parts.size() > 1) {
        CAchievementPanel::Open(engine::ToLower(parts[1]), std::string(parts.size() > 2 ? parts[2] : ""));
    } else if (Contains(screen, "Panel")) {
        CUxManager::Instance()->ShowPanelOfScene(screen);
    }
}

}  // namespace

CUxEventSwitcher::CUxEventSwitcher() = default;
CUxEventSwitcher::~CUxEventSwitcher() = default;

void CUxEventSwitcher::Init(engine::SceneObject* evtBtn) {
    mEventRetention1 = std::make_unique<CUxMainMenuEventRetention1>(Need(Owner(), "EventRetention1"));
    Need<CUxButton>(Owner(), "")->onClick.Set(this, [this](const engine::PointerEvent*) {
        OpenTarget(mSlots[mCurrent].entry.get());
    });
    for (size_t place = 0; place < PlaceCount; ++place) {
        const auto tab = Need<CUxButton>(evtBtn, TabNames[place]);
        tab->onClick.Set(this, [this, place](const engine::PointerEvent*) { OnClickTab(place); });
        mSlots[place].tab = tab.Owner();
    }
    mTimerSwitch.SetCountDown(SecondsPerSlot);
}

void CUxEventSwitcher::Refresh() {
    if (!mEventRetention1) return;
    // FillFromEvents takes an empty Invest1 to mean that no offer was placed yet, so the old
    // entries must go first.
    for (Slot& slot : mSlots) slot.entry = nullptr;
    FillRetention();
    FillFromEvents();
    // The tab of Main shows even without an entry, so there is a slot to fall back on when the
    // others are empty.
    for (size_t place = 0; place < PlaceCount; ++place)
        mSlots[place].tab.Show(place == Main || mSlots[place].entry);
    Select(mSlots[Retention].entry ? Retention : Main);
}

void CUxEventSwitcher::FillRetention() {
    const auto task = std::ranges::find_if(Me().ListTask(), IsLiveRetention);
    if (task == Me().ListTask().end()) return;
    mEventRetention1->Init(*task, *this);
    // Refresh, Tick and RunningRetention ask only whether the slot has an entry. This one carries
    // no data and just marks the slot as filled.
    mSlots[Retention].entry = std::make_shared<Switch>();
}

// Who has bought one offer is shown no other.
void CUxEventSwitcher::FillFromEvents() {
    const auto* events = ZServerManager::Find<ZEventManager>();
    if (!events) return;
    bool hasBought = false;
    for (const auto& entry : events->ListEventSwitch()) {
        if (entry->Type == "MainMenu") mSlots[Main].entry = entry;
        const std::shared_ptr<ZTaskInvestment> offer = OfferOf(entry.get());
        if (!offer) continue;
        hasBought = hasBought || offer->IsBought();
        mSlots[mSlots[Invest1].entry ? Invest2 : Invest1].entry = entry;
    }
    // Waits for the end of the loop, because the bought offer can stand anywhere in the list, even
    // after others that already have a slot.
    if (hasBought) mSlots[Invest1].entry = mSlots[Invest2].entry = nullptr;
}

void CUxEventSwitcher::Select(size_t place) {
    mCurrent = place;
    mLanguage = CLanguageManager::defaultLanguage;
    for (size_t each = 0; each < PlaceCount; ++each) {
        Need(mSlots[each].tab, "On").Show(each == place);
        Need(mSlots[each].tab, "Off").Show(each != place);
    }
    const Entry entry = mSlots[place].entry;
    Need<CUxButton>(Owner(), "")->SetEnable(place != Retention);
    Need<engine::Animator>(Owner(), "")->Play("EventBG_On");
    Need<Label>(Owner(), "Caption")->SetText(place == Retention ? "" : CaptionOf(entry.get()));
    _ChangeBG(entry ? entry->MainMenuURL : "");
    // Brings the next Tick forward, so the new slot's marks and countdown need not wait out the
    // half second.
    mTimerRefresh.SetCountDown(AtOnce);
    // Last: a task that has just ended has the banner filled anew.
    mEventRetention1->Show(place == Retention);
}

void CUxEventSwitcher::OnClickTab(size_t place) {
    // Select can end in a Refresh that empties the slots. This copy keeps the entry alive, so the
    // tap still opens what the tab advertised.
    const Entry entry = mSlots[place].entry;
    Select(place);
    OpenTarget(entry.get());
}

void CUxEventSwitcher::Rotate() {
    // Tries the other slots in a circle: from Invest1, which is 2, it looks at 3, 0 and 1. If no
    // other tab is visible, the banner stays as it is.
    for (size_t step = 1; step < PlaceCount; ++step) {
        const size_t place = (mCurrent + step) % PlaceCount;
        if (mSlots[place].tab->IsActive()) return Select(place);
    }
}

void CUxEventSwitcher::_ChangeBG(const std::string& url) {
    // Each call takes a new number and the callback keeps its own. A picture that arrives after
    // another selection finds the numbers unequal and changes nothing.
    const auto arrived = [this,
                          selection = ++mSelections](const CGameUtility::TextureDownloadData& download) {
        if (selection != mSelections) return;
        Need<engine::Image>(Owner(), "BG")
            ->SetSprite(download.Succeed
                            ? download.Texture.Get()
                            : CDlcUtility::GetPrefab<engine::Sprite>(std::string(DefaultPicture)));
        Need(Owner(), "Caption").Show(!download.Succeed);
    };
    // An empty download takes the path of a failed one, so the default picture and the caption
    // stand until the real picture comes, and remain if it does not.
    arrived({});
    if (!url.empty()) CGameUtility::LoadImageFromURL(url, {this, arrived});
}

void CUxEventSwitcher::FrameStep(float seconds) {
    if (!mEventRetention1 || !ZUserProfile::Instance()) return;
    mTimerSwitch.Update(seconds);
    if (mTimerSwitch.IsJustDone()) {
        mTimerSwitch.SetCountDown(SecondsPerSlot);
        Rotate();
    }
    mTimerRefresh.Update(seconds);
    if (mTimerRefresh.IsJustDone()) {
        mTimerRefresh.SetCountDown(SecondsPerTick);
        Tick();
    }
}

// The marks of the offers are always on.
void CUxEventSwitcher::Tick() {
    // The texts were loaded when the slot was selected, so after a change of language the same
    // slot is selected again to load them anew.
    if (mLanguage != CLanguageManager::defaultLanguage) return Select(mCurrent);
    const bool hasRetention = mSlots[Retention].entry != nullptr;
    Need(mSlots[Retention].tab, "Noti").Show(hasRetention && mEventRetention1->GetTask()->IsQuestDone());
    Need(mSlots[Main].tab, "Noti").Show(mSlots[Main].entry && HasEventNews());
    // Runs while other slots are shown too, so that the end of the task is noticed. It may refill
    // the slots, which is why ShowOfferTime reads them only afterwards.
    if (hasRetention) mEventRetention1->UpdateCountdown();
    ShowOfferTime();
}

void CUxEventSwitcher::ShowOfferTime() {
    const engine::Bound<> countdown = Need(Owner(), "InvestmentCountDown");
    countdown.Hide();
    if (mCurrent != Invest1 && mCurrent != Invest2) return;
    const std::shared_ptr<ZTaskInvestment> offer = OfferOf(mSlots[mCurrent].entry.get());
    // The player no longer has this offer. Refresh selects Retention or Main, so the banner leaves
    // this slot.
    if (!offer) return Refresh();
    const int seconds = offer->SecondsOnSale();
    countdown.Show(seconds >= 1);
    Need<Label>(countdown, "Text")->SetText(CGameUtility::ConvertTime(seconds, false));
}
