/*
 * Turns a task's count and its list of chest levels into a page: how far the player has come,
 * which gift is due today and how long the event still runs. SetData keeps the task and the event
 * and calls Refresh, whose steps must run in order, because the later ones read the level indices
 * that the earlier ones store. Update redraws the countdown and calls Refresh again when the
 * server's day changes. A claim sends the stored key, and either answer ends in another Refresh.
 */
#include "ui/screens/events/CUxEventBankChest.h"

#include "core/Fraction.h"
#include "core/Milliseconds.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "engine/scene/Animator.h"
#include "engine/widgets/Slider.h"
#include "features/ZEventManager.Events.h"
#include "model/tasks/ZTask.h"
#include "session/OnlineActionTypes.h"
#include "session/ZTimeManager.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/CRewardPopup.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/events/EventRows.h"
#include "ui/screens/journal/Quests.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;
using engine::Format;
using Milliseconds::Day, Milliseconds::Hour, Milliseconds::Minute, Milliseconds::Second;

namespace {

// Since 1970, by the server's clock.
int GetTotalOfDaysSince1970() { return static_cast<int>(ZTimeManager::GetServerTimeNow() / Day); }

// 7 becomes "07", while 12 stays as it is. A negative number would get a zero before its sign, so
// Update clamps the time first.
std::string TwoDigits(int64_t number) { return (number < 10 ? "0" : "") + engine::ToText(number); }

}  // namespace

CUxEventBankChest::CUxEventBankChest(engine::SceneObject* root) : UxPart(root) {
    OnTap("//BuyNow", &CUxEventBankChest::OnClickBuyNow);
    OnTap("ClaimReward", &CUxEventBankChest::OnClickClaim);
}

void CUxEventBankChest::SetData(std::shared_ptr<ZTask> task,
                                std::shared_ptr<const ZEventManager::ZEvent> event, int place) {
    mTask = std::move(task);
    mEvent = std::move(event);
    mPlace = place;
    Refresh();
}

const std::vector<CUxEventBankChest::Level>& CUxEventBankChest::Levels() const {
    return mTask->Info()->BankChestList;
}

void CUxEventBankChest::Refresh() {
    CUserCache::SetPreviousPopupInfo("", -1);
    // The steps below read Levels()[0] even when nothing was reached, and levels.size() - 1 would
    // wrap around on an empty list, so the page hides before them.
    if (Levels().empty()) return Hide();
    SetBankChestLevel();
    SetBankChestInfo();
    SetBankChestUI();
    FillRewardInfo();
}

// A level behind one that was not reached does not count.
void CUxEventBankChest::SetBankChestLevel() {
    const auto& levels = Levels();
    // With turns 10, 20, 50 and a count of 25, the first level ahead has index 2: progress is 1
    // and next is 2. A count of 5 gives 0 for both, and only mIsReached tells that from a reached
    // first level. A count of 60 finds none ahead, so next is held at 2.
    const auto ahead =
        std::ranges::find_if(levels, [this](const Level& level) { return mTask->CountTarget < level.Turn; });
    const auto reached = static_cast<size_t>(ahead - levels.begin());
    mIsReached = reached > 0;
    mCurProgressLevel = mIsReached ? reached - 1 : 0;
    mNextLevel = std::min(reached, levels.size() - 1);
}

// The key joins level and day, such as "lv_2_19000" for chest level 2 on day 19000. The same text
// is looked up in ReceivedGift, so a gift claimed yesterday does not block today's.
std::string CUxEventBankChest::DueGift(const Level& level) const {
    const int today = GetTotalOfDaysSince1970();
    if (std::ranges::count(level.DayCheckList, today) == 0) return "";
    std::string key = Format("lv_{0}_{1}", level.ChestLevel, today);
    return std::ranges::count(mTask->ReceivedGift, key) > 0 ? "" : key;
}

void CUxEventBankChest::SetBankChestInfo() {
    mBankKey.clear();
    mCurRewardLevel = mCurProgressLevel;
    // Goes up from the lowest level and stops at the first gift that is due. Once its key is in
    // ReceivedGift, the next Refresh moves on to the level after it. With nothing due, the page
    // shows the highest level that was reached.
    for (size_t level = 0; mIsReached && level <= mCurProgressLevel && mBankKey.empty(); ++level) {
        mBankKey = DueGift(Levels()[level]);
        if (!mBankKey.empty()) mCurRewardLevel = level;
    }
    // A tap on the grey button tells why.
    Need<CUxButton>("ClaimReward")->SetGray(mBankKey.empty());
    Need("ClaimReward/FX button Y").Show(!mBankKey.empty());
}

void CUxEventBankChest::SetBankChestUI() {
    // The count meets this Turn only when all levels were reached, because otherwise mNextLevel is
    // the first level whose Turn is above the count.
    const int count = mTask->CountTarget, needed = Levels()[mNextLevel].Turn;
    const bool isHighest = count >= needed, pays = !Levels()[mCurRewardLevel].RewardDisplayListByDay.empty();
    SetText("txtEverydayReward", pays ? LoadKey("_main_txtEverydayRewardBankChest", mCurRewardLevel)
                                      : LoadKey("_main_txtNoRewardBankChest"));
    SetText("//Level", Format("{0} {1}", LoadKey("_main_txtLevelShort"), mCurProgressLevel));
    SetText("//Point", isHighest ? LoadKey("_txt_MaxLevel") : Format("{0}/{1}", count, needed));
    Need<engine::Slider>("//Fill")->SetValue(isHighest ? 1 : Fraction(count, needed));
    Need<CUxButton>("//BuyNow")->SetGray(isHighest);
    Need<engine::Animator>("//AnimButton")->Play(isHighest ? "Still" : "Moving");
}

void CUxEventBankChest::FillRewardInfo() {
    mShownDay = GetTotalOfDaysSince1970();
    const Level& level = Levels()[mCurRewardLevel];
    // Today's place in DayCheckList picks the entry of RewardDisplayListByDay: with days 100, 101,
    // 102 and today 101 it is 1. The check below keeps a shorter display list from being read past
    // its end.
    const auto place =
        static_cast<size_t>(std::ranges::find(level.DayCheckList, mShownDay) - level.DayCheckList.begin());
    std::vector<RewardEntry> gifts;
    if (place < level.RewardDisplayListByDay.size()) {
        for (const engine::SharedJson& gift : level.RewardDisplayListByDay[place]) {
            gifts.push_back({CUxAssetManager::LoadAvatar(engine::Get<std::string>(*gift, "Ava")),
                             engine::Get<int>(*gift, "Quantity")});
        }
    }
    ShowRewards(Need("Rewards"), gifts);
}

void CUxEventBankChest::Update() {
    if (!mTask) return;
    // Time past the end counts as 0. Each remainder drops the larger unit first, so 1 day, 2
    // hours, 3 minutes and 4 seconds give 01, 02, 03 and 04.
    const int64_t left = std::max<int64_t>(mEvent->TimeRange.GetTimeRemaining(0), 0);
    SetText("txtDayremainBankChest", LoadKey("_event_candlesDays", TwoDigits(left / Day)));
    SetText("Time",
            LoadKey("_main_txtProfitTimeCountdown", TwoDigits(left / Day), TwoDigits(left % Day / Hour),
                    TwoDigits(left % Hour / Minute), TwoDigits(left % Minute / Second)));
    if (mShownDay != GetTotalOfDaysSince1970()) Refresh();
}

void CUxEventBankChest::OnClickBuyNow() {
    if (mTask->CountTarget >= Levels()[mNextLevel].Turn)
        return Dialogs::Refuse(LoadKey("_txt_ChestReachedMaxLevel"));
    // mCurProgressLevel is 0 here too, so without this check the tap would open the first level's
    // panel.
    if (!mIsReached) return;
    CUserCache::SetPreviousPopupInfo("MainEventPopup", mPlace);
    ShowPanel(Levels()[mCurProgressLevel].DirectBtn);
}

void CUxEventBankChest::OnClickClaim() {
    if (mBankKey.empty()) {
        return Dialogs::Refuse(
            LoadKey(mTask->ReceivedGift.empty() ? "_main_txtNoDailyRewardToClaim" : "_main_txtClaimAlready"));
    }
    Send(EOnlineAction::EventClaimBankChest, {{"packID", mTask->Info()->_ID}, {"bank_key", mBankKey}},
         &CUxEventBankChest::OnClaimBankChestComplete, &CUxEventBankChest::OnRefused);
}

void CUxEventBankChest::OnClaimBankChestComplete(const Answer& answer) {
    if (const engine::Json* reward = answer.ProfilePart("RewardInfo")) {
        if (const auto popup = ShowPopupOnTop<CRewardPopup>("RewardPopup")) popup->SetReward(*reward);
    }
    Refresh();
}

void CUxEventBankChest::OnRefused(const Answer& answer) {
    ShowEventRefusal(answer, {{404, "Bank Pack ID Config Not Found"},
                              {4090, "Pack not exist in user profile"},
                              {4091, "Bank Reward Key Invalid"}});
    Refresh();
}
