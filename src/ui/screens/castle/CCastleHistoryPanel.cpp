/*
 * Supplies the shared history tab with the player's sieges. The constructor gives the base its
 * request, the key of the list, its notice and the cache functions for the time seen and the
 * badge. Load turns the stored sieges into battles, and ShowMore writes what only a siege has.
 */
#include "ui/screens/castle/CCastleHistoryPanel.h"

#include "data/CUserCache.Account.h"
#include "model/castle/ZCastle.h"
#include "model/castle/ZCastleNodeInfo.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "session/OnlineActionTypes.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"

CCastleHistoryPanel::CCastleHistoryPanel(engine::SceneObject* root, const engine::Callback<>& seen,
                                         const CCastleHistoryPanel* before)
    : BattleHistoryTab(root,
                       {.action = EOnlineAction::CastleGetHistory,
                        .key = "CastleHistoryIndividual",
                        .notice = &ZNotice::CastleHistory,
                        .seenTime = CUserCache::GetCastleHistoryTime,
                        .setSeenTime = CUserCache::SetCastleHistoryTime,
                        .setBadge = CUserCache::SetCastleHistoryNoti},
                       seen, before) {}

std::vector<BattleHistoryTab::Battle> CCastleHistoryPanel::Load(const engine::Json* list) {
    // Without a list the profile's history stays as it was, and the rows are made from that.
    if (list) Me().Castle().LoadJSONHistory(*list);
    std::vector<Battle> battles;
    // The opponent is the other side: the defender if the player attacked, otherwise the attacker.
    for (const auto& siege : Me().Castle().ListHistory)
        battles.push_back(
            {siege, siege->IsAttacker(), siege->IsAttacker() ? siege->Defender : siege->Attacker});
    return battles;
}

void CCastleHistoryPanel::ShowMore(engine::SceneObject& row, const Battle& battle) {
    // The cast holds because Load fills `record` only from the castle's history.
    const auto& siege = static_cast<const ZCastle::History&>(*battle.record);
    // The castle may be missing from the tables and the opponent from the record; either leaves
    // its text empty.
    const auto castle = CDataManager::Instance()->GetCastleNodeInfo(siege.NodeID);
    SetText(row, "Info/Name", castle ? castle->Name() : "");
    SetText(row, "Name", battle.opponent ? engine::Plain(battle.opponent->Name()) : "");
}
