#pragma once

#include <memory>
#include <string>
#include <vector>

class CCharacter;
class CNodeCharacterInfo;
class ZCharacter;

// Brings the characters of a campaign battle onto the field, and into the lists of the entity registry.
namespace CampaignFighters {

using Unit = std::shared_ptr<CNodeCharacterInfo>;

// One of the player's team, in this slot of the layout. False when it could not be created.
bool LoadMember(const Unit& slot, const ZCharacter& owned);
// A helper at his strongest, who waits far off the map until a script brings him in.
void LoadGuest(const std::string& heroID);
// Moves the pair that has a combination skill to the end of the list, followed by the hero who was first.
void PutPairLast(std::vector<CCharacter*>& heroes);
// Whom a pair among the heroes and guests can turn into. He waits far off the map too.
void LoadFusionTeamAttack();
void LoadEnemy(const Unit& unit, int pieceIndex);

}  // namespace CampaignFighters
