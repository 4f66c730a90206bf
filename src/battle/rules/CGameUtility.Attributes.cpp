/*
 * Turns tables of bonuses, keyed by stat name, into changes of a fighting character, numbers for
 * the screens, floating text and the tint of a model. In a battle ApplyAttributes puts the entries
 * into property modifiers and then sets the health from the result. Outside one GetDisplayValue
 * adds up the same kinds of bonus from the level data, with gems kept apart, and changes nothing.
 * Stats that exist once per element go through one table, which ConverDataField and
 * GetCounterResistance read in different directions.
 */
#include "battle/rules/CGameUtility.Attributes.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/skills/CAutoCastCompoment.h"
#include "core/ZLog.h"
#include "data/CLanguageManager.h"
#include "engine/drawing/Material.h"
#include "engine/world/Skin.h"
#include "model/account/AccountRows.h"
#include "model/heroes/ProgressionRows.h"
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"

using VORN::EElemental;
using VORN::EEntityDataFields;
using enum EEntityDataFields;

namespace CGameUtility {
namespace {

// One row per element. ConverDataField picks a row by the number of the element and reads one of
// the first three columns; GetCounterResistance searches the third column and returns the fourth.
// A row in the wrong place would thus give an element the stats of another.
struct ElementFields {
    EEntityDataFields damage, criticalPower, resistance, counterResistance;
};

// By EElemental.
constexpr ElementFields FieldsOfElements[VORN::ElementCount] = {
    {Damage_Physical, DamageCriticalPower_Physical, Resistance_Physical, CounterResistance_Physical},
    {Damage_Fire, DamageCriticalPower_Fire, Resistance_Fire, CounterResistance_Fire},
    {Damage_Ice, DamageCriticalPower_Ice, Resistance_Ice, CounterResistance_Ice},
    {Damage_Lightning, DamageCriticalPower_Lightning, Resistance_Lightning, CounterResistance_Lightning},
    {Damage_Poison, DamageCriticalPower_Poison, Resistance_Poison, CounterResistance_Poison},
    {Damage_Darkness, DamageCriticalPower_Darkness, Resistance_Darkness, CounterResistance_Darkness},
    {Damage_Arcane, DamageCriticalPower_Arcane, Resistance_Arcane, CounterResistance_Arcane},
    {Damage_Light, DamageCriticalPower_Light, Resistance_Light, CounterResistance_Light},
};

// clang-format off
constexpr EEntityDataFields AttributeDisplay[] = {
    HP, Damage, ResistancePower, SkillPower_Physical,
    None,
    Resistance_Arcane, Resistance_Fire, Resistance_Ice, Resistance_Lightning, Resistance_Poison,
    HPRegen, FuryRegen, AttackSpeed, HealingPower, LifeStealPower,
    Chance_Evasion, Chance_PierceRes, Chance_Critical, DamageCriticalPower,
};
// clang-format on

// The elements that heroes have.
constexpr EElemental HeroElements[] = {EElemental::Arcane, EElemental::Fire, EElemental::Ice,
                                       EElemental::Poison, EElemental::Lightning};

// A name that yields no modifier is logged and skipped, so one bad entry does not keep the rest of
// a bonus from counting.
void AddToBase(CCharacter& character, const std::string& name, float amount) {
    if (const CEntity::Modifier modifier = character.GetPropertyBaseModifier(name, false)) {
        modifier->SetValue(amount);
    } else {
        ZCore::ZLog::Log(ZCore::ZLog::LOG_EXCEPTION, "[ApplyBonusAttributes] Attribute not found " + name);
    }
}

// Without a profile or an unlock entry the answer is no. Reaching the level is enough: with an
// unlock at level 10, a player of level 10 has it.
bool IsCheerUnlocked() {
    CDataManager* store = CDataManager::Instance();
    if (!store->FakeProfileA) return false;
    const auto unlock = store->GetUnlockProgression("Unlock_Fate");
    return unlock && store->FakeProfileA->Level() >= unlock->Level;
}

void AddCheer(CCharacter& character, const StatBonus& cheer) {
    for (const auto& [key, amount] : cheer) {
        // The keys of a cheer are not stat names. The store translates each one, and the
        // character's quest target has a say in which stat it becomes.
        const EEntityDataFields field =
            CDataManager::Instance()->GetDataFieldCheer(key, character.GetQuestTargetID());
        AddToBase(character, engine::EnumName(field), amount);
    }
}

// A set that is none counts as 0, so the sums below need no checks of their own.
float AmountIn(const StatBonus* bonus, std::string_view name) { return bonus ? bonus->Get(name) : 0; }

// What a stat is made of on the screens.
struct StatParts {
    float sum = 0;  // of the level and of all bonuses but gems
    float gemFlat = 0;
    // In percent of the sum, starting at 100 so that a stat without gems stays as it is. A gem of
    // 20 makes it 120, and a sum of 200 becomes 240.
    float gemPercent = 100;

    float Scaled() const { return sum * gemPercent / 100; }
};

// A stat that the level data lacks counts as 0; bonuses can still raise it.
float LevelValue(const CCharacterData& levelData, EEntityDataFields field) {
    const CCharacterData::Stat* stat = levelData.GetAttribute(field);
    return stat ? stat->CurrentValue() : 0;
}

// Example: level 100, grade 20, quality 30, gems of 15 flat and 10 percent. The sum is 150,
// gemPercent 110, and the caller gets 150 * 110 / 100 + 15 = 180. The percentage therefore acts on
// the sum and not on the flat part of the gems.
StatParts PartsOf(const CCharacterData& levelData, EEntityDataFields field, const DisplayBonuses& bonuses) {
    const std::string name = engine::EnumName(field);
    StatParts parts{.sum = LevelValue(levelData, field)};
    for (const StatBonus* bonus :
         {bonuses.grade, bonuses.quality, bonuses.item, bonuses.train, bonuses.cheer}) {
        parts.sum += AmountIn(bonus, name);
    }
    parts.gemFlat = AmountIn(bonuses.gem, engine::Format("{0}_Value", name));
    parts.gemPercent += AmountIn(bonuses.gem, engine::Format("{0}_Percent", name));
    return parts;
}

}  // namespace

void ApplyAttributes(CCharacter& character, const StatBonus* qualityAttributes,
                     const StatBonus* gradeAttributes, const StatBonus* itemAttributes,
                     std::span<const std::optional<StatBonus>> cheerAttributes,
                     const StatBonus* trainingAttributes) {
    for (const StatBonus* bonus : {qualityAttributes, gradeAttributes, itemAttributes, trainingAttributes}) {
        if (!bonus) continue;
        for (const auto& [name, amount] : *bonus) AddToBase(character, name, amount);
    }
    // An empty entry is passed over before the unlock is looked up.
    for (const std::optional<StatBonus>& cheer : cheerAttributes) {
        if (cheer && IsCheerUnlocked()) AddCheer(character, *cheer);
    }
    // Must come after all bonuses, since the health is taken from the HP as they leave it. The
    // fraction is cut off: 120.9 gives 120. A character without data keeps the health it has.
    if (const CCharacterData* stats = character.GetCharacterData())
        character.SetHealth(std::trunc(stats->GetHP()));
}

DisplayValue GetDisplayValue(const ZCharacter* character, EEntityDataFields field,
                             const DisplayBonuses& bonuses) {
    const CCharacterData* levelData = character ? character->LevelData() : nullptr;
    if (!levelData) return {};

    const EEntityDataFields counterField = GetCounterResistance(field);
    // Stats that are no resistance of one element end here. The hero's info decides the element,
    // and the level data only steps in when there is no info.
    if (counterField == None) {
        const auto info = character->Info();
        const EElemental element = info ? info->Element() : levelData->GetElemental();
        const StatParts parts = PartsOf(*levelData, ConverDataField(field, element), bonuses);
        return {parts.sum, parts.gemFlat + parts.Scaled()};
    }
    const StatParts parts = PartsOf(*levelData, field, bonuses);
    // This calls the same method once more, but no deeper: ResistancePower is not in the
    // resistance column, so the inner call takes the branch above. The power counts with its gems.
    const float power = GetDisplayValue(character, ResistancePower, bonuses).valueExtra;
    const float fromPower = power * levelData->GetResistanceFactor();
    const float factor = LevelValue(*levelData, counterField) + 1;
    // Example: sum 100, power 50, resistance factor 2, counter stat 0.5, gems of 10 flat and 20
    // percent. fromPower is 100 and factor 1.5, so the base is (100 + 100) * 1.5 = 300 and the
    // total 1.5 * (100 + 10 + 120) = 345. Gem percentages do not raise the share that comes from
    // the power.
    return {(parts.sum + fromPower) * factor, factor * (fromPower + parts.gemFlat + parts.Scaled())};
}

std::span<const EEntityDataFields> GetAttributeDisplay() { return AttributeDisplay; }

const float* FindShownAmount(const StatBonus& bonus, EEntityDataFields field, EElemental element) {
    if (const float* amount = bonus.Find(engine::EnumName(field))) return amount;
    // The second look is for Damage alone and for the elements in HeroElements. A bonus with only
    // "Damage_Fire" is found for a fire hero, while an ice hero or a physical one gets none.
    if (field != Damage || std::ranges::count(HeroElements, element) == 0) return nullptr;
    return bonus.Find(engine::EnumName(ConverDataField(field, element)));
}

void ShowTextAttributes(const ZCharacter* character, const StatBonus* attribute,
                        CAutoCastCompoment* pAutoCast, engine::Vector3 position) {
    constexpr int TextSize = 3;
    const auto info = character ? character->Info() : nullptr;
    if (!info || !attribute || !pAutoCast) return;
    // The list sets the order and the choice: an entry of the bonus that FindShownAmount does not
    // reach from this list is not shown.
    for (const EEntityDataFields field : AttributeDisplay) {
        const float* amount = FindShownAmount(*attribute, field, info->Element());
        if (!amount) continue;
        // The text key is in lower case, so HP is looked up as "txthp".
        const std::string label = CLanguageManager::LoadKey("txt" + engine::ToLower(engine::EnumName(field)));
        pAutoCast->AddStatusText(position, "Text", label + " " + engine::ToText(*amount), engine::Color(),
                                 TextSize, "Text_White", "Text_Blue");
    }
}

void AdjustHeroStarShader(const std::string& charID, int star, engine::SceneObject* root) {
    constexpr int ShaderWithoutMasks = 1;
    const auto hero = CDataManager::Instance()->GetCharacterInfo(charID);
    const auto stars = CDataManager::Instance()->GetCharacterStarInfo(star);
    // Heroes with this shader version keep their material as it is. Missing rows or a missing
    // model also end the call, without a log entry.
    if (!hero || !stars || !root || hero->ShaderVer() == ShaderWithoutMasks) return;
    engine::Skin* skin = engine::Skin::Of(*root);
    if (!skin || !skin->material) return;
    // Other models wear the same material.
    skin->material = skin->material->Copy();
    skin->material->SetColor("_MaskControlPattern1", stars->ShaderMask1);
    skin->material->SetColor("_MaskControlPattern2", stars->ShaderMask2);
}

EEntityDataFields ConverDataField(EEntityDataFields dataField, EElemental elemental) {
    // This check guards the index into the table: an element outside it leaves the stat unchanged.
    // Otherwise Damage with Fire gives Damage_Fire, and HP stays HP.
    if (!VORN::IsElement(elemental)) return dataField;
    const ElementFields& fields = FieldsOfElements[static_cast<size_t>(elemental)];
    switch (dataField) {
        case Damage: return fields.damage;
        case DamageCriticalPower: return fields.criticalPower;
        case Resistance: return fields.resistance;
        default: return dataField;
    }
}

EEntityDataFields GetCounterResistance(EEntityDataFields field) {
    // Resistance_Ice is found in its row and gives CounterResistance_Ice. GetDisplayValue relies
    // on None to tell other stats from resistances.
    const auto* fields = std::ranges::find(FieldsOfElements, field, &ElementFields::resistance);
    return fields != std::end(FieldsOfElements) ? fields->counterResistance : None;
}

std::optional<float> ReadStat(const CEntity& entity, EEntityDataFields field) {
    // Asked first so that a stat the entity lacks can be told from one that is 0.
    if (!entity.FindProperty(entity.ConvertField(field))) return std::nullopt;
    // The way through text and back is what drops the further digits. Reading the stat directly
    // could give another result after rounding.
    return engine::ParseNumber<float>(engine::ToText(entity.GetStat(field)));
}

}  // namespace CGameUtility
