#pragma once

#include "engine/Callback.h"

#include <memory>
#include <span>
#include <string>
#include <string_view>

namespace engine {
class SceneObject;
class Sprite;
}  // namespace engine
class CCharacter;
class CUxBase;
class ZNodeInfo;
class ZUserProfile;

// What the popups at the end of a battle do alike.
namespace BattleResult {

// The word at the top, in the player's language.
engine::Sprite* Title(bool isWon);
// One of the two players of a battle, in an object with "Avatar", "Name", "Winner" and "Loser".
void ShowSide(engine::SceneObject* side, const std::shared_ptr<const ZUserProfile>& player, bool isWinner);
// The damage that each of both sides has dealt, over the result. False when the game cannot show it.
bool ShowStatistics(std::span<CCharacter* const> teamA, std::span<CCharacter* const> teamB);
// Of the campaign or the crusade; none without one.
std::shared_ptr<const ZNodeInfo> FoughtNode();
// Nothing goes on behind a result, be it only a dialog. The fighters stay where they are.
void EndBattle();
// With a dialog that says why there is no result. `leave` runs when the player has read it.
void EndBattle(std::string_view titleKey, std::string why, engine::Callback<> leave);
// The same without the fighters.
void HideBattleOverlay();
// The same for a result that opens at once, maybe under a finger that taps for an ultimate: it is read first.
void TakeOver(CUxBase& result);

}  // namespace BattleResult
