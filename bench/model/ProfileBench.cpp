/*
 * Times the loading of a full user profile from JSON. FullProfile draws on the game's tables to
 * put the document together once; each pass then creates a new profile, fills it from that
 * document and checks the outcome, so that a load that drops something fails instead of looking
 * fast.
 */
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/items/ZItemInfo.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"

#include <benchmark/benchmark.h>
#include <boost/json.hpp>

namespace {

constexpr size_t InventorySize = 500;

engine::JsonObject Veteran(const std::string& id) {
    return {{"_ID", id},
            {"Level", 30},
            {"Quality", 3},
            {"Star", 4},
            {"Grade", 4},
            {"ItemStars", {0, 0, 0, -1, -1, -1}},
            {"Skills", {26, 26, 26, 26, 1}},
            {"BonusAttribute", {{"HP", 120}, {"Damage_Fire", 8}, {"SkillPower_Physical", 9}}},
            {"Train", {{"HP", 200}}},
            {"CheerBonus", {engine::JsonObject{{"HP", 80}}, nullptr, nullptr, nullptr}}};
}

// Every hero and pet, every kind of item, and gems for the rest of the inventory.
engine::Json FullProfile() {
    engine::JsonArray heroes, pets, gems;
    for (const auto& info : CDataManager::Instance()->ListCharacterInfo()) {
        // Heroes and pets come from the same table and go to separate lists; those that are not
        // visible are left out.
        if (info->VisibleState()) (info->IsHero() ? heroes : pets).push_back(Veteran(info->_ID()));
    }
    engine::JsonObject items;
    for (const auto& item : CDataManager::Instance()->ListItemInfo()) {
        // Gems and tablets are left out of the counted items; gems follow below as single entries
        // with their own ids.
        if (item->Type != VORN::EItemType::gem && item->Type != VORN::EItemType::tablet)
            items[item->_ID] = 12;
    }
    // Each kind of item counts as one entry, however many of it there are: 180 kinds would leave
    // room for 320 gems.
    while (items.size() + gems.size() < InventorySize) {
        gems.push_back({{"_id", "gem" + engine::ToText(gems.size())},
                        {"type", "gem_fire"},
                        {"data", {{"level", 4}, {"rare", 4}}}});
    }
    return {{"Name", "s1:Ann"},  {"Level", 30}, {"Gold", 123456},     {"VIP", {{"_VIP", 1}}},
            {"ListItem", items}, {"Gem", gems}, {"ListHero", heroes}, {"ListPet", pets}};
}

void LoadProfile(benchmark::State& state) {
    const engine::Json document = FullProfile();
    for (auto _ : state) {
        const auto profile = std::make_shared<ZUserProfile>();
        profile->CreateInstance();
        profile->UpdateProfile(document);
        // The size matches only if every kind of item and every gem has become an entry of its
        // own. Asking for the last hero's power is part of the timed work.
        if (profile->ListItem().size() != InventorySize || profile->ListHero().back()->Power() <= 1) {
            state.SkipWithError("the profile is incomplete");
        }
    }
}
BENCHMARK(LoadProfile)->Unit(benchmark::kMillisecond);

}  // namespace
