#pragma once

#include "engine/Callback.h"

#include <string>
#include <vector>

namespace ZClientV2 {
class ZResponse;
}

// The heroes and pets who go into a battle of the campaign, by their IDs and in their order. The device keeps
// several parties for each player.
namespace Parties {

using Members = std::vector<std::string>;

// How many are kept, and which one fights next.
int Count();
int SelectedIndex();
// Without those whom the player no longer has, or who are too many.
Members Load(int index);
// It becomes the one that fights next.
void Save(const Members& party, int index);

// Takes in one more, behind all who stand as far in front or further.
void Join(Members& party, const std::string& id);
Members HeroesOf(const Members& party);
Members PetsOf(const Members& party);

// Asks the server for the battle of a node. `answered` gets the error code, and the answer or none.
void RequestBattle(int nodeID, const Members& party,
                   engine::Callback<int, const ZClientV2::ZResponse*> answered);
// The dialog for an error code other than 0.
void TellOfFailure(int errCode, std::string_view closeKey = "_main_btnClose");
// Leaves for the battle's scene, if the answer has a match.
void EnterBattle(int nodeID, const Members& party, const ZClientV2::ZResponse& answer);

}  // namespace Parties
