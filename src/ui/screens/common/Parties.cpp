/*
 * Loads, saves and edits the parties kept in the user cache. Load filters what was stored against
 * the player's present characters and the places in a battle. Join, HeroesOf, PetsOf and HasRoom
 * work on the list they are given, and nothing is stored until Save.
 */
#include "ui/screens/common/Parties.h"

#include "data/CUserCache.Account.h"
#include "match/CGameplayConfig.h"
#include "model/heroes/HeroTypes.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"

namespace Parties {

namespace {

// What a battle has places for.
constexpr int MostHeroes = 3, MostPets = 2;

// The higher, the further in front.
float FormationOf(const std::string& id) {
    const auto info = CDataManager::Instance()->GetCharacterInfo(id);
    return info ? info->Formation() : 0;
}

}  // namespace

int Count() {
    const auto config = CDataManager::Instance()->GameplayConfig();
    // At least one, even without a config, which also keeps the upper bound in SelectedIndex from
    // falling below 0.
    return std::max(config ? config->NumOfPartiesForAP : 0, 1);
}

// A stored index of 4 with three parties gives 2, the last.
int SelectedIndex() { return std::clamp(CUserCache::GetCampaignTeamPartyIndex(), 0, Count() - 1); }

Members Load(int index) {
    Members party;
    int heroPlaces = MostHeroes, petPlaces = MostPets;
    for (const std::string& id : CUserCache::GetCampaignTeamParty(index)) {
        // Skipped before any place is counted, so a lost or repeated ID does not use one up.
        if (!Me().GetCharacter(id) || std::ranges::count(party, id) > 0) continue;
        int& places = IsHeroID(id) ? heroPlaces : petPlaces;
        // Heroes and pets run out separately: a fourth hero is left out, but a pet after him still
        // gets in.
        if (--places >= 0) party.push_back(id);
    }
    return party;
}

void Save(const Members& party, int index) {
    CUserCache::SetCampaignTeamParty(party, index);
    CUserCache::SetCampaignTeamPartyIndex(index);
}

void Join(Members& party, const std::string& id) {
    // Strictly less, so equals keep their order. Joining a 3 to formations 5, 3, 1 puts it between
    // the old 3 and the 1. This relies on the party being sorted front to back.
    const auto standsBehind = [&](const std::string& other) { return FormationOf(other) < FormationOf(id); };
    party.insert(std::ranges::find_if(party, standsBehind), id);
}

Members HeroesOf(const Members& party) {
    Members heroes;
    std::ranges::copy_if(party, std::back_inserter(heroes), IsHeroID);
    return heroes;
}

Members PetsOf(const Members& party) {
    Members pets;
    std::ranges::remove_copy_if(party, std::back_inserter(pets), IsHeroID);
    return pets;
}

bool HasRoom(const Members& party) {
    const auto lacks = [](const Members& going, size_t owned, size_t places) {
        // Owning only 2 heroes and sending both leaves no room, though there are 3 places. Owning
        // 4 and sending 2 does.
        return going.size() < std::min(owned, places);
    };
    return lacks(HeroesOf(party), Me().ListHero().size(), MostHeroes) ||
           lacks(PetsOf(party), Me().ListPet().size(), MostPets);
}

}  // namespace Parties
