#pragma once

#include "battle/entities/BattleTypes.h"
#include "battle/entities/EEntityDataFields.h"
#include "battle/entities/character/StatBonus.h"
#include "engine/Math.h"

#include <optional>
#include <span>

class CAutoCastCompoment;
class CCharacter;
class CEntity;
class ZCharacter;
namespace engine {
class SceneObject;
}

// Stats, and what the player's progress adds to them: in a battle, and on the screens.
namespace CGameUtility {

// Adds each entry to the base value of its stat, in this order but cheer last, and fills the health. Any set
// may be none. Cheer counts only once the player has unlocked fates.
void ApplyAttributes(CCharacter& character, const StatBonus* qualityAttributes,
                     const StatBonus* gradeAttributes, const StatBonus* itemAttributes,
                     std::span<const std::optional<StatBonus>> cheerAttributes,
                     const StatBonus* trainingAttributes);

// Any set may be none.
struct DisplayBonuses {
    const StatBonus* grade = nullptr;
    const StatBonus* quality = nullptr;
    const StatBonus* item = nullptr;
    const StatBonus* gem = nullptr;  // "HP_Value" is flat, "HP_Percent" in percent
    const StatBonus* train = nullptr;
    const StatBonus* cheer = nullptr;
};
struct DisplayValue {
    float valueBase = 0;   // without gems
    float valueExtra = 0;  // the total
};
// A stat of a hero outside a battle; 0 without a hero or its level data.
DisplayValue GetDisplayValue(const ZCharacter* character, VORN::EEntityDataFields field,
                             const DisplayBonuses& bonuses);
// The stats that the screens list, in their order. None stands for a gap.
std::span<const VORN::EEntityDataFields> GetAttributeDisplay();
// What the bonus gives to a stat of the list, or none. Damage may stand under the hero's element.
const float* FindShownAmount(const StatBonus& bonus, VORN::EEntityDataFields field, VORN::EElemental element);
// Floats "Health 120" and the like over a hero, one after the other.
void ShowTextAttributes(const ZCharacter* character, const StatBonus* attribute,
                        CAutoCastCompoment* pAutoCast, engine::Vector3 position);
// Tints a hero's model by its stars.
void AdjustHeroStarShader(const std::string& charID, int star, engine::SceneObject* root);

// Damage, Resistance and DamageCriticalPower become the stat of that element; all else stays.
VORN::EEntityDataFields ConverDataField(VORN::EEntityDataFields dataField, VORN::EElemental elemental);
// Of the element of a resistance; None for any other stat.
VORN::EEntityDataFields GetCounterResistance(VORN::EEntityDataFields field);
// A stat as the rules count it: to seven significant digits. None when the entity has no such stat.
std::optional<float> ReadStat(const CEntity& entity, VORN::EEntityDataFields field);

}  // namespace CGameUtility
