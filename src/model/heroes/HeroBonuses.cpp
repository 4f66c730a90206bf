/*
 * Keeps what training, worn items and gems with their tablet add to a hero. Training and items are
 * tables from a stat's name to its points, read from JSON; ReCalculate can also rebuild the items'
 * table from the player's inventory. Gems and tablet bring skills instead, held in two parallel
 * lists, from which DisplayCalculateAttributeBonus estimates the change of stats. PassRecipeLevel
 * belongs after LoadJSON, as it hands on the level that was read there.
 */
#include "model/heroes/HeroBonuses.h"

#include "battle/entities/character/CCharacterData.h"
#include "battle/rules/CGameUtility.Attributes.h"
#include "battle/skills/CSkillComponentData.h"
#include "model/Reading.h"
#include "model/gems/ZRecipe.h"
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/items/ZItemInfo.h"
#include "model/profile/ZUserProfile.h"
#include "model/skills/CAbility.h"
#include "model/training/TrainedDamages.h"
#include "tables/CDataManager.h"

#include <boost/json.hpp>

using engine::Json;
using engine::ParseError;
using VORN::EEntityDataFields;

namespace {

// The abilities whose effect on a stat can be told without a battle, by their graphs.
struct StatAbility {
    // Must equal the SkillFSM of the skill's definition exactly.
    std::string_view graph;
    std::string_view amountKey;
    // Keeps flat and percent amounts for one stat in separate entries of the table.
    const char* suffix;
};
constexpr StatAbility StatAbilities[] = {
    {"[S]Extr_100000", "ModifyValue", "_Value"},
    {"[S]Extr_100008", "ModifyPercent", "_Percent"},
};

// Null changes nothing; anything else must be an object.
std::optional<ParseError> CheckShape(const Json& data) {
    // An object has to pass, because gem data without "_v" is ignored and is not an error.
    if (engine::IsNull(data) || engine::IsObject(data)) return std::nullopt;
    return ParseError{"not an object"};
}

// Gives nothing both when the key is missing and when its text is no number of the wanted type.
template <class Number>
std::optional<Number> NumberOf(const SkillValues& values, std::string_view key) {
    const auto found = std::ranges::find(values, key, &SkillValues::value_type::first);
    return found == values.end() ? std::nullopt : engine::ParseNumber<Number>(found->second);
}

// Adds the effect of one skill to the table. A skill without a config, a definition, a known
// graph, both of its numbers or the hero's level data adds nothing, so the result is an estimate
// from what can be read.
void EstimateSkillAttribute(StatBonus& table, const ZCharacter& hero, uint32_t skillID, uint16_t level) {
    const std::optional<SkillValues> values = CAbility::GetSkillConfig(skillID, level);
    const auto definition = CDataManager::Instance()->GetSkillData(skillID);
    if (!values || !definition) return;
    const auto* kind = std::ranges::find(StatAbilities, definition->SkillFSM, &StatAbility::graph);
    if (kind == std::end(StatAbilities)) return;

    // The config names the stat by its number in EEntityDataFields, not by its name.
    const std::optional<int> number = NumberOf<int>(*values, "DataField");
    const std::optional<float> amount = NumberOf<float>(*values, kind->amountKey);
    if (!number || !amount) return;
    const CCharacterData* stats = hero.LevelData();
    if (!stats) return;
    // As in a battle, "Damage" is that of the hero's element.
    const auto info = hero.Info();
    const auto field =
        CGameUtility::ConverDataField(static_cast<EEntityDataFields>(static_cast<uint8_t>(*number)),
                                      info ? info->Element() : stats->GetElemental());
    // Adds up, so that several skills can raise one stat: amounts of 50 and 30 for HP under the
    // first graph leave 80 in "HP_Value".
    if (stats->GetAttribute(field)) table[engine::EnumName(field) + kind->suffix] += *amount;
}

}  // namespace

std::optional<ParseError> CTrainingData::LoadJSON(const Json& data) {
    std::optional<StatBonus> trained = StatBonus::FromJson(data);
    // Without a table the old one stays, and CheckShape decides whether that is an error.
    if (!trained) return CheckShape(data);
    m_dicTrainingBonus = std::move(*trained);

    const auto take = [this](std::string_view stat, float& headline) {
        if (const float* points = m_dicTrainingBonus.Find(stat)) headline = *points;
    };
    take("HP", m_fHP);
    take("ResistancePower", m_fDefence);
    take("SkillPower_Physical", m_fSkillPower);
    // Should the table name several of these damages, the last in the order of TrainedDamages
    // becomes the headline.
    for (const std::string_view damage : TrainedDamages) take(damage, m_fDamage);
    return std::nullopt;
}

std::optional<ParseError> CCharacterAdditionalAttributes::LoadJSON(const Json& data) {
    const std::optional<StatBonus> worn = StatBonus::FromJson(data);
    if (!worn) return CheckShape(data);
    // Assigns where UpdateAttribute adds, so loading the same document twice does not double the
    // points.
    for (const auto& [stat, points] : *worn) m_dicData[stat] = points;
    return std::nullopt;
}

Json CCharacterAdditionalAttributes::SaveJSON() const {
    if (m_dicData.empty()) return nullptr;
    engine::JsonObject data;
    for (const auto& [stat, points] : m_dicData) data[stat] = points;
    return data;
}

float CCharacterAdditionalAttributes::GetAttributeData(EEntityDataFields field) const {
    // BaseResistance_Fire, for example, is looked up as "Resistance_Fire"; names without that
    // prefix are used unchanged.
    return m_dicData.Get(engine::Replace(engine::EnumName(field), "BaseResistance_", "Resistance_"));
}

void CCharacterAdditionalAttributes::UpdateAttribute(EEntityDataFields field, float value) {
    m_dicData[engine::EnumName(field)] += value;
}

void CCharacterAdditionalAttributes::ReCalculate() {
    // Must come first, because UpdateAttribute adds to what is there. Two items with 30 HP each
    // then give 60 however often this runs. Without a player the table stays empty.
    RemoveAttributes();
    const ZUserProfile* player = ZUserProfile::Instance();
    if (!player) return;
    for (int slot = 1; slot <= ZCharacter::ItemSlotCount; ++slot) {
        const auto item = player->GetEquipedItem(mHero._ID(), slot);
        const auto row = item ? item->Info() : nullptr;
        if (!row || !row->Attributes()) continue;
        for (const auto& [stat, points] : *row->Attributes()) {
            // A name in the item's row that is no entity field is passed over.
            if (const auto field = engine::ParseEnum<EEntityDataFields>(stat))
                UpdateAttribute(*field, points);
        }
    }
}

std::optional<ParseError> CGemTabletData::LoadJSON(const Json& data) {
    static const engine::JsonField<CGemTabletData> Fields[] = {
        {"Ability", ReadAbilities},
        {"Gem", ReadGems},
        {"Tablet", ReadTablet},
    };
    // Checked before the reset below, so data without "_v" leaves everything as it was. The reset
    // itself is needed because ReadAbilities appends and ReadGems writes only the slots that it is
    // given.
    if (!engine::Find(data, "_v")) return CheckShape(data);
    *this = CGemTabletData();
    return Reading::Together(ReadEachKey(data, *this, Fields));
}

void CGemTabletData::ReadAbilities(const Json& abilities, CGemTabletData& tablet) {
    for (const auto& [skill, value] : engine::Members(Reading::Object(abilities))) {
        // Both values are converted before either is stored, so an exception on the way cannot
        // leave the two lists with different lengths.
        const auto id = Reading::Number<uint32_t>(skill);
        const auto level = Reading::Value<uint16_t>(value);
        tablet.m_lsAbilityID.push_back(id);
        tablet.m_lsAbilityLevel.push_back(level);
    }
}

void CGemTabletData::ReadGems(const Json& gems, CGemTabletData& tablet) {
    const auto slots = engine::Items(Reading::List(gems));
    // Of seven entries the first five are taken; with three, the last two slots stay "".
    for (size_t slot = 0; slot < std::min(slots.size(), SlotCount); ++slot) {
        tablet.m_lsGemID[slot] = engine::Get<std::string>(slots[slot].get(), "_id");
    }
}

void CGemTabletData::ReadTablet(const Json& recipe, CGemTabletData& tablet) {
    tablet.m_strRecipeID = engine::Get<std::string>(recipe, "_id");
    // Without the key the level stays empty, and PassRecipeLevel then has nothing to do.
    if (const Json* level = engine::Find(recipe, "level")) engine::ReadValue(*level, tablet.mRecipeLevel);
}

void CGemTabletData::PassRecipeLevel(const ZUserProfile& owner) {
    // Taking the level out makes a second call do nothing until another document brings one.
    const std::optional<uint16_t> level = std::exchange(mRecipeLevel, std::nullopt);
    if (!level) return;
    if (const auto recipe = std::dynamic_pointer_cast<ZRecipe>(owner.GetItem(m_strRecipeID))) {
        recipe->Level = *level;
    }
}

int CGemTabletData::GemCount() const {
    // With gems in slots 0 and 2 only, three of the five are "", which leaves 2.
    return static_cast<int>(std::ssize(m_lsGemID) - std::ranges::count(m_lsGemID, ""));
}

// Counts from 0: with gems in slots 0 and 2 the answer is 1.
int CGemTabletData::CalculateSlotToEquipGem() const {
    const auto free = std::ranges::find(m_lsGemID, "");
    return free == m_lsGemID.end() ? -1 : static_cast<int>(free - m_lsGemID.begin());
}

StatBonus CGemTabletData::DisplayCalculateAttributeBonus(const ZCharacter& hero) const {
    StatBonus table;
    for (size_t i = 0; i < m_lsAbilityID.size(); ++i) {
        EstimateSkillAttribute(table, hero, m_lsAbilityID[i], m_lsAbilityLevel[i]);
    }
    return table;
}
