/*
 * Shows the title of a lost battle and leads the player out of its scene. Both buttons go through
 * one helper, which is given a panel and, for a retry, a step to run on arrival.
 */
#include "ui/screens/campaign/CCampaignDefeatPopup.h"

#include "data/CUserCache.h"
#include "engine/widgets/Image.h"
#include "model/nodes/ZNodeInfo.h"
#include "presentation/audio/CAudioManager.h"
#include "ui/screens/common/BattleResult.h"
#include "ui/screens/common/CampaignNodes.h"

namespace {

// A battle of the crusade always returns to its own node.
void LeaveFor(std::string_view panel, engine::Callback<> arrived = nullptr) {
    // The crusade overrides both arguments. The arrival step has to go too, because it would open
    // the fought node over the crusade's panel.
    if (CUserCache::GetGameMode() == VORN::EGameMode::Crusade) {
        panel = "CrusadeNodeInfoPanel";
        arrived = nullptr;
    }
    CAudioManager::Instance()->OnActionpharseEnd();
    CUxManager* manager = CUxManager::Instance();
    manager->ShowPanelOfScene(manager->PopFlow(panel), std::move(arrived));
    manager->ShowLoading();
}

void _ReloadNodeInfoPanel() {
    const auto node = BattleResult::FoughtNode();
    // Without a fought node the player simply stays on the map.
    if (!node) return;
    // The node is made current before its panel opens.
    CampaignNodes::SetCurrentNode(*node);
    CampaignNodes::Open(node->_ID);
}

}  // namespace

void CCampaignDefeatPopup::OnInit() {
    OnTap("Retry", &CCampaignDefeatPopup::OnClickRetry);
    OnTap("Quit", &CCampaignDefeatPopup::OnClickQuit);
    BattleResult::TakeOver(*this);
}

void CCampaignDefeatPopup::OnEnter() {
    Need<engine::Image>("DecorTitle")->SetSprite(BattleResult::Title(/*isWon=*/false));
}

void CCampaignDefeatPopup::OnClickRetry() { LeaveFor("CampaignMapPanel", _ReloadNodeInfoPanel); }

void CCampaignDefeatPopup::OnClickQuit() {
    LeaveFor(CUxManager::Instance()->CheckFlowExist("HeroInfoPanel") ? "HeroInfoPanel" : "CampaignMapPanel");
}
