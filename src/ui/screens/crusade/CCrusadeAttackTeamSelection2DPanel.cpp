/*
 * Lets the player edit the attacking party of the chosen pack, reading it from the user cache and
 * writing it back on confirmation before the info panel is shown.
 */
#include "ui/screens/crusade/CCrusadeAttackTeamSelection2DPanel.h"

#include "data/CUserCache.Account.h"
#include "data/CUserCache.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"

bool CCrusadeAttackTeamSelection2DPanel::OnLoadBegin() {
    SetButtonGo(EGo::Defense);  // the party is only kept; it sets out from the errand
    SetTeamStructure(ETeam::Team_1, CDataManager::Instance()->GeneralInfo().Crusade);
    return true;
}

bool CCrusadeAttackTeamSelection2DPanel::OnLoadSelection() {
    ListCharacterTeam(ETeam::Team_1) = CUserCache::GetCrusadeTeamAttack(CUserCache::GetCrusadePack());
    return true;
}

// Leaving by OnClickBack alone drops the changes, as this is where they are stored.
void CCrusadeAttackTeamSelection2DPanel::_OnClickYes() {
    CUserCache::SetCrusadeTeamAttack(CUserCache::GetCrusadePack(), ListCharacterTeam(ETeam::Team_1));
    OnClickBack();
}

void CCrusadeAttackTeamSelection2DPanel::OnClickBack() { ShowPanel("CrusadeNodeInfoPanel"); }
