#pragma once

// What the modes agree on when a battle is over.
namespace BattleEnding {

// How long the server may take to answer. A lost connection never does.
constexpr float AnswerSeconds = 30;
// Until the result covers the field.
constexpr float ResultDelay = 1;
// The server's error when more potions were used than the player had.
constexpr int PotionsInvalid = 4091;
// For the player's notices: the history screen loads its list anew, but no badge is lit.
constexpr int HistoryIsOld = 2;

}  // namespace BattleEnding
