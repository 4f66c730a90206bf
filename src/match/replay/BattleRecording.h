#pragma once

#include "match/replay/ReplayTypes.h"

#include <span>
#include <string>

class CCharacter;

// What every mode writes into its replay in the same way.
namespace BattleRecording {

using CharacterIDs = std::span<const std::string>;

// Opens the recording with its header: the characters of the attacker's profile that fight, and in a duel
// those of the defender's.
void LoadReplayManager(EReplayGameType type, int nodeID, CharacterIDs teamA);
void LoadReplayManager(EReplayGameType type, int nodeID, CharacterIDs teamA, CharacterIDs teamB);
// Who attacks whom, for battles between players.
void RecordPlayers();
// A character that has its line-up unit.
void RecordEntityCreate(CCharacter& character, const std::string& modelID, bool isBoss);
// The damage that each has dealt and taken.
void RecordStatistics();

}  // namespace BattleRecording
