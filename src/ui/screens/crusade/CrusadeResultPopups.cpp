/*
 * Shows the outcome of a crusade battle in one of two popups. The victory reads the current reward
 * and the fought node, sums up the loot on entry and drops it when hidden; the defeat sets just a
 * title. Both tell the audio manager on quitting and then unwind the flow, the victory to the list
 * of packages and the defeat to the level's own panel.
 */
#include "ui/screens/crusade/CrusadeResultPopups.h"

#include "data/CUserCache.h"
#include "engine/widgets/Image.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ZUserProfile.h"
#include "model/rewards/ZReward.h"
#include "presentation/audio/CAudioManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/screens/common/BattleResult.h"

using engine::ToText;

void CCrusadeVictoryPopup::OnInit() {
    BattleResult::TakeOver(*this);
    OnTap("Quit", &CCrusadeVictoryPopup::OnClickQuit);
}

void CCrusadeVictoryPopup::OnEnter() {
    Need<engine::Image>("DecorTitle")->SetSprite(BattleResult::Title(/*isWon=*/true));
    _LoadInfo();
    _LoadItems();
}

bool CCrusadeVictoryPopup::OnVisible() {
    if (CUserCache::GetUserLevelUp()) ShowPopupOnTop("UpAccPopup");
    return true;
}

void CCrusadeVictoryPopup::_LoadInfo() {
    const ZReward& reward = Me().CurReward();
    const auto node = BattleResult::FoughtNode();
    SetText("Info/AccLev", ToText(Me().Level()));
    // The experience shown is the node's energy cost when the node is known: a cost of 6 gives
    // "+6", whatever reward.Exp holds.
    SetText("Info/AccExp", "+" + ToText(node ? node->RequiredEnergy : reward.Exp));
    Need("Info/GoldBox").Show(reward.Gold > 0);
    SetText("Info/GoldBox/Gold", "+" + ToText(reward.Gold));
    SetText("Info/MGold", "+" + ToText(reward.MGold));
    SetText("Info/MTrain", "+" + ToText(reward.MTrain));
}

void CCrusadeVictoryPopup::_LoadItems() {
    const std::vector<engine::SharedJson>& rewards = Me().ListRewardJson();
    // Just the first entry is summed up; without one, mLoot is shown as it stands.
    if (!rewards.empty() && rewards.front()) mLoot.SummaryReward(*rewards.front());
    mLoot.Show(Need("Items"));
}

bool CCrusadeVictoryPopup::OnInvisible() {
    // The loot is kept in the popup itself, so it is emptied before the next victory.
    mLoot.Clear();
    return true;
}

void CCrusadeVictoryPopup::OnClickQuit() {
    CAudioManager::Instance()->OnActionpharseEnd();
    CUxManager* manager = CUxManager::Instance();
    manager->ShowPanelOfScene(manager->PopFlow("CrusadePanel"));
}

void CCrusadeDefeatPopup::OnInit() {
    BattleResult::TakeOver(*this);
    OnTap("Quit", &CCrusadeDefeatPopup::OnClickQuit);
}

void CCrusadeDefeatPopup::OnEnter() {
    Need<engine::Image>("DecorTitle")->SetSprite(BattleResult::Title(/*isWon=*/false));
}

void CCrusadeDefeatPopup::OnClickQuit() {
    CAudioManager::Instance()->OnActionpharseEnd();
    CUxManager* manager = CUxManager::Instance();
    manager->ShowPanelOfScene(manager->PopFlow("CrusadeNodeInfoPanel"));
}
