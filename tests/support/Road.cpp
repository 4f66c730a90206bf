/*
 * Looks up battles of the campaign in the game's own tables.
 */
#include "support/Road.h"

#include "engine/Text.h"
#include "model/campaign/ZCampaignChapterInfo.h"
#include "model/nodes/ZNodeInfo.h"
#include "tables/CDataManager.h"

namespace Road {

int LastNodeID() { return CDataManager::Instance()->ListCampaignChapterInfo().back()->EndNodeID; }

int ChapterOf(int nodeID) { return CDataManager::Instance()->GetNodeInfo(nodeID)->Chapter; }

std::string PlaceOf(int nodeID) {
    const int chapter = ChapterOf(nodeID);
    // Places count from 0: in a chapter that begins at 20001, battle 20003 is "Node_2".
    const int place = nodeID - CDataManager::Instance()->GetCampaignChapterInfo(chapter)->BeginNodeID;
    return engine::Format("Chap_{0}/Node_{1}", chapter, place);
}

}  // namespace Road
