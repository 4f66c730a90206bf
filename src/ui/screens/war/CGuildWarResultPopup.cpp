/*
 * Fills the two star lines of the result of a war attack: the stars gained from this defender and
 * the guild's running sum.
 */
#include "ui/screens/war/CGuildWarResultPopup.h"

#include "data/CLanguageManager.h"
#include "model/guild/ZGuildWar.h"
#include "model/profile/ZUserProfile.h"
#include "ui/framework/Screens.h"

using CLanguageManager::LoadKey;

void CGuildWarResultPopup::ShowGains(const ZUserProfile& /*attacker*/, const ZUserProfile& defender,
                                     bool isWon) {
    // A lost fight, or a defender the war does not know, counts as 0 stars.
    const auto beaten = isWon ? Me().GuildWar().GetEnemyMember(defender.ID()) : nullptr;
    SetText("BG//GetStar", LoadKey("_g_txtGWYourGuildGetXStar", beaten ? beaten->Star : 0));
    SetText("BG//SumStar", LoadKey("_g_txtGWSumStar", Me().GuildWar().CurrentStar));
}
