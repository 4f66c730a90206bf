/*
 * Asks the server for a player to rob, opens a popup on the match it sends back, and fills popup
 * lists with the goods at stake. Search gives an accepted answer to Show, which reads the match
 * from it, and a failed one to Refuse. No state is kept here between calls.
 */
#include "ui/screens/robbery/Victims.h"

#include "model/items/ZItemInfo.h"
#include "model/rewards/ZReward.h"
#include "model/robbery/ZRobbery.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/Screens.h"
#include "ui/framework/UxView.h"
#include "ui/framework/cells/RewardCells.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/robbery/CRobberyEnemyPopup.h"

#include <boost/json.hpp>

using ZClientV2::ZResponse;

namespace {

constexpr int NotEnoughGold = 4090;
constexpr int NobodyThere[] = {404, 5000, 5001, 5003};

// False when the answer tells of nobody.
bool Show(const ZResponse& answer, bool isRevenge) {
    // An answer without this part counts as nobody: no popup opens, and Search does not run
    // `found`.
    const engine::Json* found = answer.ProfilePart("_robMatch");
    if (!found) return false;
    const auto match = std::make_shared<ZRobberyMatch>();
    match->LoadJSON(*found);
    // Revenge is taken from a popup that stays open below.
    const auto popup = isRevenge ? ShowPopupOnTop<CRobberyEnemyPopup>("RobberyEnemyPopup")
                                 : ShowPopup<CRobberyEnemyPopup>("RobberyEnemyPopup");
    if (popup) popup->SetData(match, isRevenge);
    return popup != nullptr;
}

void Refuse(const ZResponse& answer) {
    // Lack of gold has its own message. The codes in NobodyThere get no message from here, and any
    // other goes to the general refusal.
    if (answer.Error == NotEnoughGold) return Dialogs::TellNotEnoughMoney();
    if (std::ranges::count(NobodyThere, answer.Error) == 0) Dialogs::ShowRefusal(answer);
}

}  // namespace

void Victims::Search(EOnlineAction action, const engine::JsonObject& arguments,
                     const engine::Callback<>& found) {
    // Both values are copied into the lambda, so it does not lean on the references given to
    // Search.
    const auto accepted = [isRevenge = action == EOnlineAction::RobRevenge, found](const ZResponse& answer) {
        if (Show(answer, isRevenge)) found();
    };
    AskServer(action, arguments,
              UxWork::Sort(UxWait::WithSpinner("FXLoadingSearch_1"), {UxWait::Keeper(), accepted}, &Refuse));
}

void Victims::ShowGoods(const CUxBase& popup, std::string_view list, const ZReward& goods) {
    std::vector<RewardEntry> entries;
    for (const auto& item : goods.ListItemInfo) entries.push_back(RewardEntry::Of(*item));
    // Two items and 50 gold make three cells; with no gold there is no cell for it.
    if (goods.Gold > 0) entries.push_back(RewardEntry::OfCurrency("Gold", goods.Gold));
    engine::Need<CUxScrollView>(popup.Owner(), list)
        ->Fill<CUxSampleItem>(&popup, std::move(entries),
                              [](CUxSampleItem& cell, const RewardEntry& entry) { cell.SetData(entry); });
}
