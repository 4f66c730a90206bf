/*
 * Gets from a name or a portrait to an opponent's profile, and sees to the ticket on the way. A
 * tap on a portrait passes the arena's lock, then WithTicket, then LookUp, which gives the profile
 * to the attack team selection. A bot is turned away without a lookup.
 */
#include "ui/screens/arena/Challenges.h"

#include "data/CLanguageManager.h"
#include "model/profile/ZUserProfile.h"
#include "session/OnlineActionTypes.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/cells/CUxButtonUser.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/arena/PKTeamSelections.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/common/CShopChangeCurrencyPopup.h"
#include "ui/screens/common/Lobby.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;

namespace Challenges {

namespace {

constexpr int OwnName = 409;
constexpr char Tickets[] = "exchangePKTicket";

void SellTickets() { CShopChangeCurrencyPopup::Open(Tickets); }

// Serves refusals as well as answers that hold no player. Whatever the error is, if it is not
// OwnName, the player reads that the name was not found.
void TellNotFound(const ZClientV2::ZResponse& answer) {
    if (answer.Error == OwnName) return Dialogs::Refuse(LoadKey("_a1_titleOpponentNameInvalid"));
    Dialogs::Refuse("_a1_titleOpponentNameNotFound", LoadKey("_a1_contentOpponentNameNotFound"));
}

void Challenge(const std::string& name, bool isBot) {
    if (isBot) {
        Dialogs::Refuse("_a1_titleOpponentNameNotFoundBot", LoadKey("_a1_contentOpponentNameNotFoundBot"));
    } else if (!name.empty()) {
        LookUp(name, CPKAttackTeamSelection2DPanel::Open);
    }
}

}  // namespace

void LookUp(const std::string& name, engine::Callback<const std::shared_ptr<ZUserProfile>&> found) {
    const auto read = [found = std::move(found)](const ZClientV2::ZResponse& answer) {
        // Starts out blank and is filled only from the "_translate" part. An ID that is still
        // empty therefore means that nobody came, and found is not called.
        const auto player = std::make_shared<ZUserProfile>();
        if (const engine::Json* document = answer.ProfilePart("_translate")) player->UpdateProfile(*document);
        player->ID().empty() ? TellNotFound(answer) : found(player);
    };
    AskServer(EOnlineAction::ArenaV1TranslateName, {{"name", name}},
              UxWork::Sort(UxWait::WithSpinner(), {UxWait::Keeper(), read}, TellNotFound));
}

void OfferTickets() {
    Dialogs::AskYesNo("_a1_titleNotEnoughPKTicket", LoadKey("_a1_contentNotEnoughPKTicket"), SellTickets);
}

void WithTicket(const engine::Callback<>& fight) {
    if (Me().PkTicket() > 0) return fight();
    // Calls WithTicket again rather than fight, so the tickets are counted anew and the shop opens
    // once more if there are still none.
    const auto bought = [fight] {
        WithTicket(fight);
        if (CHUDPanel* bar = CHUDPanel::Find()) bar->_ResetValue();
    };
    CShopChangeCurrencyPopup::SellOne(Tickets, {CUxManager::Instance(), bought});
}

void Challenge(const CUxButtonUser& portrait) {
    if (!Lobby::Admit("Unlock_Arena")) return;
    // Copies the name and the flag, since a purchase may lie between the tap and the challenge.
    const auto challenge = [name = portrait.Name(), isBot = portrait.IsBot()] { Challenge(name, isBot); };
    WithTicket({CUxManager::Instance(), challenge});
}

}  // namespace Challenges
