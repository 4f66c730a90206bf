/*
 * Finds, filters, sorts and marks the heroes and pets that a profile owns. Both kinds are
 * ZCharacter objects in two separate lists, and GetCharacter lets IsHeroID choose the list from
 * the ID. Red marks take two steps: ForeUpdateHeroNotification has the characters refresh their
 * own state, and UpdateHeroNotificationCheck counts the marked ones into HeroNoti and PetNoti.
 */
#include "model/profile/ZUserProfile.h"

#include "engine/Numbers.h"
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/items/ZItem.h"
#include "model/profile/FindByID.h"
#include "tables/CDataManager.h"

using Characters = ZUserProfile::Characters;

namespace {

// Those whose rows are among these, in the order in which they are owned.
Characters Among(const Characters& owned, const Rows<ZCharacterInfo>& rows) {
    Characters found;
    for (const auto& character : owned) {
        if (FindByID(rows, character->_ID())) found.push_back(character);
    }
    return found;
}

void UpdateMarks(ZCharacter& character) {
    character.UpdateItemSlotStatus();
    character.CheckCanNoti();
}

// The key puts level before power as long as powers stay below 100,000: level 20 with power 5,000
// gives 2,005,000 and beats level 19 with power 90,000, which gives 1,990,000. The sum is formed
// in 64 bits and only then narrowed to int.
void SortByStrength(Characters& characters) {
    constexpr int PerLevel = 100'000;
    for (const auto& character : characters) {
        character->SetFormulaValue(
            engine::Saturate<int>(character->Power() + int64_t{PerLevel} * character->Level()));
    }
    std::ranges::stable_sort(characters, ZCharacter::CompareFormula);
}

}  // namespace

std::shared_ptr<ZCharacter> ZUserProfile::GetCharacter(std::string_view charID) const {
    if (charID.empty()) return nullptr;
    return IsHeroID(charID) ? GetHero(charID) : GetPet(charID);
}

std::shared_ptr<ZCharacter> ZUserProfile::GetHero(std::string_view heroID) const {
    return FindByID(mListHero, heroID);
}

std::shared_ptr<ZCharacter> ZUserProfile::GetPet(std::string_view petID) const {
    return FindByID(mListPet, petID);
}

// Keeps the order of charIDs and skips what is not owned, so the result can be shorter than the
// request. An ID given twice appears twice.
Characters ZUserProfile::GetListCharacter(std::span<const std::string> charIDs) const {
    Characters owned;
    for (const std::string& id : charIDs) {
        if (auto character = GetCharacter(id)) owned.push_back(std::move(character));
    }
    return owned;
}

void ZUserProfile::FilterHeroByRole(std::string_view roleName, Characters& output) const {
    output = Among(mListHero, CDataManager::Instance()->FilterHeroInfoByRole(roleName));
}

void ZUserProfile::FilterPetByRole(std::string_view roleName, Characters& output) const {
    output = Among(mListPet, CDataManager::Instance()->FilterPetInfoByRole(roleName));
}

// The character itself need not be owned, because its stone's ID comes from the table.
std::shared_ptr<ZItem> ZUserProfile::GetSoulStoneOfCharacter(std::string_view charID) const {
    const auto info = CDataManager::Instance()->GetCharacterInfo(charID);
    return info ? GetItem(info->SoulStoneID()) : nullptr;
}

// The hero is looked up in this profile but the item in the player's own, hence the test of
// Instance(). Slot 1 reads itemIDs[0]; with six IDs, slots 0 and 7 answer null.
std::shared_ptr<ZItem> ZUserProfile::GetEquipedItem(std::string_view heroID, int itemSlotIndex) const {
    const auto hero = GetCharacter(heroID);
    const auto info = hero ? hero->Info() : nullptr;
    if (!info || !Instance() || !hero->CheckItemEquipped(itemSlotIndex)) return nullptr;
    const std::span<const std::string> itemIDs = info->GetGradeItemIDs(hero->Grade());
    if (itemSlotIndex < 1 || itemSlotIndex > std::ssize(itemIDs)) return nullptr;
    return Instance()->GetItem(itemIDs[static_cast<size_t>(itemSlotIndex) - 1]);
}

void ZUserProfile::RemoveCharacter(std::string_view charID) {
    if (!RemoveByID(mListPet, charID)) RemoveByID(mListHero, charID);
}

void ZUserProfile::SortCharactersByStrength() {
    SortByStrength(mListHero);
    SortByStrength(mListPet);
}

void ZUserProfile::ForeUpdateHeroNotification() {
    for (const auto& hero : mListHero) UpdateMarks(*hero);
    for (const auto& pet : mListPet) UpdateMarks(*pet);
}

void ZUserProfile::ForeUpdateHeroNotification(std::span<const std::string> listCharacter) {
    for (const auto& character : GetListCharacter(listCharacter)) UpdateMarks(*character);
}

void ZUserProfile::UpdateHeroNotificationCheck() {
    const auto canEvolve = [](const std::shared_ptr<ZCharacter>& pet) {
        return pet->IsNotiEvolveStar() || pet->IsNotiEvolveQuality();
    };
    HeroNoti = static_cast<int>(std::ranges::count_if(mListHero, &ZCharacter::IsNoti));
    PetNoti = static_cast<int>(std::ranges::count_if(mListPet, canEvolve));
    // Has to follow both counts, because it raises a count only from 0.
    CheckCanSummon();
}

void ZUserProfile::CheckCanSummon() {
    for (const auto& info : CDataManager::Instance()->ListCharacterInfo()) {
        if (!info->IsHero() && !info->IsPet()) continue;
        // A reference to the field, so the first summonable character of a kind makes it 1 and the
        // test below then passes over the rest: three summonable pets and no marked one give
        // PetNoti 1.
        int& count = info->IsHero() ? HeroNoti : PetNoti;
        if (count <= 0 && !GetCharacter(info->_ID()) && info->HasSoulsToSummon()) ++count;
    }
}
