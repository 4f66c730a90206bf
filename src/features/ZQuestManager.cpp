/*
 * Turns each subscription offer into a task and appends these tasks to the player's own.
 * OnQuestListRefresh swaps the ones it added earlier for new ones, then has the popups rebuilt and
 * the collectable tasks counted, as both read the finished list. The results stay in the public
 * fields until the next run.
 */
#include "features/ZQuestManager.h"

#include "features/ZPopupManager.h"
#include "model/profile/ZUserProfile.h"
#include "model/shop/PurchaseRows.h"
#include "model/tasks/ZTask.h"
#include "model/tasks/ZTaskInfo.h"
#include "tables/CDataManager.h"

namespace {

using Task = std::shared_ptr<ZTask>;

// As the day that can be claimed, and as the days that are left.
constexpr std::string_view NoDay = "0";

// What a subscription shows to those who do not have it.
std::string LastReward(const ZSubscription& offer) {
    // The last entry within the offer's days that is not "null". With the days "a", "null", "b",
    // "c" and a TotalDay of 3 it is "b"; without such an entry it is empty.
    std::string last;
    for (size_t day = 0; day < offer.Day.size() && std::cmp_less(day, offer.TotalDay); ++day) {
        if (offer.Day[day] != "null") last = offer.Day[day];
    }
    return last;
}

Task QuestOf(const ZSubscription& offer, ZUserProfile& player) {
    const auto entry = player.Subscription().find(offer.SubscriptionID);
    // Reward, day and days left.
    std::vector<std::string_view> state;
    // The pieces are views into the profile's text, so that entry must stay unchanged until the
    // row is loaded.
    if (entry != player.Subscription().end()) state = engine::Split(entry->second, '|');

    auto row = std::make_shared<ZTaskInfo>();
    // "b|3|12" gives reward "b", day 3 and 12 days left. Fewer than three pieces are treated like
    // no entry at all.
    if (state.size() >= 3) {
        row->LoadFromSubscription(offer, state[0], state[1], state[2]);
    } else {
        row->LoadFromSubscription(offer, LastReward(offer), NoDay, NoDay);
    }
    auto quest = std::make_shared<ZTask>();
    quest->IsSubscriptionQuest = true;
    // The status is read from the row, so this has to precede the move below.
    quest->SetStatus(row->SubscriptionDayNo != NoDay ? ZTask::DONE_TAG : ZTask::DOING_TAG);
    quest->SetInfo(std::move(row));
    return quest;
}

bool IsRunning(const Task& quest) { return quest->Info()->SubscriptionDayLeft != NoDay; }
bool IsAdvertisement(const Task& quest) { return quest->Info()->IsShowed && !IsRunning(quest); }

}  // namespace

void ZQuestManager::OnQuestListRefresh() {
    ZUserProfile* player = ZUserProfile::Instance();
    if (!player) return;
    std::vector<Task> quests;
    for (const auto& offer : CDataManager::Instance()->ListSubscription()) {
        quests.push_back(QuestOf(*offer, *player));
    }
    HasSubActive = std::ranges::any_of(quests, IsRunning);
    // Who has one is not offered the next.
    const auto advertisement = std::ranges::find_if(quests, IsAdvertisement);
    // Only the first advertisement in the order of the offers goes; later ones stay.
    if (HasSubActive && advertisement != quests.end()) quests.erase(advertisement);

    ZUserProfile::Tasks& tasks = player->ListTask();
    // Without this, each refresh would add the subscription tasks once more.
    std::erase_if(tasks, [](const Task& task) { return task->IsSubscriptionQuest; });
    tasks.insert(tasks.end(), quests.begin(), quests.end());
    ZPopupManager::Instance()->OnPopupInfoListRefresh();
    _UpdateTaskCanCollect();
}

void ZQuestManager::_UpdateTaskCanCollect() {
    // Reset before the check for a player, so that without one nothing is left to collect.
    NumTaskCanCollect = 0;
    TaskDoneType.clear();
    ZUserProfile* player = ZUserProfile::Instance();
    if (!player) return;
    for (const Task& task : player->ListTask()) {
        const ZTaskInfo& row = *task->Info();
        if (!row.IsShowed || !task->IsQuestDone() || !task->IsDisplayQuest()) continue;
        ++NumTaskCanCollect;
        // Each type is listed once, in the order of its first task: types A, B, A give a count of
        // 3 but only A and B here.
        if (std::ranges::count(TaskDoneType, row.Type) == 0) TaskDoneType.push_back(row.Type);
    }
}
