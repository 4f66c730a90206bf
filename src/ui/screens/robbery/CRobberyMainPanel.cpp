/*
 * Runs the main tab: the defending team, the protection time and the paid search for a victim.
 * SetActive refreshes it all when the tab opens, and CRobberyPanel keeps the price and the
 * countdown up to date while it is in front. A tap on the button, or the change button of
 * CRobberyEnemyPopup, leads to OnClickMatching, where the ticket block can stop the search.
 */
#include "ui/screens/robbery/CRobberyMainPanel.h"

#include "engine/widgets/Label.h"
#include "model/profile/ZUserProfile.h"
#include "model/robbery/ZRobbery.h"
#include "session/ZTimeManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/cells/TeamRow.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/common/LongClock.h"
#include "ui/screens/common/TicketBlock.h"
#include "ui/screens/robbery/CRobberyPanel.h"
#include "ui/screens/robbery/Victims.h"

#include <boost/json.hpp>

using engine::ToText;

namespace {

// Of a price on a button that is light grey then: a brighter one could hardly be read.
constexpr engine::Color Red{0.7f, 0, 0, 1};

}  // namespace

// The label's colour is read before _RefreshButtonMatching can paint it red, as this is the colour
// to return to once the player can pay.
CRobberyMainPanel::CRobberyMainPanel(engine::SceneObject* root, CRobberyPanel& screen)
    : UxPart(root), mParentPanel(screen), mColorAvailable(Need<engine::Label>("Rob//Gold")->GetColor()) {
    mBlock = std::make_unique<TicketBlock>(
        Need("Rob"),
        TicketBlock::Ticket{"RobberyTicket", "_rob_titleWaitingTime", "_rob_contentWaitingTime", "Raid"},
        "//BlockTime", "//Price", Own(&CRobberyMainPanel::_RefreshButtonMatching));
    OnTap("Party/Setup", [] { ShowPanel("RobberyDefenseTeamSelection2DPanel"); });
    OnTap("Rob/Button", &CRobberyMainPanel::OnClickMatching);
    // Stays hidden until SetActive(true), which also fills it.
    Hide();
}

CRobberyMainPanel::~CRobberyMainPanel() = default;

void CRobberyMainPanel::SetActive(bool active) {
    Show(active);
    // Hiding needs no refresh, since the next opening does all of it again.
    if (!active) return;
    _RefreshDefenseTeam();
    _RefreshButtonMatching();
    mBlock->Refresh();
    UpdateProtectionExpiration();
    Lobby::TellTutorial(mParentPanel, "enter");
}

void CRobberyMainPanel::_RefreshDefenseTeam() {
    const ZRobbery& robbery = Me().Robbery();
    std::vector<std::shared_ptr<ZCharacter>> team;
    // An unfilled place gives a null entry. It keeps its position in the row, and isEmpty below
    // counts on it.
    for (int place = 0; place < std::ssize(robbery.DefenderIDs); ++place)
        team.push_back(robbery.GetCharacter(place));
    ShowTeam(Need("Party/Characters/Grid"), team);
    // True as well for a team without places, because none_of holds for an empty range.
    const bool isEmpty =
        std::ranges::none_of(team, [](const auto& defender) { return defender != nullptr; });
    Need("Party/Empty").Show(isEmpty);
    Need("Party/Power").Show(!isEmpty);
    SetText("Party/Power/Text", ToText(robbery.GetPower()));
}

void CRobberyMainPanel::_RefreshButtonMatching() {
    const int price = Me().Robbery().MatchingGold();
    const bool canPay = Me().Gold() >= price;
    const auto label = Need<engine::Label>("Rob//Gold");
    label->SetText(ToText(price));
    // Set on both branches, so the red of an earlier refresh goes away when gold comes in.
    label->SetColor(canPay ? mColorAvailable : Red);
    Need<CUxButton>("Rob/Button")->SetUsable(canPay);
}

void CRobberyMainPanel::UpdateProtectionExpiration() const {
    const int64_t left = Me().Robbery().ProtectionExpire - ZTimeManager::GetServerTimeNow();
    // The difference is in milliseconds and is cut to whole seconds: 61,500 gives 61, while 999
    // gives 0 and hides the text. An expiry in the past gives zero or less and hides it, too.
    const auto seconds = static_cast<int>(left / 1000);
    Need("txtProtectTime").Show(seconds > 0);
    if (seconds > 0) SetText("txtProtectTime/Time", LongClock(seconds));
}

void CRobberyMainPanel::OnClickMatching() {
    // While a request is running, a second tap ends here, before the ticket block is asked.
    if (IsWaiting() || !mBlock->Admit()) return;
    Victims::Search(EOnlineAction::RobberyMatching, {}, Own(&CRobberyMainPanel::_RefreshButtonMatching));
}
