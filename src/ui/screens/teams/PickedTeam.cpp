/*
 * Answers two questions about a list of ids, who is in it and whether one more hero or pet still
 * fits. Heroes and pets share one list and are told apart by id, so each count walks through it
 * anew.
 */
#include "ui/screens/teams/PickedTeam.h"

#include "data/CLanguageManager.h"
#include "model/heroes/ZCharacter.h"
#include "ui/framework/dialogs/Dialogs.h"

using CLanguageManager::LoadKey;

bool PickedTeam::Has(std::string_view id) const { return std::ranges::count(ids, id) > 0; }

int PickedTeam::Count(bool isHero) const {
    return static_cast<int>(
        std::ranges::count_if(ids, [=](const std::string& id) { return IsHeroID(id) == isHero; }));
}

bool PickedTeam::CheckRoomFor(const ZCharacter& newcomer) const {
    // Even a team without places for pets takes one.
    const auto isFull = [this](bool isHero) { return Count(isHero) >= std::max(Places(isHero), 1); };
    if (!isFull(newcomer.IsHero())) return true;
    // The newcomer's kind is full; the other kind now picks the message. With 3 of 3 heroes and 1
    // of 2 pets, a new hero is refused for the heroes alone.
    if (isFull(!newcomer.IsHero())) {
        Dialogs::Refuse("_ch_titleFullTeam", LoadKey("_ch_contentFullTeam"));
    } else if (newcomer.IsHero()) {
        Dialogs::Refuse("_ch_titleFullHero", LoadKey("_ch_contentFullHero", size.MaxNumHero));
    } else {
        Dialogs::Refuse("_ch_titleFullPet", LoadKey("_ch_contentFullPet", size.MaxNumPet));
    }
    return false;
}
