/*
 * Fills the battle history tab for assaults and adds the change of rank to its rows. The
 * constructor hands the shared tab its request, cache accessors and notice; Load turns the
 * profile's records into battles, and ShowMore then writes what is special to an assault into one
 * row.
 */
#include "ui/screens/assault/CAssaultV2HistoryPanel.h"

#include "core/CGameUtility.Text.h"
#include "data/CUserCache.Account.h"
#include "model/assault/ZAssaultV2.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "session/OnlineActionTypes.h"
#include "ui/framework/Screens.h"

CAssaultV2HistoryPanel::CAssaultV2HistoryPanel(engine::SceneObject* root, const engine::Callback<>& seen,
                                               const CAssaultV2HistoryPanel* before)
    : BattleHistoryTab(root,
                       {.action = EOnlineAction::AssaultV2History,
                        .key = "AS2History",
                        .notice = &ZNotice::AssaultHistory,
                        .seenTime = CUserCache::GetAssaultV2HistoryTime,
                        .setSeenTime = CUserCache::SetAssaultV2HistoryTime,
                        .setBadge = CUserCache::SetAssaultV2HistoryNoti},
                       seen, before) {}

// Without a list the records already held by the profile are shown again.
std::vector<BattleHistoryTab::Battle> CAssaultV2HistoryPanel::Load(const engine::Json* list) {
    if (list) Me().AssaultV2().LoadJSONHistory(*list);
    std::vector<Battle> battles;
    for (const auto& battle : Me().AssaultV2().ListHistory)
        battles.push_back({battle, battle->IsAttacker(), battle->Enemy});
    return battles;
}

// Only an attack that was won and a defence that was lost move anybody.
void CAssaultV2HistoryPanel::ShowMore(engine::SceneObject& row, const Battle& battle) {
    // The cast holds because Load takes its records from the assault's own ListHistory.
    const auto& assault = static_cast<const ZAssaultV2::History&>(*battle.record);
    const bool isWon = assault.Status == "win";
    // Both profiles must be there as well, since their ranks are subtracted below.
    const bool isMoved = battle.isAttack == isWon && assault.Me && assault.Enemy;
    engine::Need(&row, "RankUp").Show(isMoved && isWon);
    engine::Need(&row, "RankDown").Show(isMoved && !isWon);
    // With ranks 12 and 7 the difference is 5; the sign is dropped later, because the arrows
    // already tell the direction.
    const int places =
        isMoved ? assault.Me->AssaultV2().LeagueRank - assault.Enemy->AssaultV2().LeagueRank : 0;
    SetText(row, "RankOffset", isMoved ? engine::ToText(std::abs(places)) : "");
    SetText(row, "Info/Name",
            assault.Enemy ? engine::Plain(CGameUtility::ConvertName(assault.Enemy->Name())) : "");
}
