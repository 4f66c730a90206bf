/*
 * Turns a comma-separated list of hero IDs into the JSON heroes of a team, all with the same
 * level, star, grade and skills, and takes the usual three when the list fails the checks.
 */
#include "room/EvenField.h"

#include "engine/Text.h"
#include "model/heroes/ZCharacterInfo.h"
#include "tables/CDataManager.h"

#include <boost/json.hpp>

namespace {

constexpr size_t MostHeroes = 3;
constexpr std::string_view UsualChoice = "h2,h3,h18";
constexpr int Level = 20, Star = 3, Grade = 3, SkillLevel = 16;

bool IsPlayable(std::string_view id) {
    const auto hero = CDataManager::Instance()->GetCharacterInfo(id);
    return hero && hero->IsHero() && hero->VisibleState();
}

bool IsSound(const std::vector<std::string_view>& choice) {
    // The set drops repeats: h2,h2 leaves one ID against two in the choice, which then fails.
    const std::set<std::string_view> different(choice.begin(), choice.end());
    return choice.size() <= MostHeroes && different.size() == choice.size() &&
           std::ranges::all_of(choice, IsPlayable);
}

}  // namespace

boost::json::array EvenField::TeamOf(std::string_view choice) {
    std::vector<std::string_view> ids = engine::Split(choice, ',');
    if (!IsSound(ids)) ids = engine::Split(UsualChoice, ',');
    boost::json::array team;
    for (const std::string_view id : ids) {
        // Round brackets make five elements of 16; braces would make two, 5 and 16.
        const boost::json::array skills(5, SkillLevel);
        team.push_back({{"_ID", id}, {"Level", Level}, {"Star", Star}, {"Grade", Grade}, {"Skills", skills}});
    }
    return team;
}
