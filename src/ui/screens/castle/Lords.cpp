/*
 * Draws a lord's portrait and his defending teams for the castle screens. What a team row shows
 * depends on whether the player may see that team, and ShowDefenders also returns this to its
 * caller.
 */
#include "ui/screens/castle/Lords.h"

#include "model/castle/ZCastleOwner.h"
#include "model/heroes/ZCharacter.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZAccount.h"
#include "ui/framework/Screens.h"
#include "ui/framework/UxView.h"
#include "ui/framework/cells/TeamRow.h"

void ShowPortrait(engine::SceneObject* holder, CUxButtonUser::Record lord, std::string_view accountID) {
    CUxButtonUser::ShowIn(holder, std::move(lord));
    // The button stays disabled on the player's own portrait, so he can't challenge himself.
    CUxButtonUser::FindOrTake(holder)->SetEnable(accountID != ZAccount::Instance()->_ID());
}

// Who is no longer in the lord's profile has left his team.
bool ShowDefenders(const ZCastleOwner& castle, int team, engine::SceneObject* row,
                   engine::SceneObject* power) {
    const auto held = castle.NodeData();
    // A castle among the player's own is seen in full; in others each team is judged by itself.
    const bool isSeen = Me().Castle().GetNode(castle._ID) || (held && held->IsShowDefense(team));
    std::vector<std::shared_ptr<ZCharacter>> defenders;
    int sum = 0;
    for (const std::string& id : held ? held->GetTeam(team) : std::vector<std::string>()) {
        const auto defender = castle.Profile->GetCharacter(id);
        // Skipped before the sum, so he adds no portrait and no power: with 100, 200 and one who
        // has left, the label reads 300.
        if (!defender) continue;
        defender->UpdatePower();
        sum += defender->Power();
        defenders.push_back(defender);
    }
    ShowTeam(row, defenders, isSeen);
    if (power) SetText(*power, "", isSeen ? engine::ToText(sum) : "???");
    return isSeen;
}
