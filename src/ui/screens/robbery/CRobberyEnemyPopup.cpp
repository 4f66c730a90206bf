/*
 * Shows a found robbery match and lets the player fight it, swap it for another or leave. SetData
 * stores the match and fills the whole popup from it, so it must run before any button is used.
 * Fighting stores the match ID in CUserCache, where the attack team panel later picks it up, and
 * then opens that panel. Changing hands over to the search on the main robbery tab. The revenge
 * flag turns leaving into a question and blocks changing.
 */
#include "ui/screens/robbery/CRobberyEnemyPopup.h"

#include "core/CGameUtility.Text.h"
#include "data/CUserCache.h"
#include "model/account/ZVIP.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/profile/ZUserProfile.h"
#include "model/robbery/ZRobbery.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/cells/CUxButtonUser.h"
#include "ui/framework/cells/TeamRow.h"
#include "ui/screens/common/CShopChangeCurrencyPopup.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/robbery/CRobberyMainPanel.h"
#include "ui/screens/robbery/CRobberyPanel.h"
#include "ui/screens/robbery/RobberyTeamPanels.h"
#include "ui/screens/robbery/Victims.h"

using engine::ToText;

namespace {

// Read from the tables at each call, so the price shown and the price checked in OnClickFight
// agree.
int TicketsForOne() { return CDataManager::Instance()->GeneralInfo().Robbery.MatchTicketCost; }

}  // namespace

void CRobberyEnemyPopup::OnInit() {
    for (const char* button : {"Dim", "Panel/Exit"}) OnTap(button, &CRobberyEnemyPopup::OnClickClose);
    OnTap("Panel/Change", &CRobberyEnemyPopup::OnClickChange);
    OnTap("Panel/Fight", &CRobberyEnemyPopup::OnClickFight);
}

// The match, its EnemyProfile and its Reward are dereferenced without a check, so the caller must
// pass them filled in.
void CRobberyEnemyPopup::SetData(std::shared_ptr<ZRobberyMatch> match, bool isRevenge) {
    mMatchData = std::move(match);
    mIsRevenge = isRevenge;
    // The enemy's robbery record gets its owner's profile before _RefreshTeam asks it for
    // characters and power.
    mMatchData->EnemyProfile->Robbery().SetUserProfile(mMatchData->EnemyProfile.get());
    _RefreshInfo();
    _RefreshCost();
    _RefreshTeam();
    Victims::ShowGoods(*this, "Panel/Rewards", *mMatchData->Reward);
}

bool CRobberyEnemyPopup::OnVisible() {
    Lobby::TellTutorial(*this);
    return true;
}

void CRobberyEnemyPopup::OnExit() { Lobby::SaveTutorialCheckPoint("robbery", true); }

void CRobberyEnemyPopup::_RefreshInfo() const {
    const std::shared_ptr<ZUserProfile>& enemy = mMatchData->EnemyProfile;
    CUxButtonUser::ShowIn(Need("Panel/Avatar"), enemy);
    SetText("Panel/Name/Text", engine::Plain(CGameUtility::ConvertName(enemy->Name())));
    // A VIP level of 0 is shown as 1, while a level of 5 stays 5.
    SetText("Panel/Rank/Text", ToText(std::max(enemy->VIP()._VIP, 1)));
}

void CRobberyEnemyPopup::_RefreshCost() const {
    const int price = Me().Robbery().MatchingGold();
    const bool canPay = Me().Gold() >= price;
    // With 300 gold and a price of 500 the text is wrapped in the red tag; with exactly 500 it
    // stays plain.
    SetText("Panel//MatchingCost", engine::Format(canPay ? "{0}" : "<color=#FF0000>{0}</color>", price));
    Need<CUxButton>("Panel/Change")->SetUsable(canPay && !mIsRevenge);
    SetText("Panel//FightCost", ToText(TicketsForOne()));
}

void CRobberyEnemyPopup::_RefreshTeam() const {
    const ZRobbery& robbery = mMatchData->EnemyProfile->Robbery();
    std::vector<std::shared_ptr<ZCharacter>> team;
    // Null characters are passed on as they come, so the index in the team stays equal to the
    // place in DefenderIDs.
    for (int place = 0; place < std::ssize(robbery.DefenderIDs); ++place)
        team.push_back(robbery.GetCharacter(place));
    ShowTeam(Need("Panel/Characters/Character"), team);
    SetText("Panel/Power/Text", ToText(robbery.GetPower()));
}

void CRobberyEnemyPopup::OnClickClose() {
    // Without revenge it closes at once; otherwise Close runs as the answer to the question.
    // OnBack takes this path, too.
    if (!mIsRevenge) return Close();
    RobberyTeams::AskToStopRevenge(Own(&CRobberyEnemyPopup::Close));
}

void CRobberyEnemyPopup::OnClickChange() {
    Close();
    // The panel may not exist, and MainPanel() is null until its OnInit has run, hence both
    // checks.
    const auto* home = CUxManager::Instance()->GetPanel<CRobberyPanel>("RobberyPanel");
    if (home && home->MainPanel()) home->MainPanel()->OnClickMatching();
}

void CRobberyEnemyPopup::OnClickFight() {
    if (Me().RobberyTicket() >= TicketsForOne()) {
        // CRobberyAttackTeamSelection2DPanel::_OnClickYes sends this ID as matchingUDID, so it has
        // to be stored before the team is chosen.
        CUserCache::SetRobberyMatchID(mMatchData->_ID);
        return CRobberyAttackTeamSelection2DPanel::Open(mMatchData->EnemyProfile, mIsRevenge);
    }
    CShopChangeCurrencyPopup::SellOne("exchangeRobbery",
                                      Own(&CRobberyEnemyPopup::OnExchangeTicketSuccessful));
}

void CRobberyEnemyPopup::OnExchangeTicketSuccessful() {
    // Tickets are counted again after the exchange. If they still don't suffice, it stops here
    // instead of offering another exchange.
    if (Me().RobberyTicket() >= TicketsForOne()) OnClickFight();
}
