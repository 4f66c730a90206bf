#include "ui/screens/campaign/CCampaignNodeInfoMainPanel.h"

#include "data/CLanguageManager.h"
#include "model/account/ZVIP.h"
#include "model/campaign/ZCampaign.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/campaign/CCampaignNodeInfoPanel.h"
#include "ui/screens/campaign/CRaidPopup.h"
#include "ui/screens/campaign/Parties.h"
#include "ui/screens/campaign/Road.h"
#include "ui/screens/inventory/Goods.h"
#include "ui/screens/lobby/Lobby.h"
#include "ui/screens/shop/CShopChangeCurrencyPopup.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;
using engine::Format;

namespace {

// Battles of the long raid. That of an elite takes the tries that are left, once it can be raided.
constexpr int LongMainRaid = 10, LongEliteRaid = 3;
constexpr int NoReset = -1;

// As many of each kind as there are places, or as the player has.
bool _CheckTeamFull(const Parties::Members& party) {
    const ZUserProfile& player = Me();
    const auto& limits = CDataManager::Instance()->GeneralInfo().Campaign;
    const auto fills = [](const Parties::Members& chosen, const ZUserProfile::Characters& owned, int places) {
        return chosen.size() >= owned.size() || std::ssize(chosen) >= places;
    };
    return fills(Parties::HeroesOf(party), player.ListHero(), limits.MaxNumHero) &&
           fills(Parties::PetsOf(party), player.ListPet(), limits.MaxNumPet);
}

void _OnExchangeSuccessful() { CUxManager::Instance()->HidePopup("ShopChangeCurrencyPopup"); }

void ShowRaidResult() {
    const auto popup = ShowPopup<CRaidPopup>("RaidPopup");
    const size_t battles = Me().ListRewardJson().size();
    if (popup) popup->SetTitle(Format(LoadKey("_nodeinfo_txtRaidBattles"), battles));
}

}  // namespace

void CCampaignNodeInfoMainPanel::_RefreshRaid() {
    for (const auto& [path, quantity] : {std::pair("Raid/Raid", 1), std::pair("Raid/Raid_N", LongRaid())}) {
        Need<CUxButton>(path)->SetUsable(CanRaid(quantity));
        const std::string caption = LoadKey("_main_txtRaid");
        SetText(std::string(path) + "/Text", quantity > 1 ? Format("{0} {1}", caption, quantity) : caption);
    }

    const bool offersReset = Stars() >= Road::MostStars && Tries() && TurnsLeft() == 0;
    Need("Go").Show(!offersReset);
    Need("Energy").Show(!offersReset);
    Need("Reset").Show(offersReset);
    Need("Cost").Show(offersReset && _GetEliteResetCost() != NoReset);
    SetText("Cost/Amount", engine::ToText(_GetEliteResetCost()));
}

void CCampaignNodeInfoMainPanel::RefreshAfterAnswer() {
    _RefreshBasic();
    _RefreshRaid();
}

void CCampaignNodeInfoMainPanel::ShowRefusal(const Answer& answer) {
    Dialogs::ShowRefusal(answer);
    RefreshAfterAnswer();
}

int CCampaignNodeInfoMainPanel::LongRaid() const {
    if (mNodeInfo->Type == VORN::ENodeType::Campaign_Main) return LongMainRaid;
    return Stars() >= Road::MostStars && TurnsLeft() > 0 ? TurnsLeft() : LongEliteRaid;
}

bool CCampaignNodeInfoMainPanel::CanRaid(int quantity) const {
    if (Stars() < Road::MostStars || Me().RaidTicket() < quantity) return false;
    return !IsElite() || TurnsLeft() >= quantity;
}

void CCampaignNodeInfoMainPanel::Raid(int quantity) {
    if (!CanRaid(quantity)) return _RefreshRaid();
    if (CheckEnergy(quantity) && _CheckNodeUnlocked()) OnCampaignRaid(quantity);
}

void CCampaignNodeInfoMainPanel::OnCampaignRaid(int quantity) {
    const auto raided = [this, quantity, node = mNodeInfo, level = CAnalyticTrackingMethod::LevelText()] {
        CAnalyticTrackingMethod::SendEnergyOutUseAnalyticReport(quantity, *node, level);
        ShowRaidResult();
        RefreshAfterAnswer();
    };
    Send(EOnlineAction::CampaignRaid, {{"nodeID", mNodeInfo->_ID}, {"quantity", quantity}}, raided,
         &CCampaignNodeInfoMainPanel::ShowRefusal);
}

// Each of a day's resets is dearer than the last.
int CCampaignNodeInfoMainPanel::_GetEliteResetCost() const {
    const auto vip = ZVIP::InfoOfPlayer();
    if (!Tries() || !vip || vip->EliteResetCosts.empty()) return NoReset;
    const int last = static_cast<int>(vip->EliteResetCosts.size()) - 1;
    const int used = std::clamp(vip->EliteResetTime - Tries()->ResetTimes, 0, last);
    return vip->EliteResetCosts[static_cast<size_t>(used)];
}

void CCampaignNodeInfoMainPanel::OnClickReset() {
    const int cost = _GetEliteResetCost();
    if (cost == NoReset || Tries()->ResetTimes < 1)
        return Dialogs::Tell("_nodeinfo_OuOfResetTimes", LoadKey("_nodeinfo_OuOfResetTimesContent"));
    if (Me().Diamond() < cost) return Dialogs::TellNotEnoughMoney();
    Dialogs::AskYesNo("_nodeinfo_titleConfirmResetElite",
                      Format(LoadKey("_nodeinfo_contentConfirmResetElite"), cost),
                      Own([this, cost] { _OnCampaignEliteReset(cost); }));
}

void CCampaignNodeInfoMainPanel::_OnCampaignEliteReset(int cost) {
    const auto bought = [this, cost] {
        CAnalyticTrackingMethod::SendDiamondOutCampaignEliteTicketAnalyticReport(*mNodeInfo, cost);
        RefreshAfterAnswer();
    };
    Send(EOnlineAction::CampaignEliteReset, {{"nodeID", mNodeInfo->_ID}}, bought,
         &CCampaignNodeInfoMainPanel::ShowRefusal);
}

void CCampaignNodeInfoMainPanel::OnClickFight() {
    if (!mNodeInfo) return;
    Lobby::HideTutorial();
    if (!_CheckNodeUnlocked()) return;
    if (IsElite() && TurnsLeft() < 1) return _RefreshRaid();
    if (!CheckEnergy(1)) return;

    const Parties::Members party = Parties::Load(mCurPartyIndex);
    // Pets do not go alone.
    if (Parties::HeroesOf(party).empty()) return OnClickSetupParty();
    if (_CheckTeamFull(party)) return _OnClickYes();
    Dialogs::AskYesNo("_ch_titleTeamNotFull", LoadKey("_ch_contentTeamNotFull"),
                      Own([this] { _OnClickYes(); }), Own([this] { OnClickSetupParty(); }));
}

bool CCampaignNodeInfoMainPanel::_CheckNodeUnlocked() const {
    const auto isUnmet = [this](const std::pair<const int, int>& constraint) {
        const auto& [nodeID, stars] = constraint;
        const auto record = Road::Progress().GetNode(nodeID);
        return Me().Level() < mNodeInfo->RequiredLevel || (record && record->Star < stars);
    };
    if (!Tries() || std::ranges::none_of(mNodeInfo->Constraint, isUnmet)) return true;

    const int tab = Road::TabOf(mNodeInfo->_ID);
    const std::string why =
        LoadKey(tab > 1 ? "_nodeinfo_unavailableEliteTabContent2" : "_nodeinfo_unavailableEliteTabContent1");
    Dialogs::Tell("_nodeinfo_nodeConstraintTitle", Format(why, mNodeInfo->RequiredLevel, tab));
    return false;
}

bool CCampaignNodeInfoMainPanel::CheckEnergy(int battles) {
    if (Me().Energy().Quantity() >= battles * mNodeInfo->RequiredEnergy) return true;
    const auto shop = ShowPopup<CShopChangeCurrencyPopup>("ShopChangeCurrencyPopup");
    if (shop) shop->SetCatalog("exchangeEnergy", _OnExchangeSuccessful);
    return false;
}

void CCampaignNodeInfoMainPanel::_OnClickYes() {
    if (!Goods::IsGemStorageFull()) return _OnClickYes2();
    Dialogs::AskYesNo("_artisan_titleFullGem", LoadKey("_artisan_contentFullGem"),
                      Own([this] { _OnClickYes2(); }));
}

void CCampaignNodeInfoMainPanel::_OnClickYes2() {
    if (IsWaiting()) return;
    const int nodeID = mNodeInfo->_ID;
    const Parties::Members party = Parties::Load(mCurPartyIndex);
    // A match that comes with an error is fought all the same: it has been paid for.
    const auto answered = [nodeID, party](int errCode, const ZClientV2::ZResponse* answer) {
        if (errCode != 0) Parties::TellOfFailure(errCode);
        if (answer) Parties::EnterBattle(nodeID, party, *answer);
    };
    Parties::RequestBattle(nodeID, party, Await<int, const ZClientV2::ZResponse*>(answered));
}
