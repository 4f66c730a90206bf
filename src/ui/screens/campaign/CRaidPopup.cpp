/*
 * Adds up the rewards of a raid's battles and shows them as one: the account's experience, the
 * gold, and all items in a single grid. The rewards are read from the player's profile on
 * entering, so they have to be there before the popup opens.
 */
#include "ui/screens/campaign/CRaidPopup.h"

#include "engine/widgets/Label.h"
#include "model/items/ZItemInfo.h"
#include "model/profile/ZUserProfile.h"
#include "model/rewards/ZReward.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "ui/framework/Screens.h"
#include "ui/screens/common/Lobby.h"

using engine::Label;

void CRaidPopup::SetTitle(std::string title) { Need<Label>("//Title")->SetText(std::move(title)); }

void CRaidPopup::OnInit() { CloseWith({"layerImage", "//Exit"}); }

void CRaidPopup::OnEnter() {
    int64_t exp = 0, gold = 0;
    for (const engine::SharedJson& battle : Me().ListRewardJson()) {
        if (!battle) continue;
        ZReward reward;
        reward.LoadJSON(*battle);
        CAnalyticTrackingMethod::SendCoinInGetRewardAnalyticReport(reward, "Campaign");
        // Experience may be missing from a reward, and gold below zero counts as 0, so that no
        // battle lowers the sum.
        if (reward.AccountExp) exp += reward.AccountExp->IncExp;
        gold += std::max(reward.Gold, 0);
        for (const auto& item : reward.ListItemInfo) mLoot.Add(item->_ID);
        for (const auto& item : reward.ListGraduatedItemInfo) mLoot.Add(item->_ID);
    }
    mLoot.Show(Need("//Battle/Grid"));
    Need<Label>("//AmountExp")->SetText(engine::ToText(exp));
    Need<Label>("//AmountGold")->SetText(engine::ToText(gold));
}

void CRaidPopup::OnExit() {
    // The popup adds to mLoot on each entering, so what is left here would show up again next
    // time.
    mLoot.Clear();
    Lobby::TellTutorial(*this, "exit");
}
