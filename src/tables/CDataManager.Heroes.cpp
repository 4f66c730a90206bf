/*
 * Serves the rows behind heroes and pets, such as levels, stars, grades, scales and skills, mostly
 * by searching a table for a key. Battle definitions come from a separate list that
 * GetCharacterData fills through LoadCharacter, and the role filters consult them besides the
 * rows. Grade attributes and power weights are loaded here on first use. A failed search for a
 * single row gives null, while the two attribute scale lookups fall back to a default number.
 */
#include "tables/CDataManager.h"

#include "battle/entities/character/CCharacterData.h"
#include "model/heroes/DisplayRows.h"
#include "model/heroes/ProgressionRows.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/skills/SkillRows.h"

namespace {

// The battle definition has the say.
bool HasRole(const ZCharacterInfo& character, std::string_view roleName) {
    // Answered before the definition is fetched, so a list without a role filter loads no
    // character files.
    if (roleName == "All" || roleName.empty()) return true;
    // This may load the character's file, and a character without a definition fits no particular
    // role. False asks for the shared object, since it is only read here.
    const auto definition = CDataManager::Instance()->GetCharacterData(character._ID(), false);
    return definition && engine::Equal(definition->GetCharacterRole(), roleName, engine::Case::Ignore);
}

}  // namespace

std::shared_ptr<ZCharacterInfo> CDataManager::GetCharacterInfo(std::string_view characterID) {
    return ListCharacterInfo.Find(&ZCharacterInfo::_ID, characterID);
}

Rows<ZCharacterInfo> CDataManager::FilterHeroInfoByRole(std::string_view roleName) {
    return ListCharacterInfo.Filter([roleName](const ZCharacterInfo& row) {
        // HasRole stands last because it may load a file; rows of another kind or hidden ones are
        // dropped before it runs. The pet filter below keeps the same order.
        return row.IsHero() && row.VisibleState() && HasRole(row, roleName);
    });
}

Rows<ZCharacterInfo> CDataManager::FilterPetInfoByRole(std::string_view roleName) {
    return ListCharacterInfo.Filter([roleName](const ZCharacterInfo& row) {
        return row.IsPet() && row.VisibleState() && HasRole(row, roleName);
    });
}

std::shared_ptr<CCharacterData> CDataManager::GetCharacterData(std::string_view characterID, bool isClone) {
    const auto known = [&] {
        const auto found = std::ranges::find(mListCharacterData, characterID, &CCharacterData::GetID);
        return found != mListCharacterData.end() ? *found : nullptr;
    };
    // With isClone false the caller gets the list's own object, and any change to it is seen by
    // everyone else who holds it.
    if (const auto definition = known()) return isClone ? definition->Clone() : definition;
    // LoadCharacter returns true as soon as the text was found, even if parsing failed, so the
    // list is searched again.
    const auto loaded = LoadCharacter(characterID) ? known() : nullptr;
    // A definition loaded by this very call is handed out as a clone whatever isClone says. The
    // next call with isClone false returns the list's own object, so the two pointers differ.
    return loaded ? loaded->Clone() : nullptr;
}

std::shared_ptr<ZCharacterLevelInfo> CDataManager::GetCharacterLevelInfo(int level) {
    const auto row = ListCharacterLevelInfo.Numbered(&ZCharacterLevelInfo::_Level, level);
    // If the numbered lookup finds no row, a search by the level value gets a second try. The
    // grade lookup further down has no such fallback.
    return row ? row : ListCharacterLevelInfo.Find(&ZCharacterLevelInfo::_Level, level);
}

std::shared_ptr<ZCharacterQualityInfo> CDataManager::GetCharacterQualityInfo(int quality) {
    return ListCharacterQualityInfo.Find(&ZCharacterQualityInfo::_Quality, quality);
}

std::shared_ptr<ZCharacterStarInfo> CDataManager::GetCharacterStarInfo(int star) {
    return ListCharacterStarInfo.Find(&ZCharacterStarInfo::_Star, star);
}

std::shared_ptr<ZCharacterStarInfo> CDataManager::GetCharacterDefaultStarInfo(std::string_view characterID) {
    const auto character = GetCharacterInfo(characterID);
    // The star row is found in two steps, and null comes back if either the character or the row
    // for its default star is missing.
    return character ? GetCharacterStarInfo(character->DefaultStar()) : nullptr;
}

std::shared_ptr<ZCharacterGradeInfo> CDataManager::GetCharacterGradeInfo(int grade) {
    return ListCharacterGradeInfo.Numbered(&ZCharacterGradeInfo::_Grade, grade);
}

// This table is an object: its keys are the heroes.
void CDataManager::LoadListCharacterGradeAttributeInfo() {
    constexpr TableFile File("GradeAttribute", "LoadListCharacterGradeAttributeInfo");
    const engine::SharedJson heroes = File.Fetch();
    // Without data the list stays unset, so the next request tries to load it again.
    if (!heroes) return;
    if (!engine::IsObject(*heroes)) File.Report("not an object");
    // Set before any row is read, so a table without a usable row still counts as loaded. This
    // also drops the rows of an earlier load.
    mListCharacterGradeAttributeInfo.emplace();
    for (const auto& [id, grades] : engine::Members(*heroes)) {
        // The hero's ID is not part of the value, so it is passed in from the key.
        auto row = std::make_shared<ZCharacterGradeAttributeInfo>(std::string(id));
        if (const auto error = row->LoadJSON(grades)) {
            // A bad row is reported and left out, and reading goes on with the next hero.
            File.Report(engine::Format("row {0}: {1}", id, error->text));
        } else {
            mListCharacterGradeAttributeInfo->push_back(std::move(row));
        }
    }
}

const Rows<ZCharacterGradeAttributeInfo>& CDataManager::ListCharacterGradeAttributeInfo() {
    // The result is a reference, so a failed load needs an empty list that outlives the call. A
    // reference to the real list holds only until the table is loaded again, which replaces the
    // list.
    static const Rows<ZCharacterGradeAttributeInfo> NoRows;
    if (!mListCharacterGradeAttributeInfo) LoadListCharacterGradeAttributeInfo();
    return mListCharacterGradeAttributeInfo ? *mListCharacterGradeAttributeInfo : NoRows;
}

std::shared_ptr<ZCharacterGradeAttributeInfo> CDataManager::GetCharacterGradeAttributeInfo(
    std::string_view id) {
    const Rows<ZCharacterGradeAttributeInfo>& rows = ListCharacterGradeAttributeInfo();
    const auto found = std::ranges::find(rows, id, &ZCharacterGradeAttributeInfo::_ID);
    return found != rows.end() ? *found : nullptr;
}

void CDataManager::LoadPowerInfo() {
    constexpr TableFile File("PowerInfo", "LoadPowerInfo");
    const engine::SharedJson weights = File.Fetch();
    if (!weights) return;
    if (!engine::IsList(*weights)) File.Report("not a list");
    // Created before the weights are read and kept even if they contain an error, so PowerInfo
    // does not load the file again after a faulty read.
    mPowerInfo = std::make_shared<ZPowerInfo>();
    if (const auto error = mPowerInfo->LoadJSON_Attribute(*weights)) File.Report(error->text);
}

std::shared_ptr<ZPowerInfo> CDataManager::PowerInfo() {
    if (!mPowerInfo) LoadPowerInfo();
    return mPowerInfo;
}

std::shared_ptr<ZScaleInfo> CDataManager::GetScaleInfo(std::string_view label) {
    return ListScaleInfo.Find(&ZScaleInfo::_Label, label);
}

int CDataManager::GetAttributeScale(std::string_view attribute) {
    const auto row = ListAttributeScale.Find(&ZAttributeScale::Attribute, attribute);
    // An attribute without a row gets 1, the neutral factor; the digits below fall back to 0.
    return row ? row->Scale : 1;
}

int CDataManager::GetAttributeDecimalDigits(std::string_view attribute) {
    const auto row = ListAttributeScale.Find(&ZAttributeScale::Attribute, attribute);
    return row ? row->Digits : 0;
}

std::shared_ptr<ZFateDisplay> CDataManager::GetFateDisplayByCharID(std::string_view characterID) {
    return ListFateDisplay.Find(&ZFateDisplay::CharacterID, characterID);
}

std::shared_ptr<ZSkillInfo> CDataManager::GetSkillInfo(std::string_view skillID) {
    return ListSkillInfo.Find(&ZSkillInfo::_ID, skillID);
}

void CDataManager::GetSkillInfo(std::string_view heroID, Rows<ZSkillInfo>& output) {
    // The caller's list is replaced, not added to, and ends up empty when the hero has no skills.
    output = ListSkillInfo.Filter([heroID](const ZSkillInfo& skill) { return skill.HeroID() == heroID; });
}

std::shared_ptr<ZSkillLevelInfo> CDataManager::GetSkillLevelInfo(int level) {
    return ListSkillLevelInfo.Numbered(&ZSkillLevelInfo::Level, level);
}

std::shared_ptr<ZCombinationSkillMapping> CDataManager::GetCombinationSkillMapping(
    std::string_view firstHeroID, std::string_view secondHeroID) {
    // The order of the heroes matters: a row with A as alpha and B as beta is found for (A, B) but
    // not for (B, A).
    return ListCombinationSkillMapping.FindIf([&](const ZCombinationSkillMapping& pair) {
        return pair.CharacterAlphaID == firstHeroID && pair.CharacterBetaID == secondHeroID;
    });
}

std::shared_ptr<ZCombinationSkillMapping> CDataManager::GetCombinationSkillMapping(std::string_view heroID) {
    // Here the hero may stand on either side of the pair. A hero who belongs to several pairs gets
    // just one of them.
    return ListCombinationSkillMapping.FindIf([heroID](const ZCombinationSkillMapping& pair) {
        return pair.CharacterAlphaID == heroID || pair.CharacterBetaID == heroID;
    });
}
