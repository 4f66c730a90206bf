#pragma once

#include "ui/framework/CUxBase.h"
#include "ui/framework/CUxManager.h"

class ZCampaign;
class ZNodeInfo;

// What the screens of the campaign share.
namespace CampaignNodes {

// The thousands digit of a node's ID: 0 for a normal node, 1 and 2 for its elites. A castle is the second.
constexpr int TabOf(int nodeID) { return nodeID / 1000 % 10; }
constexpr int NormalNodeOf(int nodeID) { return nodeID - TabOf(nodeID) * 1000; }

// The player's.
ZCampaign& Progress();
// Screens that return to the campaign show this node, and the map its chapter.
void SetCurrentNode(const ZNodeInfo& node);
// The device remembers one for all its players: who has not come so far gets his furthest one.
int CurrentNodeID();
// A dot in a row of pages.
engine::Sprite* Dot(bool isCurrent);

// The screen of one node, for all who lead the player there.
class Screen {
public:
    // Normal or elite.
    virtual void SetCampaignNode(int nodeID) = 0;
    virtual void SetCastleNode(int castleNodeID, bool refreshNow) = 0;

protected:
    ~Screen() = default;
};
// From any scene.
void Open(int nodeID);
void OpenCastle(int castleNodeID);

// Shows a panel of the lobby from any scene, and hands it to `prepare` before the player sees it.
template <class Panel, class Prepare>
void Show(std::string_view name, Prepare prepare) {
    CUxManager* manager = CUxManager::Instance();
    const CUxScene* scene = manager->GetSceneOfPanel(name);
    CUxBase* found = scene ? scene->Find(name) : nullptr;
    auto* panel = dynamic_cast<Panel*>(found);
    if (panel) manager->ShowPanelOfScene(name, {found, [panel, prepare] { prepare(*panel); }});
}
// Takes a step off the way back, and names the panel to show. Whoever came from the heroes to look for an
// item returns to the hero who needs it.
std::string PopWayBack();

}  // namespace CampaignNodes
