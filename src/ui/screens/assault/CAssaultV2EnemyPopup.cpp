/*
 * Shows an enemy with his rank, power and bases, and lets the player look into a base, pay for
 * another search or fight. SetData stores the enemy, and the handlers read him from there. A fight
 * goes on to the attack team panel if there are enough tickets; otherwise the shop offers an
 * exchange, and one that brings enough leads back to OnClickFight.
 */
#include "ui/screens/assault/CAssaultV2EnemyPopup.h"

#include "core/CGameUtility.Text.h"
#include "data/CUserCache.h"
#include "model/assault/LeagueRows.h"
#include "model/assault/ZAssaultV2.h"
#include "model/profile/ZUserProfile.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/cells/CUxButtonUser.h"
#include "ui/screens/assault/AssaultBasePopups.h"
#include "ui/screens/assault/CAssaultV2MainPanel.h"
#include "ui/screens/assault/CAssaultV2Panel.h"
#include "ui/screens/common/CShopChangeCurrencyPopup.h"
#include "ui/screens/common/Lobby.h"

using engine::ToText;

namespace {

std::string PathOf(int base) { return "Panel/Base/Base_" + ToText(base); }

// Without league data the price is 0, so the fight is not held back.
int TicketsFor(const ZAssaultV2& assault) {
    const auto league = assault.LeagueInfo();
    return league ? league->TicketUse : 0;
}

}  // namespace

void CAssaultV2EnemyPopup::OnInit() {
    CloseWith({"Dim", "Panel/Exit"});
    OnTap("Panel/Change", &CAssaultV2EnemyPopup::OnClickChange);
    OnTap("Panel/Fight", &CAssaultV2EnemyPopup::OnClickFight);
    // Bases are numbered from 1, as in the names of the scene, and each handler keeps its own copy
    // of the number.
    for (int base = 1; base <= ZAssaultV2::Bases; ++base)
        OnTap(PathOf(base), [this, base] { OnClickBase(base); });
}

void CAssaultV2EnemyPopup::SetData(CAssaultV2Panel* screen, std::shared_ptr<ZAssaultV2Enemy> enemy) {
    mAssaultV2Panel = screen;
    mEnemyInfo = std::move(enemy);
    if (mEnemyInfo && mEnemyInfo->Profile) _Refresh();
}

bool CAssaultV2EnemyPopup::OnVisible() {
    Lobby::TellTutorial(*this);
    return true;
}

void CAssaultV2EnemyPopup::OnExit() { Lobby::HideTutorial(); }

void CAssaultV2EnemyPopup::_Refresh() {
    const std::shared_ptr<ZUserProfile>& enemy = mEnemyInfo->Profile;
    const ZAssaultV2& assault = enemy->AssaultV2();
    CUxButtonUser::ShowIn(Need("Panel/Avatar"), enemy);
    SetText("Panel/Name/Text", engine::Plain(CGameUtility::ConvertName(enemy->Name())));
    SetText("Panel/Rank/Text", ToText(assault.LeagueRank));
    SetText("Panel/Power/Text", ToText(assault.GetPower()));
    for (int base = 1; base <= ZAssaultV2::Bases; ++base) {
        // A BaseLevel of 2 leaves bases 1 and 2 open; those above it are disabled and show a power
        // of 0.
        const bool isBuilt = base <= assault.BaseLevel;
        Need<CUxButton>(PathOf(base))->SetUsable(isBuilt);
        SetText(PathOf(base) + "/Power/Power", ToText(isBuilt ? assault.GetPower(base) : 0));
    }
    _RefreshCost();
}

void CAssaultV2EnemyPopup::_RefreshCost() {
    const int cost = Me().AssaultV2().MatchingGold();
    // Exactly the cost is enough; with less, the sum turns red and the button is disabled.
    const bool canPay = Me().Gold() >= cost;
    SetText("Panel//MatchingCost", engine::Format(canPay ? "{0}" : "<color=#FF0000>{0}</color>", cost));
    Need<CUxButton>("Panel/Change")->SetUsable(canPay);
    SetText("Panel//FightCost", ToText(TicketsFor(mEnemyInfo->Profile->AssaultV2())));
}

void CAssaultV2EnemyPopup::OnClickBase(int base) {
    if (const auto popup = ShowPopupOnTop<CAssaultV2EnemyBasePopup>("AssaultV2EnemyBasePopup"))
        popup->SetData(mEnemyInfo->Profile, base);
}

void CAssaultV2EnemyPopup::OnClickChange() {
    Close();
    if (mAssaultV2Panel) mAssaultV2Panel->MainPanel()->OnClickStartRank();
}

void CAssaultV2EnemyPopup::OnClickFight() {
    if (Me().AssaultTicket() >= TicketsFor(Me().AssaultV2())) {
        // Set before the panel opens, which takes the target of its request from the cache.
        CUserCache::SetAssaultV2SelectedTargetID(mEnemyInfo->_ID);
        return ShowPanel("AssaultV2AttackTeamSelection2DPanel");
    }
    CShopChangeCurrencyPopup::SellOne("exchangeAssault",
                                      Own(&CAssaultV2EnemyPopup::OnExchangeTicketSuccessful));
}

void CAssaultV2EnemyPopup::OnExchangeTicketSuccessful() {
    // Asked again here, since OnClickFight would open the exchange once more if the tickets still
    // fell short.
    if (Me().AssaultTicket() >= TicketsFor(Me().AssaultV2())) OnClickFight();
}
