/*
 * Builds a hero or pet from a JSON document, writes it back, and finds the table rows that match
 * its ID, star, quality, grade and level. Both constructors create the five skills first, because
 * reading sets levels and rows on skills that must already exist. Reading goes through a table of
 * keys, and changes that matter for the power mostly just mark it as out of date. Rows are asked
 * for at each call and so follow the fields, while the battle definition is fetched once and kept.
 */
#include "model/heroes/ZCharacter.h"

#include "core/ZLog.h"
#include "engine/Numbers.h"
#include "model/Reading.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/skills/SkillRows.h"
#include "model/skills/ZSkill.h"
#include "tables/CDataManager.h"

#include <boost/json.hpp>

using engine::Json;
using engine::ParseError;
namespace ZLog = ZCore::ZLog;

namespace {

// The order fixes the slots: it matches ESkillName, the rows in FindSkillRows and the levels in
// the "Skills" list. Moving an entry would give skills the wrong row and level.
constexpr const char* SkillIDs[ZCharacter::SkillCount] = {"SkillUltimate", "SkillPassive1", "SkillPassive2",
                                                          "SkillPassive3", "SkillPassive4"};

// The first skill that has a row, and whose row passes the test.
template <class Test>
std::shared_ptr<ZSkill> FindSkill(const std::vector<std::shared_ptr<ZSkill>>& skills, Test test) {
    for (const auto& skill : skills) {
        // The row is checked before the test runs, so a test can take it by reference.
        if (skill->Info() && test(*skill->Info())) return skill;
    }
    return nullptr;
}

}  // namespace

// The keys of a hero in a profile.
struct ZCharacter::Reader {
    static std::vector<ParseError> Read(const Json& data, ZCharacter& hero) {
        static const engine::JsonField<ZCharacter> Fields[] = {
            {"_ID", &ZCharacter::mID},
            {"Level", Marked<&ZCharacter::mLevel>},
            {"Exp", &ZCharacter::mExp},
            {"Quality", Marked<&ZCharacter::mQuality>},
            {"Star", Marked<&ZCharacter::mStar>},
            {"Grade", Marked<&ZCharacter::mGrade>},
            {"ItemStars", ItemStars},
            {"ItemStar1", ItemStar<1>},
            {"ItemStar2", ItemStar<2>},
            {"ItemStar3", ItemStar<3>},
            {"ItemStar4", ItemStar<4>},
            {"ItemStar5", ItemStar<5>},
            {"ItemStar6", ItemStar<6>},
            {"Train", Bonus<&ZCharacter::mTrainingData>},
            {"BonusAttribute", Bonus<&ZCharacter::mCharacterAdditionalData>},
            {"GemTablet", Bonus<&ZCharacter::mGemTabletData>},
            {"TrackingID", &ZCharacter::mTrackingID},
            {"Skills", SkillLevels},
            {"CheerBonus", CheerBonus},
        };
        std::vector<ParseError> errors = ReadEachKey(data, hero, Fields);
        // A "Skills" list has already set the levels by position. Without one, each skill looks
        // for its own data in the document.
        if (engine::Find(data, "Skills")) return errors;
        for (const auto& skill : hero.mListSkill) {
            if (std::optional<ParseError> error = skill->LoadJSON(data)) errors.push_back(*error);
        }
        return errors;
    }

    // A field on which the power depends.
    template <auto Field>
    static void Marked(const Json& value, ZCharacter& hero) {
        // The old value is kept for comparison, so a document that repeats the same value does not
        // cause the power to be computed again.
        const auto before = hero.*Field;
        engine::ReadValue(value, hero.*Field);
        if (hero.*Field != before) hero.mIsShouldUpdatePower = true;
    }

    static void ItemStars(const Json& list, ZCharacter& hero) {
        const auto stars = Reading::Value<std::vector<int>>(list);
        // A short list changes only the first slots and leaves the rest as they were; entries past
        // the sixth are ignored.
        for (size_t i = 0; i < std::min(stars.size(), hero.mItemStars.size()); ++i) {
            // The exchange stores the new star and hands back the old one, so one step both writes
            // and tells whether anything changed.
            if (std::exchange(hero.mItemStars[i], stars[i]) != stars[i]) hero.mIsShouldUpdatePower = true;
        }
    }

    template <size_t Slot>
    static void ItemStar(const Json& value, ZCharacter& hero) {
        engine::ReadValue(value, hero.mItemStars[Slot - 1]);
    }

    // These take null as well. They count for the power, and so do the next two.
    template <auto Record>
    static void Bonus(const Json& value, ZCharacter& hero) {
        hero.mIsShouldUpdatePower = true;
        Reading::Check((hero.*Record).LoadJSON(value));
    }

    static void SkillLevels(const Json& list, ZCharacter& hero) {
        hero.mIsShouldUpdatePower = true;
        const auto levels = Reading::Value<std::vector<uint16_t>>(list);
        // Levels go by position. Skills past the end of the list keep their level, and surplus
        // levels are ignored.
        for (size_t i = 0; i < std::min(levels.size(), hero.mListSkill.size()); ++i) {
            hero.mListSkill[i]->SetLevel(levels[i]);
        }
    }

    static void CheerBonus(const Json& list, ZCharacter& hero) {
        Reading::List(list);
        hero.mIsShouldUpdatePower = true;
        hero.mListCheerTeam.clear();
        // An entry without a bonus is added too. That keeps each index equal to its cheer slot,
        // which CheckCanEquipCheer needs to tell free slots from taken ones.
        for (const Json& slot : engine::Items(list)) hero.mListCheerTeam.push_back(StatBonus::FromJson(slot));
    }
};

ZCharacter::ZCharacter(const Json& data) {
    // The skills have to be there before reading starts, since FindSkillRows writes to all five by
    // index.
    Init();
    LoadJSON(data);
}

// A level of 0 is raised to 1. No rows are given to the skills here, so the searches by row ID or
// grade find nothing until they have some.
ZCharacter::ZCharacter(std::string id, uint16_t level, int quality, int star, int grade)
    : mID(std::move(id)),
      mLevel(std::max<uint16_t>(level, 1)),
      mQuality(quality),
      mStar(star),
      mGrade(grade) {
    Init();
}

void ZCharacter::Init() {
    for (const char* id : SkillIDs) mListSkill.push_back(std::make_shared<ZSkill>(id));
}

void ZCharacter::LoadJSON(const Json& data) {
    for (const ParseError& error : Reader::Read(data, *this)) {
        ZLog::Log(ZLog::LOG_EXCEPTION, "[ZCharacter] {0}, {1}", mID, error.text);
    }
    // Without an ID there is nothing to look up in the tables; the fields that were read stay.
    if (mID.empty()) return;
    FindSkillRows();
    CDataManager::Instance()->CacheCharacterData(mID);
    CDataManager::Instance()->CacheCharBuffData(mID);
}

void ZCharacter::FindSkillRows() {
    Rows<ZSkillInfo> rows;
    CDataManager::Instance()->GetSkillInfo(mID, rows);
    // Brings the list to exactly five: surplus rows are dropped, and slots without a row get an
    // empty one, which FindSkill passes over.
    rows.resize(SkillCount);
    for (size_t slot = 0; slot < SkillCount; ++slot) mListSkill[slot]->SetInfo(rows[slot]);
}

engine::JsonObject ZCharacter::SaveJSON() const {
    // The power goes out for others to use; reading has no key for it, so it never comes back in
    // from a document.
    engine::JsonObject data = {{"_ID", mID},      {"Level", mLevel}, {"Exp", mExp},
                               {"Power", mPower}, {"Star", mStar},   {"Grade", mGrade}};
    for (int slot = 1; slot <= ItemSlotCount; ++slot) {
        data["ItemStar" + engine::ToText(slot)] = GetStarOfItem(slot);
    }
    // Training and gems are never written; only the server knows them.
    data["Train"] = nullptr;
    data["BonusAttribute"] = mCharacterAdditionalData.SaveJSON();
    data["GemTablet"] = nullptr;
    for (const auto& skill : mListSkill) skill->SaveJSON(data);
    return data;
}

void ZCharacter::SetCharacterStatus(std::shared_ptr<ZCharacterStatus> status) {
    mCharacterStatus = std::move(status);
}

std::shared_ptr<const ZCharacterInfo> ZCharacter::Info() const {
    return CDataManager::Instance()->GetCharacterInfo(mID);
}

std::shared_ptr<const ZCharacterStarInfo> ZCharacter::StarInfo() const {
    return CDataManager::Instance()->GetCharacterStarInfo(mStar);
}

std::shared_ptr<const ZCharacterQualityInfo> ZCharacter::QualityInfo() const {
    return CDataManager::Instance()->GetCharacterQualityInfo(mQuality);
}

std::shared_ptr<const ZCharacterGradeInfo> ZCharacter::GradeInfo() const {
    return CDataManager::Instance()->GetCharacterGradeInfo(mGrade);
}

std::shared_ptr<const ZCharacterLevelInfo> ZCharacter::LevelInfo() const {
    return CDataManager::Instance()->GetCharacterLevelInfo(mLevel);
}

CCharacterData* ZCharacter::LevelData() const {
    // Only a successful lookup is kept; a failed one is tried again at the next call. The hero
    // owns the result, so the bare pointer must not outlive it.
    if (!mCharacterData) mCharacterData = CDataManager::Instance()->GetCharacterData(mID, true);
    return mCharacterData.get();
}

std::shared_ptr<ZItem> ZCharacter::SoulStone() const {
    const auto info = Info();
    return info ? info->SoulStone() : nullptr;
}

std::vector<uint16_t> ZCharacter::GetSkillLevels() const {
    std::vector<uint16_t> levels;
    // The list starts empty, so the swaps by index fall on this pet's own levels.
    SetSkillLevels(levels);
    return levels;
}

void ZCharacter::SetSkillLevels(std::vector<uint16_t>& levels) const {
    for (const auto& skill : mListSkill) levels.push_back(skill->Level());
    if (!IsPet()) return;
    // For a pet, levels 1, 2, 3, 4, 5 come out as 3, 4, 1, 2, 5; the last one stays in place.
    std::swap(levels[0], levels[2]);
    std::swap(levels[1], levels[3]);
}

std::shared_ptr<ZSkill> ZCharacter::GetSkillByIndex(int index) const {
    return index >= 0 && index < SkillCount ? mListSkill[static_cast<size_t>(index)] : nullptr;
}

std::shared_ptr<ZSkill> ZCharacter::GetSkillByIGID(std::string_view id) const {
    return FindSkill(mListSkill, [id](const ZSkillInfo& row) { return row._ID() == id; });
}

std::shared_ptr<ZSkill> ZCharacter::GetSkillByGrade(int grade) const {
    return FindSkill(mListSkill, [grade](const ZSkillInfo& row) { return row.Grade() == grade; });
}

// Takes the first match in slot order, not the lowest grade. With skills opening at 1, 3 and 5 in
// that order, grade 3 gives the one at 5.
std::shared_ptr<ZSkill> ZCharacter::GetNextSkillByGrade(int grade) const {
    return FindSkill(mListSkill, [grade](const ZSkillInfo& row) { return row.Grade() > grade; });
}

int ZCharacter::GetSkillIndex(const ZSkill& skill) const {
    // Compares addresses, so another hero's skill is not found even if its ID is the same.
    const auto found = std::ranges::find(mListSkill, &skill, &std::shared_ptr<ZSkill>::get);
    return found == mListSkill.end() ? -1 : static_cast<int>(found - mListSkill.begin());
}

void ZCharacter::UpdateSortValue() {
    constexpr int64_t PerGrade = 10'000'000, PerLevel = 10'000, PerStar = 1'000;
    // The first character of the ID is skipped and the rest read as a number, or 0 if it is none.
    // An empty ID is caught first because substr(1) would throw on it.
    const int number = mID.empty() ? 0 : engine::ParseNumber<int>(mID.substr(1)).value_or(0);
    // Grade 3, level 45, star 4 and number 12 give 30,000,000 + 450,000 + 4,000 + 1,000 - 12 =
    // 30,454,988. The ranking holds while stars stay below 10 and levels below 1,000; beyond that
    // one part spills into the next.
    mSortValue =
        engine::Saturate<int>(mGrade * PerGrade + mLevel * PerLevel + mStar * PerStar + PerStar - number);
}

// Compares stored values, so UpdateSortValue has to run on both after a change and before sorting.
bool ZCharacter::CompareUtility(const std::shared_ptr<ZCharacter>& a, const std::shared_ptr<ZCharacter>& b) {
    return a->mSortValue < b->mSortValue;
}

bool ZCharacter::CompareFormula(const std::shared_ptr<ZCharacter>& a, const std::shared_ptr<ZCharacter>& b) {
    return a->mFormulaValue > b->mFormulaValue;
}
