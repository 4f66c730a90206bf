/*
 * Rates a character by one number, worked out from stats, skill levels and the weights under
 * "Power" in "GeneralInfo". Stats gathers the definition, traits, growth and bonuses once, and
 * adds them up anew whenever a stat is read. PowerOf joins those stats into a defensive and an
 * offensive part, raises their weighted sum by the score from SkillsOf, and keeps the result from
 * falling below a minimum. The character itself is not changed.
 */
#include "devserver/game/player/Power.h"

#include "devserver/game/world/World.h"
#include "engine/Numbers.h"

#include <ranges>

namespace devserver {

namespace {

// A value that is missing or does not convert counts as 0, so sums need no check for absent
// bonuses.
float FloatOf(Data value) { return value.Raw() ? engine::As<float>(*value.Raw()).value_or(0) : 0; }

float Raised(float base, float exponent) {
    return static_cast<float>(std::pow(static_cast<double>(base), static_cast<double>(exponent)));
}

// The stats that gems and tablets raise, by the numbers that skills have for them. "Damage" stands for that
// of the character's element.
constexpr std::pair<int, std::string_view> NumberedStats[] = {{9, "HP"},
                                                              {12, "FuryRegen"},
                                                              {20, "Chance_Evasion"},
                                                              {29, "Chance_Critical"},
                                                              {36, "SkillPower_Physical"},
                                                              {110, "AttackSpeed"},
                                                              {112, "ResistancePower"},
                                                              {138, "Damage"}};

bool IsOfTablet(std::string_view skill) { return skill.size() == 6 && skill.starts_with('2'); }

// What skills of this kind add, as the definition of skills has it.
struct Raise {
    std::string_view stat;
    float points = 0, percent = 0;
};

// What fighters are made of lies beside the tables.
Data Definition(World& world, const std::string& file) { return world.Table("../" + file); }

class Stats {
public:
    Stats(World& world, Data character) : mWorld(world) {
        const std::string id = character["_ID"].Text();
        const Data own = Definition(world, "Characters/" + id)["Character"];
        const Data traits = Definition(world, "Gameplay/character_traits");
        // The order decides which source Defined finds first: the character's own definition, then
        // the traits from last to first. With traits a and b, b is asked before a.
        mSources.push_back(own);
        for (const Data trait : own["Like"].Items() | std::views::reverse)
            mSources.push_back(traits[trait.Text()]);
        // Defined needs mSources to be filled, and OfElement needs mElement, so both must be set
        // before the growth is keyed below.
        mElement = Defined("Elemental").Text();

        const int star = character["Star"].Number(), quality = character["Quality"].Number();
        // The star picks the row, and the level multiplies its points: at level 10, 2.5 points
        // give 25. Level 1 already counts once.
        for (const auto& [stat, points] : RowAt(Defined("LevelBonus"), star).Members())
            mGrowth[OfElement(stat)] = FloatOf(character["Level"]) * FloatOf(points);
        mBonuses = {world.Table("GradeAttribute")[id]["Grade" + character["Grade"].Text()],
                    RowAt(Defined("QualityBonus"), quality), character["BonusAttribute"], character["Train"]};
        mCheers = character["CheerBonus"].Items();
        for (const auto& [skill, level] : character["GemTablet"]["Ability"].Members())
            mRaises.push_back(RaiseOf(skill, level.Number()));
    }

    // With everything that adds to it.
    float operator[](std::string_view name) const {
        const std::string stat = OfElement(name);
        const auto growth = mGrowth.find(stat);
        float sum = FloatOf(Defined(stat)) + (growth == mGrowth.end() ? 0 : growth->second);
        for (const Data bonus : mBonuses) sum += FloatOf(bonus[stat]);
        float cheers = 0, points = 0, percent = 100;
        for (const Data cheer : mCheers) cheers += FloatOf(cheer[stat]);
        for (const Raise& raise : mRaises) {
            // Raises name plain "Damage", while stat already bears the element, so the name must
            // be translated before comparing.
            if (OfElement(raise.stat) != stat) continue;
            points += raise.points;
            percent += raise.percent;
        }
        // Percentages add up instead of compounding, and flat points are not raised by them. A sum
        // of 140, cheers of 10, 5 points and 20 percent give 5 + 150 * 120 / 100 = 185.
        return points + (sum + cheers) * percent / 100;
    }

    // To all elements together.
    float Resistances() const {
        const float fromPower = (*this)["ResistancePower"] * FloatOf(Defined("ResistanceFactor"));
        float sum = 0;
        for (const std::string element : {"Arcane", "Fire", "Ice", "Lightning", "Poison"}) {
            // Without a counter resistance the factor is 1. With one of 0.5, 10 from power and 20
            // of its own, an element adds 1.5 * 30 = 45.
            const float factor = FloatOf(Defined("CounterResistance_" + element)) + 1;
            sum += factor * (fromPower + (*this)["Resistance_" + element]);
        }
        return sum;
    }

private:
    static Data RowAt(Data list, int number) {
        const std::vector<Data> rows = list.Items();
        // Rows are counted from 1. Any number outside the list gives empty data, which then adds
        // nothing.
        return number >= 1 && number <= std::ssize(rows) ? rows[static_cast<size_t>(number - 1)] : Data();
    }

    // What the definition says, or else the last of its traits that says it.
    Data Defined(std::string_view key) const {
        for (const Data source : mSources) {
            if (source[key]) return source[key];
        }
        return {};
    }

    std::string OfElement(std::string_view stat) const {
        // For an element "Fire", "Damage" becomes "Damage_Fire". A name that bears its element
        // already passes unchanged, as do all other stats.
        const bool isOwn = stat == "Damage" || stat == "DamageCriticalPower";
        return isOwn ? std::string(stat) + "_" + mElement : std::string(stat);
    }

    Raise RaiseOf(std::string_view skillID, int level) const {
        const Data skill = mWorld.Find("../Skills/skill", "Skill_ID", skillID);
        const Data figures = RowAt(skill["Data"], 1), growth = RowAt(skill["LevelData"], 1);
        const auto* stat = std::ranges::find(NumberedStats, figures["DataField"].Number(),
                                             &std::pair<int, std::string_view>::first);
        // A skill that raises none of the numbered stats gets an empty name, which matches no stat
        // asked for, and zeros.
        if (stat == std::end(NumberedStats)) return {};
        const auto figure = [&](std::string_view key) {
            // The base grows with each level: 10 with a growth of 2 is 16 at level 3.
            return FloatOf(figures[key]) + FloatOf(growth[key]) * static_cast<float>(level);
        };
        return {stat->second, figure("ModifyValue"), figure("ModifyPercent")};
    }

    World& mWorld;
    std::vector<Data> mSources;
    std::string mElement;
    std::map<std::string, float> mGrowth;  // through all levels
    std::vector<Data> mBonuses, mCheers;
    std::vector<Raise> mRaises;
};

float SkillsOf(World& world, Data character, Data weights) {
    const std::string id = character["_ID"].Text();
    const std::vector<Data> levels = character["Skills"].Items();
    size_t slot = 0;
    float score = 0;
    for (const Data skill : world.Table("SkillInfo").Items()) {
        // Levels belong to the hero's skills by position, in the order of the table. Once the
        // levels are used up, further skills are passed over, which also keeps the index in range.
        if (slot == levels.size() || skill["HeroID"].Text() != id) continue;
        // Slot 0 is the ultimate. With weights of 2 for it and 1 for the others, levels 1, 1, 0,
        // 0, 1 score 2 + 1 + 0 + 0 + 1 = 4.
        score += FloatOf(weights[slot == 0 ? "WeightUlti" : "WeightSkill"]) * FloatOf(levels[slot]);
        ++slot;
    }
    for (const auto& [skill, level] : character["GemTablet"]["Ability"].Members()) {
        if (IsOfTablet(skill)) score += FloatOf(weights["WeightRecipe"]) * FloatOf(level);
    }
    return score;
}

}  // namespace

int PowerOf(World& world, Data character) {
    const Data weights = world.OnlyRow("GeneralInfo")["Power"];
    const auto weight = [&](std::string_view name) { return FloatOf(weights[name]); };
    const Stats stats(world, character);

    const float health = stats["HP"] + weight("WeightHPRegen") * stats["HPRegen"] +
                         weight("WeightHPLeech") * (stats["Damage"] * stats["LifeStealPower"]);
    // Resistances count by their average over five elements, as a percentage. With health 1000, a
    // sum of 100 and an evasion of 1, this is 1000 * 120 / 100 * 100 / 100 = 1200. Starting from
    // 101 keeps the divisor above zero at an evasion of 100.
    const float body = health * (stats.Resistances() / 5 + 100) / 100 * 100 / (101 - stats["Chance_Evasion"]);

    const float critical = stats["Chance_Critical"], pierce = stats["Chance_PierceRes"];
    // The default speed is a divisor, so the row must hold one other than 0.
    const float bySpeed = stats["AttackSpeed"] / weight("DefaultATS");
    // Here the chance is a fraction, unlike evasion: 0.2 with a critical power of 2 gives 0.8 +
    // 0.4 = 1.2.
    const float byCritical = (1 - critical) + critical * stats["DamageCriticalPower"];
    const float byPierce = (1 - pierce) + pierce * (weight("AverageDEF") / 100 + 1);
    // Both factors are 1 when their chance is 0, so taking off 2 leaves the speed alone. A speed
    // ratio of 1 with factors 1.2 and 1.25 gives 1.45 before the exponent.
    const float hits = stats["Damage"] * Raised(bySpeed + (byCritical + byPierce) - 2, weight("FactorATK"));
    const float attack = (weight("ScoreSP") * stats["SkillPower_Physical"] + hits) *
                         Raised((100 + stats["FuryRegen"]) / 100, weight("DefaultFR"));

    const float strength = weight("ScoreHP") * body + weight("ScoreATK") * attack;
    // The score of the skills works as a percentage: strength 1000 and a score of 20 make 1200,
    // from which the fixed "Factor" is then taken.
    const float power = strength * (SkillsOf(world, character, weights) + 100) / 100 - weight("Factor");
    return engine::Round(std::max(weight("MinPower"), power));
}

}  // namespace devserver
