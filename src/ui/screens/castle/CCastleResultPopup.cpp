/*
 * Shows the result of a siege by its two scores. SetInfo keeps them with the action for leaving,
 * and the overrides use them later.
 */
#include "ui/screens/castle/CCastleResultPopup.h"

void CCastleResultPopup::SetInfo(const Profile& attacker, const Profile& defender, int attackerScore,
                                 int defenderScore, engine::Callback<> quit) {
    // The scores are stored before the base is called, so that ShowGains finds them.
    mAttackerScore = attackerScore;
    mDefenderScore = defenderScore;
    mActionQuit = std::move(quit);
    // A draw counts as lost for the attacker: 5 to 5 gives "lose".
    StormResultPopup::SetInfo(attacker, defender, attackerScore > defenderScore ? "win" : "lose");
}

void CCastleResultPopup::ShowGains(const ZUserProfile& /*attacker*/, const ZUserProfile& /*defender*/,
                                   bool /*isWon*/) {
    SetText("BG/Player/Score", engine::ToText(mAttackerScore));
    SetText("BG/Enemy/Score", engine::ToText(mDefenderScore));
}

void CCastleResultPopup::OnClickQuit() {
    // A given action replaces the base's way of leaving.
    if (mActionQuit) return mActionQuit();
    StormResultPopup::OnClickQuit();
}
