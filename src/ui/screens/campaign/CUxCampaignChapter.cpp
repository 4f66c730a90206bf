/*
 * Ties one row of the chapter table to the node buttons below this object, and turns a tap on one
 * into the node's screen. Init has to come first, since the greying, the particles and the tap
 * handlers all work on the list it fills. A tap must pass the node's own CanBeOpened and, during
 * the tutorial, match the one node allowed; then the node becomes the current one and its panel
 * opens.
 */
#include "ui/screens/campaign/CUxCampaignChapter.h"

#include "data/CUserCache.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Label.h"
#include "model/campaign/ZCampaignChapterInfo.h"
#include "model/nodes/ZNodeInfo.h"
#include "tables/CDataManager.h"
#include "ui/screens/campaign/CCampaignNodeInfoPanel.h"
#include "ui/screens/campaign/CUxButtonCampaignNode.h"
#include "ui/screens/common/CampaignNodes.h"
#include "ui/screens/common/Lobby.h"

void CUxCampaignChapter::Init(const ZCampaignChapterInfo* chapter) {
    if (!chapter) return;
    mNodes.clear();
    for (int index = 0; index < chapter->NodeQuantity(); ++index) {
        const auto node = engine::Need<CUxButtonCampaignNode>(Owner(), "Node_" + engine::ToText(index));
        // A child that is not found is left out, so positions in mNodes can differ from the names:
        // without "Node_1", GetButtonNode(1) gives "Node_2".
        if (!node) continue;
        // The IDs of a chapter run on without gaps from BeginNodeID: if that is 101 in chapter 2,
        // index 4 is node 105 with the caption "2-5".
        node->Init(CDataManager::Instance()->GetNodeInfo(chapter->BeginNodeID + index));
        engine::May<engine::Label>(node.Owner(), "Number/Text")
            ->SetText(engine::Format("{0}-{1}", chapter->_Chapter, index + 1));
        mNodes.push_back(node);
    }
}

void CUxCampaignChapter::SetChapterToGrayScale() {
    for (const auto& node : mNodes) node->SetNodeToGrayScale();
}

void CUxCampaignChapter::ReturnNodeParticle() {
    for (const auto& node : mNodes) node->ReturnParticle();
}

CUxButtonCampaignNode* CUxCampaignChapter::GetButtonNode(int index) const {
    return index >= 0 && index < std::ssize(mNodes) ? mNodes[static_cast<size_t>(index)].Get() : nullptr;
}

void CUxCampaignChapter::AddNodeEvent() {
    // The handler holds its own copy of the binding, so it does not depend on mNodes, which Init
    // clears.
    for (const auto& node : mNodes)
        node->onClick.Set(this, [this, node](const engine::PointerEvent*) { OnClickNode(*node); });
}

void CUxCampaignChapter::RemoveNodeEvent() {
    for (const auto& node : mNodes) node->onClick.Clear();
}

void CUxCampaignChapter::SetTutorialSelectNodeCondition(bool isTutorial, int nodeID) {
    mTutorialNodeID = isTutorial ? std::optional(nodeID) : std::nullopt;
}

void CUxCampaignChapter::OnClickNode(const CUxButtonCampaignNode& node) const {
    if (!node.CanBeOpened()) return;
    const int nodeID = node.Info()->_ID;
    if (mTutorialNodeID && *mTutorialNodeID != nodeID) return;
    // Reached only after both checks, so a refused tap leaves the tutorial and the sought item as
    // they were.
    Lobby::HideTutorial();
    CUserCache::SetIDItemFind("");
    CampaignNodes::SetCurrentNode(*node.Info());
    CampaignNodes::Show<CCampaignNodeInfoPanel>(
        "CampaignNodeInfoPanel", [nodeID](CCampaignNodeInfoPanel& panel) {
            panel.SetCampaignNormalNode(nodeID, CCampaignNodeInfoPanel::ETab::CampNormal);
        });
}
