/*
 * Finds task and popup rows in the tables, and tasks among those the player holds. The table
 * lookups go by a key, while the player lookups run a test on the row behind each held task.
 */
#include "tables/CDataManager.h"

#include "model/profile/ZUserProfile.h"
#include "model/tasks/ZPopupInfo.h"
#include "model/tasks/ZTask.h"
#include "model/tasks/ZTaskInfo.h"
#include "model/tasks/ZTaskInvestment.h"

namespace {

// The first task of the player whose row passes the test.
template <class Test>
std::shared_ptr<ZTask> FindOwnTask(Test test) {
    ZUserProfile* player = ZUserProfile::Instance();
    // Without a player there are no tasks to search, and the answer is the same null as for no
    // match.
    if (!player) return nullptr;
    for (const std::shared_ptr<ZTask>& task : player->ListTask()) {
        // The row is dereferenced unchecked, so each held task must have one.
        if (test(*task->Info())) return task;
    }
    return nullptr;
}

}  // namespace

std::shared_ptr<ZTaskInfo> CDataManager::GetTaskByID(std::string_view id) {
    return ListTaskInfo.Find(&ZTaskInfo::_ID, id);
}

std::shared_ptr<ZTaskInvestmentInfo> CDataManager::GetTaskInvestmentByID(std::string_view id) {
    return ListTaskInvestmentInfo.Find(&ZTaskInvestmentInfo::_ID, id);
}

std::shared_ptr<ZPopupInfo> CDataManager::GetPopupInfo(std::string_view popupInfoID) {
    return ListPopupInfo.Find(&ZPopupInfo::PopupInfoID, popupInfoID);
}

std::shared_ptr<ZTask> CDataManager::GetTaskByPopupInfoID(std::string_view popupInfoID) {
    return FindOwnTask(
        [=](const ZTaskInfo& row) { return row.HasPopup() && row.PopupInfoID == popupInfoID; });
}

std::shared_ptr<ZTask> CDataManager::GetTaskByTaskD(std::string_view taskID) {
    // A row without an ID is ruled out first; otherwise a request with an empty ID would match it.
    return FindOwnTask([=](const ZTaskInfo& row) { return !row._ID.empty() && row._ID == taskID; });
}
