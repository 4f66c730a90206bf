/*
 * Works out the numbers and texts that hero screens show: stats, the gains of a grade, star or
 * quality, and skill descriptions. The GainOf functions compare the tables of two neighbouring
 * steps through Difference, and ListGains turns such gains into one line. StatOf stands apart: it
 * changes the character's LevelData for a moment and sets it back, so it cannot take a const
 * character. Where a table is missing, the result is empty.
 */
#include "ui/screens/heroes/HeroNumbers.h"

#include "battle/entities/character/CCharacterData.h"
#include "battle/rules/CGameUtility.Attributes.h"
#include "core/ZTextHelper.h"
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/skills/CAbility.h"
#include "model/skills/SkillRows.h"
#include "tables/CDataManager.h"

using VORN::EEntityDataFields;

namespace HeroNumbers {

namespace {

// Goes through the stats of `after`, so one that stands only in `before` is not reported. `times`
// is applied before the rounding: 0.004 a level gives 0.04 at level 10, where rounding first would
// leave 0. A gain that rounds to 0 is left out.
StatBonus Difference(const StatBonus* before, const StatBonus* after, int times = 1) {
    StatBonus gains;
    if (!before || !after) return gains;
    for (const auto& [stat, amount] : *after) {
        // Tables have few decimals; what floats make of their differences is not shown.
        const double gain = std::nearbyint((double{amount} - before->Get(stat)) * times * 100) / 100;
        if (gain != 0) gains[stat] = static_cast<float>(gain);
    }
    return gains;
}

StatBonus TableOfGrade(const ZCharacter& hero, int grade) {
    return hero.Info() ? hero.Info()->GetGradeAttributesData(grade) : StatBonus();
}

}  // namespace

std::optional<std::string> DescribeSkill(const ZSkillInfo& skill, int level, int quality) {
    const auto id = engine::ParseNumber<uint32_t>(skill._ID());
    // A skill of level 0 is described as it would be at level 1.
    const auto values = id ? CAbility::GetSkillConfig(*id, std::max(level, 1), quality) : std::nullopt;
    if (!values) return std::nullopt;
    return ZCore::ZTextHelper::ExpandStringMacro(skill.Description(), {values->begin(), values->end()});
}

ShownStat StatOf(ZCharacter& character, EEntityDataFields field, int star, int quality) {
    CCharacterData* stats = character.LevelData();
    if (!stats) return {};
    const StatBonus grade = character.GetGradeBonus(), cheer = character.GetCheerBonus();
    const StatBonus gems = character.GemTabletData().DisplayCalculateAttributeBonus(character);
    // Moves the character's own stats to the asked star. The second ApplyLevelup below has to
    // bring them back, so nothing may return between the two.
    stats->ApplyLevelup(character.Level(), star);
    const CGameUtility::DisplayValue value =
        CGameUtility::GetDisplayValue(&character, field,
                                      {.grade = &grade,
                                       .quality = stats->GetQualityBonus(quality),
                                       .item = &character.GetItemBonus(),
                                       .gem = &gems,
                                       .train = &character.GetTrainingBonus(),
                                       .cheer = &cheer});
    stats->ApplyLevelup(character.Level(), character.Star());
    const auto scale =
        static_cast<float>(CDataManager::Instance()->GetAttributeScale(engine::EnumName(field)));
    return {value.valueBase * scale, value.valueExtra * scale};
}

StatBonus BonusOfGrade(const ZCharacter& hero, int grade) {
    const StatBonus whole = TableOfGrade(hero, grade);
    StatBonus changed = GainOfGrade(hero, grade);
    for (const auto& [stat, amount] : whole) {
        // Keeps the stats that the grade changes, but with their whole amount: Damage going from
        // 20 to 30 gives 30, not 10, while HP at 50 in both grades is left out.
        if (changed.Find(stat)) changed[stat] = amount;
    }
    return changed;
}

StatBonus GainOfGrade(const ZCharacter& hero, int grade) {
    const StatBonus before = TableOfGrade(hero, grade - 1), after = TableOfGrade(hero, grade);
    return Difference(&before, &after);
}

StatBonus GainOfStar(const ZCharacter& character, int star) {
    const CCharacterData* stats = character.LevelData();
    if (!stats) return {};
    // The star tables count per level: a step from 5 to 6 gains 20 at level 20.
    return Difference(stats->GetLevelBonusData(star - 1), stats->GetLevelBonusData(star), character.Level());
}

StatBonus GainOfQuality(const ZCharacter& character, int quality) {
    const CCharacterData* stats = character.LevelData();
    if (!stats) return {};
    return Difference(stats->GetQualityBonus(quality - 1), stats->GetQualityBonus(quality));
}

std::string ListGains(const ZCharacter& character, const StatBonus& gains) {
    const auto info = character.Info();
    if (!info) return "";
    std::vector<std::string> pieces;
    // The pieces follow the display order, not that of the gains, and a stat without a shown
    // amount is skipped.
    for (const EEntityDataFields field : CGameUtility::GetAttributeDisplay()) {
        const float* gain = CGameUtility::FindShownAmount(gains, field, info->Element());
        if (gain) pieces.push_back(engine::Format("{0} +{1}", CAbility::GetFieldLocalize(field), *gain));
    }
    return engine::Join(pieces, ", ");
}

}  // namespace HeroNumbers
