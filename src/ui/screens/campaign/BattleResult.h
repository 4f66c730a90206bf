#pragma once

#include <memory>

namespace engine {
class Sprite;
}
class ZNodeInfo;

// What the popups at the end of a battle do alike.
namespace BattleResult {

// The word at the top, in the player's language.
engine::Sprite* Title(bool isWon);
// Of the campaign or the crusade; none without one.
std::shared_ptr<const ZNodeInfo> FoughtNode();
void HideBattleOverlay();

}  // namespace BattleResult
