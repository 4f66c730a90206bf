/*
 * Remembers the chosen hero or pet by ID and keeps the cached index in step with it. The index
 * catches up in GetChosenChar, so SetChosenChar alone does not move it.
 */
#include "ui/screens/common/ChosenCharacter.h"

#include "data/CUserCache.h"
#include "model/heroes/ZCharacter.h"
#include "model/profile/ZUserProfile.h"
#include "ui/framework/Screens.h"

namespace {

// Others who come, go or grow move the chosen one to another place.
std::string chosenID;

}  // namespace

ZUserProfile::Characters HeroesThenPets() {
    const ZUserProfile* player = ZUserProfile::Instance();
    if (!player) return {};
    ZUserProfile::Characters all = player->ListHero();
    all.insert(all.end(), player->ListPet().begin(), player->ListPet().end());
    return all;
}

std::shared_ptr<ZCharacter> GetChosenChar() {
    const ZUserProfile::Characters all = HeroesThenPets();
    if (all.empty()) return nullptr;
    const int last = static_cast<int>(all.size()) - 1;
    const bool hasPets = !Me().ListPet().empty();
    int& index = CUserCache::MemCache_CharacterSelectionIndex;
    const auto chosen = std::ranges::find(all, chosenID, &ZCharacter::_ID);
    if (chosen != all.end()) {
        index = static_cast<int>(chosen - all.begin());
    } else {
        // The chosen one is gone, so whoever holds the place takes over. With five characters and
        // index 7, a player with pets gets 4, the last, and one without pets gets 0.
        index = index > last && !hasPets ? 0 : std::clamp(index, 0, last);
        chosenID = all[static_cast<size_t>(index)]->_ID();
    }
    return all[static_cast<size_t>(index)];
}

void SetChosenChar(const ZCharacter& character) { chosenID = character._ID(); }

void StepChosenChar(int step) {
    // This call also refreshes the index that the step starts from, and rules out a count of 0
    // below.
    if (!GetChosenChar()) return;
    const ZUserProfile::Characters all = HeroesThenPets();
    const int count = static_cast<int>(all.size());
    // Adding the count keeps a step back from the first place positive: (5 + 0 - 1) % 5 is 4.
    const int next = (count + CUserCache::MemCache_CharacterSelectionIndex + step) % count;
    SetChosenChar(*all[static_cast<size_t>(next)]);
}
