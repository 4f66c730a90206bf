/*
 * Turns a task into what a screen shows and into what the server is asked. A claim has two halves:
 * QueueClaim and Flush send it, and once it is accepted ShowClaimed looks for the reward in the
 * profile's list, which Flush has emptied beforehand. The reward tables serve both the preview of
 * a task and the claim of a subscription.
 */
#include "ui/screens/journal/Quests.h"

#include "core/Fraction.h"
#include "data/CLanguageManager.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "model/profile/ZUserProfile.h"
#include "model/rewards/ZReward.h"
#include "model/rewards/ZRewardInfo.h"
#include "model/tasks/ZTask.h"
#include "model/tasks/ZTaskInfo.h"
#include "session/OnlineActionTypes.h"
#include "session/ZAccount.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/dialogs/CRewardPopup.h"
#include "ui/framework/dialogs/Dialogs.h"

#include <boost/json.hpp>

namespace Quests {

namespace {

// SubscriptionReward wins when it reads as a number, otherwise RewardID counts: "12" beside a
// RewardID of 7 gives row 12, and a text that is no number gives row 7.
std::shared_ptr<ZRewardInfo> RewardRowOf(const ZTaskInfo& row) {
    const int rewardID = engine::ParseNumber<int>(row.SubscriptionReward).value_or(row.RewardID);
    return CDataManager::Instance()->GetRewardInfo(rewardID);
}

// None for none, and for what cannot be read.
std::shared_ptr<ZReward> Read(const engine::SharedJson& bundle) {
    auto reward = std::make_shared<ZReward>();
    // A true result of LoadJSON counts as failure, hence the negation.
    return bundle && !reward->LoadJSON(*bundle) ? reward : nullptr;
}

}  // namespace

// The reward row comes first, then the raw bundle in the task's own row; with neither, the list is
// empty.
std::vector<RewardEntry> ListPromised(const ZTaskInfo& row) {
    const std::shared_ptr<ZRewardInfo> reward = RewardRowOf(row);
    if (!reward) {
        const std::shared_ptr<ZReward> raw = Read(row.RawReward);
        return raw ? ListRewards(*raw) : std::vector<RewardEntry>();
    }
    std::vector<RewardEntry> entries;
    for (const auto& [key, amount] : reward->MetaData) {
        if (amount == 0) continue;
        const auto item = CDataManager::Instance()->GetItemInfo(key);
        // A key without an item row is taken for a currency.
        entries.push_back(item ? RewardEntry::Of(*item, amount) : RewardEntry::OfCurrency(key, amount));
    }
    return entries;
}

std::shared_ptr<ZReward> PromisedReward(const ZTaskInfo& row) {
    const std::shared_ptr<ZRewardInfo> reward = RewardRowOf(row);
    return reward ? Read(reward->MetaDataAsJson()) : nullptr;
}

void ShowWhatFits(engine::SceneObject* cells, std::vector<RewardEntry> entries) {
    // This may only shorten: on 3 cells, 5 entries become the first 3, but 2 stay 2, as resizing
    // to 3 would append a blank one.
    entries.resize(std::min(entries.size(), engine::Need(cells, "")->Children().size()));
    ShowRewards(cells, entries);
}

void ShowProgress(engine::SceneObject* group, const ZTask& task) {
    const int count = task.CountTarget, target = task.TargetCount();
    const engine::Bound<engine::Label> figures = engine::Need(group, "")->GetBelow<engine::Label>();
    figures->SetText(engine::Format("{0}/{1}", count, target));
    engine::Need<engine::Slider>(group, "Fill")->SetValue(Fraction(count, target));
}

// The task must have its row, which is read without a check. A subscription is claimed by the ID
// in that row, any other task by its own.
void QueueClaim(const ZTask& task) {
    ZAccount* account = ZAccount::Instance();
    const ZTaskInfo& row = *task.Info();
    if (task.IsSubscriptionQuest)
        return account->AddOnlineAction(EOnlineAction::Subscription, {{"subsID", row.SubscriptionID}});
    const bool isEvent = row.Type == "event" || row.Place == "PopupDaily";
    account->AddOnlineAction(isEvent ? EOnlineAction::EventTaskComplete : EOnlineAction::TaskComplete,
                             {{"taskID", task._ID}});
}

void Flush(engine::Callback<bool> answered) {
    // An answer without a reward must not pass for the one before.
    Me().ListRewardJson().clear();
    ZAccount::Instance()->FlushAction(std::move(answered));
}

void Claim(const ZTask& task, engine::Callback<bool> answered) {
    QueueClaim(task);
    Flush(std::move(answered));
}

// A subscription's reward is taken from the tables, not from the answer. For other tasks only the
// first result is read, so call this after each accepted claim, before the next Flush clears the
// list.
std::shared_ptr<ZReward> ShowClaimed(const ZTask& task) {
    const std::vector<engine::SharedJson>& results = Me().ListRewardJson();
    const std::shared_ptr<ZReward> reward = task.IsSubscriptionQuest
                                                ? PromisedReward(*task.Info())
                                                : Read(results.empty() ? nullptr : results.front());
    if (!reward) return nullptr;
    if (const auto popup = ShowPopupOnTop<CRewardPopup>("RewardPopup")) popup->SetReward(reward);
    return reward;
}

void ShowClaimFailure() {
    Dialogs::Refuse("txt_error_title", CLanguageManager::LoadKey("txt_claim_reward_error"));
}

}  // namespace Quests
