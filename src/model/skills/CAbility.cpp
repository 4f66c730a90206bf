/*
 * Puts an ability into words once, in the constructor, and the getters then hand out the finished
 * texts. The description is tried for every ability with a row; the name of the stat and its
 * change now and at the next level follow only for the type "stat". Both draw their values from
 * GetSkillConfig. Whatever cannot be found leaves its text at the default.
 * ConvertPercentValueToValue stands apart and is the one method that uses the hero.
 */
#include "model/skills/CAbility.h"

#include "battle/entities/character/CCharacterData.h"
#include "core/ZLog.h"
#include "core/ZTextHelper.h"
#include "data/CLanguageManager.h"
#include "engine/Numbers.h"
#include "model/Reading.h"
#include "model/heroes/ZCharacter.h"
#include "model/skills/SkillRows.h"
#include "tables/CDataManager.h"

using VORN::EEntityDataFields;
namespace ZLog = ZCore::ZLog;

namespace {

bool KeyHas(const SkillValues::value_type& value, std::string_view word) {
    return ZCore::ZTextHelper::Contains(value.first, word);
}

// "+3.46" or "-20%", scaled as the stat is shown; none for a value that is no change of a stat.
std::optional<std::string> ChangeText(const SkillValues::value_type& value, EEntityDataFields field) {
    // A key that holds both words counts as flat and gets no percent sign.
    const bool isFlat = KeyHas(value, "ModifyValue");
    if (!isFlat && !KeyHas(value, "ModifyPercent")) return std::nullopt;
    const int scale = CDataManager::Instance()->GetAttributeScale(engine::EnumName(field));
    // Two decimals are kept: 3.4567 becomes 345.67, then 346, then 3.46. The sign is written apart
    // from the size, since a plus would not appear by itself.
    const double shown = Reading::Number<float>(value.second) * static_cast<float>(scale);
    const auto change = static_cast<float>(std::nearbyint(shown * 100) / 100);
    return (change >= 0 ? "+" : "-") + engine::ToText(std::abs(change)) + (isFlat ? "" : "%");
}

}  // namespace

CAbility::CAbility(std::shared_ptr<ZCharacter> character, uint32_t abilityID, uint16_t abilityLevel)
    : m_pCharacter(std::move(character)), m_nAbilityID(abilityID), m_nAbilityLevel(abilityLevel) {
    const auto ability = CDataManager::Instance()->GetSkillInfo(engine::ToText(abilityID));
    if (!ability) return;
    GetSkillDescription(*ability);
    if (ability->Type() != "stat") return;
    // An error is only logged, so the object is still built, with the texts that were set before
    // it.
    if (const auto error = Reading::Try([this] { GetStatDescription(); })) {
        ZLog::Log(ZLog::LOG_EXCEPTION, "[CAbility] {0}, {1}", abilityID, error->text);
    }
}

void CAbility::GetSkillDescription(const ZSkillInfo& ability) {
    const std::optional<SkillValues> values = GetSkillConfig(m_nAbilityID, m_nAbilityLevel);
    if (!values) return;
    m_strDescription =
        ZCore::ZTextHelper::ExpandStringMacro(ability.Description(), {values->begin(), values->end()});
}

void CAbility::GetStatDescription() {
    auto field = EEntityDataFields::None;
    // The order of the values matters: a change is scaled for the field known so far, so
    // "DataField" has to come before it. Of several changes the last one stays.
    for (const auto& value : GetSkillConfig(m_nAbilityID, m_nAbilityLevel).value_or(SkillValues())) {
        if (KeyHas(value, "DataField")) {
            field = static_cast<EEntityDataFields>(Reading::Number<uint8_t>(value.second));
            m_strField = GetFieldLocalize(field);
        } else if (const auto change = ChangeText(value, field)) {
            m_strLeftValue = *change;
        }
    }
    // The next level's values are scaled for the field found above. Where there are none, the dots
    // remain.
    for (const auto& value : GetSkillConfig(m_nAbilityID, m_nAbilityLevel + 1).value_or(SkillValues())) {
        if (const auto change = ChangeText(value, field)) m_strRightValue = *change;
    }
}

int CAbility::ConvertPercentValueToValue(EEntityDataFields field, std::string_view percent) const {
    CCharacterData* stats = m_pCharacter ? m_pCharacter->LevelData() : nullptr;
    const CCharacterData::Stat* stat = stats ? stats->GetAttribute(field) : nullptr;
    if (!stat) return 0;
    // Called before *stat is read below, so that the sum can reflect the hero's present level and
    // star.
    stats->ApplyLevelup(m_pCharacter->Level(), m_pCharacter->Star());
    const std::string name = engine::EnumName(field);
    const StatBonus* quality = stats->GetQualityBonus(m_pCharacter->Quality());
    // The percentage is taken of the whole sum: 200 + 30 + 20 + 0 at "10" gives 25. A text that is
    // no number counts as 0.
    const float points = *stat + m_pCharacter->GetGradeBonus().Get(name) +
                         (quality ? quality->Get(name) : 0) +
                         m_pCharacter->AdditionalData().GetAttributeData(field);
    return engine::Round(points * engine::ParseNumber<float>(percent).value_or(0) / 100);
}

std::optional<SkillValues> CAbility::GetSkillConfig(uint32_t skillID, int level, int quality) {
    const engine::SharedJson skill = CDataManager::Instance()->GetSkillConfig(skillID);
    // The entry is a plain pointer got from the definition, so skill is held until SkillLevelup
    // has worked out the values.
    const engine::Json* entry = skill ? CDataManager::ChoiceBaseSkillLevel(*skill, level) : nullptr;
    if (!entry) return std::nullopt;
    return CDataManager::SkillLevelup(*skill, *entry, level, quality);
}

std::string CAbility::GetFieldLocalize(EEntityDataFields field) {
    if (field == EEntityDataFields::None) return "";
    // The language key is "txt" and the enum's name in lower case, so renaming a field there
    // changes the key that is asked for.
    return CLanguageManager::LoadKey("txt" + engine::ToLower(engine::EnumName(field)));
}
