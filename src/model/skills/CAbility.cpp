#include "model/skills/CAbility.h"

#include "battle/entities/character/CCharacterData.h"
#include "core/ZLog.h"
#include "core/ZTextHelper.h"
#include "data/CLanguageManager.h"
#include "engine/Numbers.h"
#include "model/heroes/ZCharacter.h"
#include "model/skills/SkillRows.h"
#include "tables/CDataManager.h"

using VORN::EEntityDataFields;
namespace ZLog = ZCore::ZLog;

namespace {

template <class Number>
Number NumberOf(const SkillValues::value_type& value) {
    const std::optional<Number> number = engine::ParseNumber<Number>(value.second);
    if (!number) throw engine::ParseError{value.first + ": not a number of its kind: " + value.second};
    return *number;
}

bool KeyHas(const SkillValues::value_type& value, std::string_view word) {
    return value.first.find(word) != std::string::npos;
}

// "+3.46" or "-20%", scaled as the stat is shown; none for a value that is no change of a stat.
std::optional<std::string> ChangeText(const SkillValues::value_type& value, EEntityDataFields field) {
    const bool isFlat = KeyHas(value, "ModifyValue");
    if (!isFlat && !KeyHas(value, "ModifyPercent")) return std::nullopt;
    const int scale = CDataManager::Instance()->GetAttributeScale(engine::EnumName(field));
    const double shown = NumberOf<float>(value) * static_cast<float>(scale);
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
    try {
        GetStatDescription();
    } catch (const engine::ParseError& error) {
        ZLog::Log(ZLog::LOG_EXCEPTION, "[CAbility] {0}, {1}", abilityID, error.text);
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
    for (const auto& value : GetSkillConfig(m_nAbilityID, m_nAbilityLevel).value_or(SkillValues())) {
        if (KeyHas(value, "DataField")) {
            field = static_cast<EEntityDataFields>(NumberOf<uint8_t>(value));
            m_strField = GetFieldLocalize(field);
        } else if (const auto change = ChangeText(value, field)) {
            m_strLeftValue = *change;
        }
    }
    for (const auto& value : GetSkillConfig(m_nAbilityID, m_nAbilityLevel + 1).value_or(SkillValues())) {
        if (const auto change = ChangeText(value, field)) m_strRightValue = *change;
    }
}

int CAbility::ConvertPercentValueToValue(EEntityDataFields field, std::string_view percent) const {
    CCharacterData* stats = m_pCharacter ? m_pCharacter->LevelData() : nullptr;
    const CCharacterData::Stat* stat = stats ? stats->GetAttribute(field) : nullptr;
    if (!stat) return 0;
    stats->ApplyLevelup(m_pCharacter->Level(), m_pCharacter->Star());
    const std::string name = engine::EnumName(field);
    const StatBonus* quality = stats->GetQualityBonus(m_pCharacter->Quality());
    const float points = *stat + m_pCharacter->GetGradeBonus().Get(name) + (quality ? quality->Get(name) : 0) +
                         m_pCharacter->AdditionalData().GetAttributeData(field);
    return engine::Round(points * engine::ParseNumber<float>(percent).value_or(0) / 100);
}

std::optional<SkillValues> CAbility::GetSkillConfig(uint32_t skillID, int level) {
    CDataManager* data = CDataManager::Instance();
    const auto skill = data->GetSkillConfig(skillID);
    if (!skill) return std::nullopt;
    return data->SkillLevelup(*skill, data->ChoiceBaseSkillLevel(*skill, level), level, 1);
}

std::string CAbility::GetFieldLocalize(EEntityDataFields field) {
    if (field == EEntityDataFields::None) return "";
    return CLanguageManager::LoadKey("txt" + engine::ToLower(engine::EnumName(field)));
}
