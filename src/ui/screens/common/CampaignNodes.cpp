/*
 * Keeps the node that the campaign's screens return to, and opens the screen of a node from any
 * scene.
 */
#include "ui/screens/common/CampaignNodes.h"

#include "data/CUserCache.h"
#include "model/campaign/ZCampaign.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ZUserProfile.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/Screens.h"

namespace CampaignNodes {

ZCampaign& Progress() { return Me().Campaign(); }

void SetCurrentNode(const ZNodeInfo& node) {
    // Node and chapter are saved together, so that the map opens where the node lies.
    CUserCache::SetCampaignCurrentNodeID(node._ID);
    CUserCache::SetCampaignCurrentChapter(node.Chapter);
}

int CurrentNodeID() {
    const int current = CUserCache::GetCampaignCurrentNodeID();
    // A saved node that this player's progress lacks is passed over, but stays saved.
    return Progress().GetNode(current) ? current : Progress().HighestNodeID;
}

void Open(int nodeID) {
    Show<Screen>("CampaignNodeInfoPanel", [nodeID](Screen& screen) { screen.SetCampaignNode(nodeID); });
}

void OpenCastle(int castleNodeID) {
    Show<Screen>("CampaignNodeInfoPanel",
                 [castleNodeID](Screen& screen) { screen.SetCastleNode(castleNodeID, true); });
}

engine::Sprite* Dot(bool isCurrent) {
    return CUxAssetManager::LoadAtlas_General(isCurrent ? "N_BTT_node_on" : "N_BTT_node_off");
}

std::string PopWayBack() {
    // Called once and kept, since the call takes a step off the way back.
    const std::string panel = CUxManager::Instance()->GetPopFlow();
    return panel == "CharacterSelectionPanel" ? "HeroInfoPanel" : panel;
}

}  // namespace CampaignNodes
