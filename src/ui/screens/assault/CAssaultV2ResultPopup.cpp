/*
 * Fills the league, rank and coin fields of the result after an assault, from the attacker's point
 * of view.
 */
#include "ui/screens/assault/CAssaultV2ResultPopup.h"

#include "model/assault/ZAssaultV2.h"
#include "model/profile/ZUserProfile.h"
#include "model/rewards/ZReward.h"
#include "ui/framework/Screens.h"
#include "ui/screens/assault/Leagues.h"

// The two swap their ranks.
void CAssaultV2ResultPopup::ShowGains(const ZUserProfile& attacker, const ZUserProfile& defender,
                                      bool isWon) {
    // An attacker of rank 12 who beats rank 7 gets new rank 7 and a gain of 5; if he loses he
    // keeps 12 and gains 0.
    const int rank = attacker.AssaultV2().LeagueRank;
    const int newRank = isWon ? defender.AssaultV2().LeagueRank : rank;
    Leagues::Show(Need("BG/IconLeague"), attacker.AssaultV2().LeagueID);
    SetText("BG/Parenthesis_End//NewRank", engine::ToText(newRank));
    SetText("BG/Parenthesis_End//RankUp", engine::ToText(rank - newRank));
    // Taken from the local player's current reward, not from the attacker's profile passed in.
    const int coins = Me().CurReward().AGold;
    Need("BG/Parenthesis_End/Coins").Show(coins > 0);
    SetText("BG/Parenthesis_End/Coins/Amount", engine::ToText(coins));
}
