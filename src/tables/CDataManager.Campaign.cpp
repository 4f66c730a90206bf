/*
 * Looks up campaign nodes and chapters in the tables by number. The two "next" lookups follow
 * links kept in the node rows: one goes forward along an elite node's unlock list, the other
 * searches for the row whose elite list names the given node. A miss gives null, and the node
 * lookups also log it.
 */
#include "tables/CDataManager.h"

#include "core/ZLog.h"
#include "model/campaign/ZCampaignChapterInfo.h"
#include "model/nodes/ZNodeInfo.h"

namespace ZLog = ZCore::ZLog;

std::shared_ptr<ZNodeInfo> CDataManager::GetNodeInfo(int nodeID) {
    const auto node = ListNodeInfo.Find(&ZNodeInfo::_ID, nodeID);
    if (!node) ZLog::Log(ZLog::LOG_EXCEPTION, "not found NodeID={0}", nodeID);
    return node;
}

std::shared_ptr<ZNodeInfo> CDataManager::GetNextEliteNode(int curEliteNodeID) {
    const auto elite = GetNodeInfo(curEliteNodeID);
    // Only the first entry of the unlock list counts. An unknown ID is logged by GetNodeInfo and
    // again below.
    if (elite && !elite->NodeUnlockList.empty()) return GetNodeInfo(elite->NodeUnlockList.front());
    ZLog::Log(ZLog::LOG_EXCEPTION, "not found next elite NodeID of elite node ID = {0}", curEliteNodeID);
    return nullptr;
}

std::shared_ptr<ZNodeInfo> CDataManager::GetNextNormalNodeOfEliteNode(int nextEliteNodeID) {
    const auto node = ListNodeInfo.FindIf(
        [=](const ZNodeInfo& row) { return std::ranges::count(row.EliteNodeIDList, nextEliteNodeID) > 0; });
    if (node) return node;
    ZLog::Log(ZLog::LOG_EXCEPTION, "not found next normal Node of elite node ID = {0}", nextEliteNodeID);
    return nullptr;
}

std::shared_ptr<ZCampaignChapterInfo> CDataManager::GetCampaignChapterInfo(int chapter) {
    return ListCampaignChapterInfo.Numbered(&ZCampaignChapterInfo::_Chapter, chapter);
}
