/*
 * Fills the rows of the notice board: tabs, chores with a claim button, and packs with a buy
 * button. A chore and a pack each share a ZTask with whoever handed it over: SetData keeps it,
 * Refresh draws the row from it, and a tap starts the claim or the purchase. When the result
 * comes, the row tells the player, redraws itself and then raises its event, after a failure as
 * well.
 */
#include "ui/screens/events/EventRows.h"

#include "data/CLanguageManager.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Tab.h"
#include "features/ZEventManager.Events.h"
#include "model/profile/ZUserProfile.h"
#include "model/tasks/ZTask.h"
#include "model/tasks/ZTaskInfo.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "session/OnlineActionTypes.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/CRewardPopup.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/journal/Quests.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;
using engine::Format;
using engine::Json;

namespace {

constexpr char Invalid[] = "invalid";  // it can no longer be done

// A chore that asks for a level counts only while the player is below it. "lvup_30"
std::string LevelProgress(ZTask& task, std::string_view action) {
    // "lvup_30" at level 12 gives "12/30". At level 30 with CountTarget still 0 the shared task is
    // marked invalid and the text is empty; with any other CountTarget it stays as it is and shows
    // "30/30". substr needs at least five characters, which the caller's test for "lvup_" ensures.
    const int level = Me().Level(), wanted = engine::ParseNumber<int>(action.substr(5)).value_or(0);
    if (task.CountTarget != 0 || level < wanted) return Format("{0}/{1}", level, wanted);
    task.SetStatus(Invalid);
    return "";
}

std::string ProgressOf(ZTask& task) {
    constexpr std::string_view Counted[] = {"collect", "use", "boss_damage", "complete"};
    if (task.Status == Invalid) return "";
    const ZTaskInfo& row = *task.Info();
    const std::string action = engine::ToLower(row.Action);
    // Compared in lower case and by the beginning only, so "Use_x" counts as well. A CountTarget
    // of 3 with a Turn of 10 reads "3/10".
    if (std::ranges::any_of(Counted, [&](std::string_view begin) { return action.starts_with(begin); }))
        return Format("{0}/{1}", task.CountTarget, row.Turn);
    const bool isLevel = action.starts_with("lvup_") && engine::ToLower(row.Target) == "account";
    return isLevel ? LevelProgress(task, action) : "";
}

// The number left, or the words for none.
std::string Left(const Json* texts, int left, std::string_view some, std::string_view none) {
    // The words for none need both an empty stock and a text for it. If the event has no such
    // text, the number is shown after all, even 0.
    const std::string soldOut = left > 0 ? "" : EventText(texts, none);
    return soldOut.empty() ? Format(EventText(texts, some), left) : soldOut;
}

std::vector<RewardEntry> ListDisplayed(const ZTaskInfo& pack) {
    std::vector<RewardEntry> entries;
    if (!pack.Display) return entries;
    for (const auto& [key, thing] : engine::Members(*pack.Display)) {
        const Json* avatar = engine::Find(thing, "Avatar");
        const Json* quantity = engine::Find(thing, "Quantity");
        // A thing without a picture or a quantity is left out; a quantity that cannot be read
        // becomes 0.
        if (avatar && quantity)
            entries.push_back(
                {CUxAssetManager::LoadAvatar(engine::Text(*avatar)), engine::As<int>(*quantity).value_or(0)});
    }
    return entries;
}

}  // namespace

std::string EventText(const Json* texts, std::string_view key) {
    const Json* text = texts ? engine::Find(*texts, key) : nullptr;
    return text ? LoadKey(engine::Text(*text)) : "";
}

void ShowEventRefusal(const ZClientV2::ZResponse& answer, std::initializer_list<EventRefusal> known) {
    const auto* refusal = std::ranges::find(known, answer.Error, &EventRefusal::code);
    if (refusal == known.end()) return Dialogs::ShowRefusal(answer);
    Dialogs::Refuse(LoadKey("_event_error", answer.Error), LoadKey(refusal->reason));
}

void CUxEventTab::SetData(const ZEventManager::ZEvent* info) {
    SetText("Text",
            info ? EventText(info->GetLocalizedDisplayDataPopup(), "tab") : LoadKey("_event_tabTask"));
    SetNoti(false);
}

void CUxEventTab::SetSelected(bool isActive) { Need<engine::Tab>("")->SetCurrent(isActive); }

void CUxEventAchivement::SetData(std::shared_ptr<ZTask> task, std::string eventID) {
    mTask = std::move(task);
    mEventID = std::move(eventID);
    Quests::ShowWhatFits(Need("Rewards"), Quests::ListPromised(*mTask->Info()));
    OnTap("Claim", &CUxEventAchivement::OnClickReceive);
    Refresh();
}

void CUxEventAchivement::Refresh() {
    const ZTaskInfo& row = *mTask->Info();
    const Json* texts = row.GetLocalizedDisplayInfo();
    // A Limit of 5 with a CountLimit of 2 leaves 3, shown as "3/5". The number left does not go
    // below 0.
    const int left = std::max(row.Limit - mTask->CountLimit, 0);
    SetText("Target", EventText(texts, "r1"));
    SetText("Remain", Format(EventText(texts, "r2"), Format("{0}/{1}", left, row.Limit)));
    // This has to run before ShowClaimState: ProgressOf may turn the status to invalid, and the
    // cover and the button are drawn from that status.
    SetText("Progress", texts ? ProgressOf(*mTask) : "");
    ShowClaimState();
}

void CUxEventAchivement::ShowClaimState() {
    const int limit = mTask->Info()->Limit;
    const bool isInvalid = mTask->Status == Invalid, isReceived = mTask->Status == ZTask::REWARD_TAG;
    // A limit of -1 means no limit. With a limit of 3 and a CountLimit of 3 the chore is used up:
    // it is dimmed, and its button stays in sight but cannot be used.
    const bool hasClaims = limit == -1 || mTask->CountLimit < limit;
    const bool isUsedUp = limit >= 1 && !hasClaims;
    Need("Dim").Show(isInvalid || isReceived || isUsedUp);
    Need("Received").Show(isReceived);
    Need("Invalid").Show(isInvalid);
    Need("Claim").Show(!isInvalid && !isReceived);
    Need<CUxButton>("Claim")->SetUsable(mTask->Status == ZTask::DONE_TAG && hasClaims);
}

void CUxEventAchivement::OnClickReceive() {
    if (mTask->IsQuestDone())
        Quests::Claim(*mTask, Await<bool>(&CUxEventAchivement::_OnEventClaimRewardComplete));
}

void CUxEventAchivement::_OnEventClaimRewardComplete(bool success) {
    if (success) {
        Quests::ShowClaimed(*mTask);
        CAnalyticTrackingMethod::SendEventAchievementAnalyticReport(
            mEventID, mTask->IsSubscriptionQuest ? mTask->Info()->SubscriptionID : mTask->_ID);
    } else {
        Quests::ShowClaimFailure();
    }
    Refresh();
    OnClaimed.Raise();
}

void CUxEventPromotionPack::SetData(std::shared_ptr<ZTask> task, std::string eventID) {
    mTask = std::move(task);
    mEventID = std::move(eventID);
    Quests::ShowWhatFits(Need("Rewards"), ListDisplayed(*mTask->Info()));
    OnTap("Buy", &CUxEventPromotionPack::OnClickBuy);
    // ShowPrice leaves these texts alone for an invalid pack or one without a price, so they are
    // emptied here, or a row used again would keep another pack's price.
    for (const char* price : {"//Price1/txtPrice", "//Price2/txtPrice"}) SetText(price, "");
    Refresh();
}

void CUxEventPromotionPack::Refresh() {
    // The stock for everybody is kept as text; one that cannot be read counts as 0, so the pack is
    // not on sale. The player's share is the maximum less CountTarget: 5 less 3 leaves 2. Both
    // have to be above 0 for the button to work, and ShowStock gets them raised to 0 if they are
    // negative.
    const int forEverybody = engine::ParseNumber<int>(mTask->ServerPurchasesRemain).value_or(0);
    const int forPlayer = mTask->Info()->MaxIndividualPurchases - mTask->CountTarget;
    ShowStock(std::max(forEverybody, 0), std::max(forPlayer, 0));
    ShowPrice();
    const bool isOnSale = forEverybody > 0 && forPlayer > 0;
    Need("Dim").Show(!isOnSale);
    Need<CUxButton>("Buy")->SetUsable(isOnSale);
}

void CUxEventPromotionPack::ShowStock(int forEverybody, int forPlayer) {
    const Json* texts = mTask->Info()->GetLocalizedDisplayInfo();
    SetText("Target", EventText(texts, "r1"));
    SetText("Progress", Left(texts, forEverybody, "r2", "r4"));
    SetText("Remain", Left(texts, forPlayer, "r3", "r5"));
}

void CUxEventPromotionPack::ShowPrice() {
    const engine::SharedJson& price = mTask->Info()->Price;
    if (mTask->Status == Invalid || !price) return;
    engine::Sprite* currency =
        CUxAssetManager::LoadAvatar("ava_" + engine::Get<std::string>(*price, "Currency"));
    SetText("//Price1/txtPrice", engine::Get<std::string>(*price, "Price", "0"));
    SetText("//Price2/txtPrice", engine::Get<std::string>(*price, "Promotion", "0"));
    Need<engine::Image>("//Price1/Icon")->SetSprite(currency);
    Need<engine::Image>("//Price2/Icon")->SetSprite(currency);
}

void CUxEventPromotionPack::OnClickBuy() {
    Send(EOnlineAction::EventPromoPackBuy, {{"packID", mTask->_ID}},
         &CUxEventPromotionPack::_OnEventBuyComplete, &CUxEventPromotionPack::OnRefused);
}

void CUxEventPromotionPack::_OnEventBuyComplete(const Answer& answer) {
    const Json* sold = answer.ProfilePart("EvPromoLimit");
    if (sold && engine::Find(*sold, mTask->_ID)) {
        // The answer brings the number sold, but the task keeps the number left: 100 for sale and
        // 37 sold gives "63". It is stored as text because Refresh parses it, and it has to be set
        // before Refresh runs below.
        const int left = mTask->Info()->MaxServerPurchases - engine::Get<int>(*sold, mTask->_ID);
        mTask->ServerPurchasesRemain = engine::ToText(left);
        CAnalyticTrackingMethod::SendEventPromotionAnalyticReport(mEventID, mTask->_ID);
    }
    if (const Json* reward = answer.ProfilePart("RewardInfo")) {
        if (const auto popup = ShowPopupOnTop<CRewardPopup>("RewardPopup")) popup->SetReward(*reward);
    }
    Refresh();
    OnBought.Raise();
}

void CUxEventPromotionPack::OnRefused(const Answer& answer) {
    constexpr int NotEnoughMoney = 4093;
    // Too little money has a message of its own, so this code is handled before the table of known
    // refusals.
    if (answer.Error == NotEnoughMoney) {
        Dialogs::Refuse("_txtNotification", LoadKey("_txtNotEnoughMoney"));
    } else {
        ShowEventRefusal(answer, {{404, "Promo Pack Config Not Found"},
                                  {4090, "Pack not exist in user profile"},
                                  {4091, "Pack Individual buy reach limit"},
                                  {4092, "Pack Server buy reach limit"}});
    }
    // OnBought is raised after a refusal too, so a listener must not take it as proof of a
    // purchase.
    Refresh();
    OnBought.Raise();
}
