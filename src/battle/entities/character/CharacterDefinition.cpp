/*
 * Builds a character's data from JSON in which an object can borrow keys from named traits. Read
 * first lines up the sources, then fills identity, stats, elements and the two bonus tables
 * through Find and Get, which search those sources from the last to the first. The helpers report
 * a fault by throwing ParseError; Read catches it, keeps its text and returns null. GatherSources
 * has to run before the lookups, since without sources each key would seem absent.
 */
#include "battle/entities/character/CharacterDefinition.h"

#include "battle/entities/character/CCharacterData.h"
#include "model/Reading.h"
#include "tables/ConfigFile.h"

#include <ranges>

using namespace VORN;
using engine::Json;
using engine::ParseError;

namespace {

constexpr float MillisecondsPerSecond = 1000;

}  // namespace

// With "Like" naming A and then B, a key is sought in the character, then in B, then in A. The
// first source that has it decides. A null there is a fault and does not fall through to the next
// source, so a character cannot use null to unset what a trait gives.
const Json* CharacterDefinition::Find(std::string_view key) const {
    for (const Json* source : mSources | std::views::reverse) {
        const Json* value = engine::Find(*source, key);
        if (value && engine::IsNull(*value)) throw ParseError{std::string(key) + " is null"};
        if (value) return value;
    }
    return nullptr;
}

// An absent key gives an empty optional and leaves the choice of a default to the caller. A value
// that is present but cannot be read as T is a fault instead.
template <class T>
std::optional<T> CharacterDefinition::Get(std::string_view key) const {
    std::optional<T> read;
    if (const Json* value = Find(key)) ConfigFile::ReadPart(key, [&] { engine::ReadValue(*value, read); });
    return read;
}

std::shared_ptr<CCharacterData> CharacterDefinition::Read(std::string_view characterID) {
    auto data = std::make_shared<CCharacterData>();
    data->SetID(std::string(characterID));
    try {
        GatherSources();
        ReadIdentity(*data);
        ReadStats(*data);
        ReadElements(*data);
        // Set before the tables are read, so that after a throw Progress still names the stage
        // that failed. It stays empty when the fault lies in the sources, identity, stats or
        // elements.
        mProgress = "level_bonus";
        for (auto& table : ReadBonusTables("LevelBonus")) data->AddLevelBonusData(std::move(table));
        mProgress = "quality_bonus";
        for (auto& table : ReadBonusTables("QualityBonus")) data->AddQualityBonusData(std::move(table));
        data->SetCharacterRole(Get<std::string>("CharacterRole").value_or(""));
    } catch (const ParseError& error) {
        mFault = error.text;
        // The data may be half filled by now; it is dropped, so a caller gets a complete character
        // or none.
        return nullptr;
    }
    return data;
}

void CharacterDefinition::GatherSources() {
    if (!mCharacter || !engine::IsObject(*mCharacter)) throw ParseError{"no character"};
    std::vector<std::string> names;
    if (const Json* like = engine::Find(*mCharacter, "Like")) engine::ReadValue(*like, names);
    for (const std::string& name : names) {
        const Json* trait = mTraits ? engine::Find(*mTraits, name) : nullptr;
        // An unknown trait fails the whole character, also when there are no traits at all.
        if (!trait) throw ParseError{"no such trait: " + name};
        mSources.push_back(trait);
    }
    // Last, because Find searches backwards: the character's own keys must beat those of its
    // traits.
    mSources.push_back(mCharacter);
}

void CharacterDefinition::ReadIdentity(CCharacterData& data) const {
    data.SetName(Get<std::string>("Name").value_or(""));
    data.SetAvatarID(Get<std::string>("AvatarID").value_or(""));
    data.SetModel(Get<std::string>("Model").value_or(""));
    data.SetFSM(Get<std::string>("FSM").value_or(""));
    data.SetBehaviourTree(Get<std::string>("BehaviourTree_v002").value_or(""));
    // From here on an absent key leaves what CCharacterData already holds, unlike the texts above,
    // which are set to empty.
    if (const auto element = Get<EElemental>("Elemental")) data.SetElemental(*element);
    if (const auto type = Get<ECharacterType>("CharacterType")) data.SetCharacterType(*type);
    if (const auto attack = Get<ECharacterAttackType>("CharacterAttackType"))
        data.SetCharacterAttackType(*attack);
    if (const Json* skills = Find("SkillID"))
        ConfigFile::ReadPart("SkillID", [&] { data.SetSkillID(Reading::Numbers<uint32_t>(*skills, ',')); });
}

void CharacterDefinition::ReadStats(CCharacterData& data) const {
    // Each entry pairs a key with the setter for it. The conversion after the loop works on what
    // the data holds by then, so it must follow the loop and run once: a delay of 1.5 becomes
    // 1500.
    for (const CCharacterData::PlainStat& stat : CCharacterData::PlainStats()) {
        if (const auto value = Get<float>(stat.name)) std::invoke(stat.set, data, *value);
    }
    // Files count it in seconds.
    data.SetDelayAttackTime(data.GetDelayAttackTime() * MillisecondsPerSecond);
    data.SetAoeRange(Get<uint16_t>("AOERange").value_or(0));
    // Only the text "1" switches it on. An absent key compares unequal and gives false, as does
    // "true".
    data.SetIsNormalHitAOE(Get<std::string>("IsNormalHitAOE") == "1");
}

void CharacterDefinition::ReadElements(CCharacterData& data) const {
    for (const EElemental element : Elements) {
        // The key is a prefix plus the enumerator's name, so renaming an enumerator would change
        // which keys are read.
        const std::string name = engine::EnumName(element);
        if (const auto value = Get<uint16_t>("Damage_" + name)) data.SetDamage(element, *value);
        if (const auto value = Get<float>("DamagePower_" + name)) data.SetDamagePower(element, *value);
        if (const auto value = Get<float>("DamageCriticalPower_" + name))
            data.SetCriticalPower(element, *value);
        if (const auto value = Get<float>("Resistance_" + name)) data.SetResistance(element, *value);
        if (const auto value = Get<float>("CounterResistance_" + name))
            data.SetCounterResistance(element, *value);
        if (const auto value = Get<uint16_t>("Shield_" + name)) data.SetShield(element, *value);
    }
}

std::vector<std::optional<StatBonus>> CharacterDefinition::ReadBonusTables(std::string_view key) const {
    std::vector<std::optional<StatBonus>> tables;
    const Json* list = Find(key);
    if (!list) return tables;
    if (!engine::IsList(*list)) throw ParseError{std::string(key) + " is no list"};
    for (const Json& entry : engine::Items(*list)) {
        // A null entry is kept as an empty slot, so the tables behind it keep their positions in
        // the list. Any other entry that is not an object is a fault.
        tables.push_back(StatBonus::FromJson(entry));
        if (!tables.back() && !engine::IsNull(entry)) throw ParseError{std::string(key) + " holds no table"};
    }
    return tables;
}
