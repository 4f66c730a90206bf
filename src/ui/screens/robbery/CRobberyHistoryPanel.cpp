/*
 * Fills the history tab with the player's robberies, both his own and those against him.
 * BattleHistoryTab drives it: Load turns the server's list into rows, and ShowMore adds the name,
 * the avatar and the chest to a row. The list itself lives in the player's robbery record, which
 * ShowLosses and the popups also read. User cards arrive later and cause the rows to be shown
 * again.
 */
#include "ui/screens/robbery/CRobberyHistoryPanel.h"

#include "core/CGameUtility.Text.h"
#include "data/CUserCache.Account.h"
#include "engine/widgets/Image.h"
#include "features/cards/ZVCardManager.h"
#include "model/account/ZUserVCard.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "model/robbery/ZRobbery.h"
#include "session/OnlineActionTypes.h"
#include "session/ZServerManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/cells/CUxButtonUser.h"
#include "ui/screens/robbery/CRobberyHistoryItemPopup.h"
#include "ui/screens/robbery/CRobberyStatisticsPopup.h"

// The base gets the action, the notice and the accessors of the cache through this table. The
// badge written here is the one that CRobberyPanel::RefreshNoti reads.
CRobberyHistoryPanel::CRobberyHistoryPanel(engine::SceneObject* root, const engine::Callback<>& seen)
    : BattleHistoryTab(root,
                       {.action = EOnlineAction::RobberyHistory,
                        .key = "RobHistory",
                        .notice = &ZNotice::RobberyHistory,
                        .seenTime = CUserCache::GetRobberyHistoryTime,
                        .setSeenTime = CUserCache::SetRobberyHistoryTime,
                        .setBadge = CUserCache::SetRobberyHistoryNoti},
                       seen) {}

std::vector<BattleHistoryTab::Battle> CRobberyHistoryPanel::Load(const engine::Json* list) {
    // Null means that no new list came: the rows are then built from the history already held, and
    // no cards are queried.
    if (list) {
        // Loaded first, because the query takes its target IDs from this history.
        Me().Robbery().LoadJSONHistory(*list);
        _OnQuerryUsers();
    }
    std::vector<Battle> battles;
    for (const auto& battle : Me().Robbery().ListHistory)
        battles.push_back(
            {battle, battle->IsAttacker(), battle->IsAttacker() ? battle->Defender : battle->Attacker});
    return battles;
}

// Until the cards are there, the rows show the players as they were in the battle.
void CRobberyHistoryPanel::_OnQuerryUsers() {
    ZServerManager::Find<ZVCardManager>()->QueryUserVCards(
        Me().Robbery().GetHistoryTargetIDs(),
        AwaitQuietly<const ZVCardManager::Found<ZUserVCard>&>(&CRobberyHistoryPanel::ShowList));
}

void CRobberyHistoryPanel::ShowMore(engine::SceneObject& row, const Battle& battle) {
    // Load put a ZRobbery::History into each record, which makes the unchecked cast valid.
    const auto robbery = std::static_pointer_cast<ZRobbery::History>(battle.record);
    SetText(row, "Info/Name",
            battle.opponent ? engine::Plain(CGameUtility::ConvertName(battle.opponent->Name())) : "");
    // Looks among the cards already at hand. Without one the avatar is left as it is.
    if (auto card = ZServerManager::Find<ZVCardManager>()->GetExistedUserVCard(robbery->TargetID()))
        CUxButtonUser::ShowIn(engine::Need(&row, "Avatar"), std::shared_ptr<const ZUserVCard>(card));
    // Nothing changes hands when the robber is driven off.
    const bool isTaken = battle.isAttack == (robbery->Status == "win");
    // The lambda holds the record itself, so a tap still finds it after the list has been
    // replaced.
    const auto chest = OnTap(engine::Need<CUxButton>(&row, "Item"), [robbery] {
        const auto popup = ShowPopup<CRobberyHistoryItemPopup>("RobberyHistoryItemPopup");
        if (popup) popup->SetInfo(robbery);
    });
    chest.Show(isTaken);
    engine::Need<engine::Image>(&row, "Item/Image")
        ->SetSprite(CUxAssetManager::LoadAvatar(battle.isAttack ? "FullChest" : "EmptyChest"));
}

void CRobberyHistoryPanel::ShowLosses() const {
    const auto& battles = Me().Robbery().ListHistory;
    // The search starts at the back of the list: if the first and the last of three battles are
    // losses, it finds the last. The popup then sums up losses from that battle's time on.
    const auto earliest = std::ranges::find_if(battles.rbegin(), battles.rend(),
                                               [](const auto& battle) { return battle->IsLoseItem(); });
    if (!HasNewDefences() || earliest == battles.rend()) return;
    if (const auto popup = ShowPopup<CRobberyStatisticsPopup>("RobberyStatisticsPopup"))
        popup->SetData((*earliest)->Time);
}
