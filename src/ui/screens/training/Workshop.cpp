#include "ui/screens/training/Workshop.h"

#include "data/CLanguageManager.h"
#include "model/profile/ZUserProfile.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/Screens.h"
#include "ui/framework/dialogs/Dialogs.h"

namespace Workshop {

bool CheckMoney(int price, std::string_view currency) {
    const int balance = currency == "Diamond" ? Me().Diamond() : currency == "Gold" ? Me().Gold() : 0;
    if (price < balance) return true;
    Dialogs::Tell("_txtWarning", CLanguageManager::LoadKey("_txtError_NotEnoughMoney"));
    return false;
}

void TellRefusal(const ZClientV2::ZResponse& answer) {
    const std::string key = "_txtError_" + engine::ToText(answer.Error);
    Dialogs::ShowRefusal(answer, {{answer.Error, key}});
}

}  // namespace Workshop
