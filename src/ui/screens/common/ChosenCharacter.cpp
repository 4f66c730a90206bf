#include "ui/screens/common/ChosenCharacter.h"

#include "data/CUserCache.h"
#include "model/profile/ZUserProfile.h"
#include "ui/framework/Screens.h"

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
    index = index > last && !hasPets ? 0 : std::clamp(index, 0, last);
    return all[static_cast<size_t>(index)];
}

void SetChosenChar(const ZCharacter& character) {
    const ZUserProfile::Characters all = HeroesThenPets();
    const auto found = std::ranges::find(all, &character, &std::shared_ptr<ZCharacter>::get);
    CUserCache::MemCache_CharacterSelectionIndex = static_cast<int>(found - all.begin());
}

void StepChosenChar(int step) {
    if (!GetChosenChar()) return;
    const int count = static_cast<int>(HeroesThenPets().size());
    int& index = CUserCache::MemCache_CharacterSelectionIndex;
    index = (count + index + step) % count;
}
