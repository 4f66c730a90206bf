/*
 * Looks up balances, checks prices against them and words the refusals of the server.
 */
#include "ui/screens/training/Workshop.h"

#include "data/CLanguageManager.h"
#include "model/profile/ZUserProfile.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/Screens.h"
#include "ui/framework/dialogs/Dialogs.h"

namespace Workshop {

// An unknown currency counts as 0, so CheckMoney refuses even a price of 0 in it.
int BalanceOf(std::string_view currency) {
    return currency == "Diamond" ? Me().Diamond() : currency == "Gold" ? Me().Gold() : 0;
}

bool CheckMoney(int price, std::string_view currency) {
    if (price < BalanceOf(currency)) return true;
    Dialogs::Refuse("_txtWarning", CLanguageManager::LoadKey("_txtError_NotEnoughMoney"));
    return false;
}

void TellRefusal(const ZClientV2::ZResponse& answer) {
    const std::string key = "_txtError_" + engine::ToText(answer.Error),
                      text = CLanguageManager::LoadKey(key);
    // LoadKey hands back the key itself when it has no text for it, so such an answer goes to the
    // general dialog.
    if (text == key) return Dialogs::ShowRefusal(answer);
    Dialogs::Refuse("_txtWarning", text);
}

}  // namespace Workshop
