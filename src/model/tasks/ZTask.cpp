/*
 * Reads the player's progress on a task and joins it to the row that describes the task. LoadJSON
 * looks the row up in the tables by _ID; Info() asks a running event for as long as that row is
 * absent or a placeholder, and makes a placeholder when nothing else is there. The state queries
 * and the comparison by opening hour go through Info(), so they may replace the cached row
 * although they are const.
 */
#include "model/tasks/ZTask.h"

#include "features/ZEventManager.h"
#include "model/Reading.Answers.h"
#include "model/Reading.h"
#include "model/tasks/ZTaskInfo.h"
#include "session/ZServerManager.h"
#include "tables/CDataManager.h"

using engine::Json;

namespace {

std::shared_ptr<ZTaskInfo> EventRow(std::string_view taskID) {
    const ZEventManager* events = ZServerManager::Find<ZEventManager>();
    return events ? events->GetTaskInfo(taskID) : nullptr;
}

template <class T>
int Order(const T& first, const T& second) {
    if (first == second) return 0;
    return first < second ? -1 : 1;
}

// As in a dictionary: by the letters, and only then small ones before capitals.
int OrderOfIDs(const std::string& first, const std::string& second) {
    const int byLetters = Order(engine::ToLower(first), engine::ToLower(second));
    // The arguments are swapped on purpose: capitals have the lower codes, so "Ab" < "ab", and the
    // swap puts "ab" before "Ab".
    return byLetters != 0 ? byLetters : Order(second, first);
}

}  // namespace

std::optional<engine::ParseError> ZTask::LoadJSON(const Json& data) {
    static const engine::JsonField<ZTask> Fields[] = {
        {"_ID", &ZTask::_ID},
        {"Count", &ZTask::CountTarget},
        {"Status", &ZTask::Status},
        {"TTL", &ZTask::TimeToLive},
        {"RecivedGift", Reading::AsTexts<&ZTask::ReceivedGift>},
        {"BeginDayNo", &ZTask::BeginDayNo},
        {"Target", &ZTask::Target},
        {"Action", &ZTask::Action},
    };
    std::optional<engine::ParseError> error = engine::ReadRecord(data, *this, Fields);
    // Needs _ID, so it comes after the reading; it runs even if that reported an error.
    mTaskInfo = CDataManager::Instance()->GetTaskByID(_ID);
    return error;
}

const std::shared_ptr<ZTaskInfo>& ZTask::Info() const {
    // Only a real row is final. A placeholder is tried again at each call, so a task whose event
    // arrives later still gets its row.
    if (mTaskInfo && !mTaskInfo->IsDummy) return mTaskInfo;
    if (std::shared_ptr<ZTaskInfo> row = EventRow(_ID)) mTaskInfo = std::move(row);
    if (!mTaskInfo) mTaskInfo = ZTaskInfo::CreateNullTask();
    return mTaskInfo;
}

int ZTask::TargetCount() const { return Info()->Turn; }

bool ZTask::IsQuestDone() const { return Status == DONE_TAG && Info()->IsActiveNow(); }
bool ZTask::IsQuestReward() const { return Status == REWARD_TAG && Info()->IsActiveNow(); }

bool ZTask::IsDisplayQuest() const {
    if (Status != DOING_TAG && Status != DONE_TAG) return false;
    // The bounds for counting decide whether there is a window at all, those for appearing whether
    // it is listed now.
    return !Info()->IsTimeConditionTask() || Info()->IsInTimeConditionDisplay();
}

int ZTask::CompareIDAlphabetTask::Compare(const ZTask& first, const ZTask& second) {
    enum class Group { Nameless, Named, Subscription };
    const auto groupOf = [](const ZTask& task) {
        if (!task._ID.empty()) return Group::Named;
        return task.IsSubscriptionQuest ? Group::Subscription : Group::Nameless;
    };
    // The enumerators are compared by value, so their order above is the order of the groups.
    const int byGroup = Order(groupOf(first), groupOf(second));
    return byGroup != 0 ? byGroup : OrderOfIDs(first._ID, second._ID);
}

int ZTask::CompareTimeConditionTask::Compare(const ZTask* first, const ZTask* second) {
    if (!first || !second) return Order(first != nullptr, second != nullptr);
    const auto opening = [](const ZTask& task) {
        const int64_t begin = task.Info()->TimeConditionBegin;
        // false sorts before true, so the flag moves NoTime to the end: a task opening at 3600000
        // gives (false, 3600000) and precedes (true, -1), though -1 is the smaller number.
        return std::pair(begin == ZTaskInfo::NoTime, begin);
    };
    return Order(opening(*first), opening(*second));
}
