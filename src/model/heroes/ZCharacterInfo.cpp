/*
 * Reads the fixed description of a hero or pet from a table row and answers questions about it.
 * The row mostly holds IDs and text keys; names, avatar, default rows and soul stones are looked
 * up through them at each call. Items are kept as one list per grade, starting with grade 1, and
 * GetGradeItemIDs depends on that order.
 */
#include "model/heroes/ZCharacterInfo.h"

#include "data/CLanguageManager.h"
#include "model/Reading.h"
#include "model/heroes/ProgressionRows.h"
#include "model/items/ZItem.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"

using engine::Json;
using engine::JsonField;
using engine::ParseError;

namespace {

// A text whose pieces are joined by '|'.
template <auto List>
void ReadPieces(const Json& value, ZCharacterInfo& row) {
    row.*List = Reading::Texts(value);
}

}  // namespace

std::optional<ParseError> ZCharacterGradeAttributeInfo::LoadJSON(const Json& data) {
    if (!engine::IsObject(data)) return ParseError{"not an object"};
    for (const auto& [grade, value] : engine::Members(data)) {
        // A grade whose value gives no bonus is left out, and the rest are still read.
        if (auto bonus = StatBonus::FromJson(value)) mAttributes[std::string(grade)] = std::move(*bonus);
    }
    return std::nullopt;
}

StatBonus ZCharacterGradeAttributeInfo::GetGradeAttribute(int grade) const {
    // The number is turned back into the key of the table, so grade 3 looks for "Grade3". An
    // unknown grade gives an empty bonus.
    const auto found = mAttributes.find("Grade" + engine::ToText(grade));
    return found == mAttributes.end() ? StatBonus() : found->second;
}

std::optional<ParseError> ZCharacterInfo::LoadJSON(const Json& data) {
    static const JsonField<ZCharacterInfo> Fields[] = {
        {"_ID", &ZCharacterInfo::mID},
        {"Name", &ZCharacterInfo::mName},
        {"Title", &ZCharacterInfo::mTitle},
        {"AvatarID", &ZCharacterInfo::mAvatarID},
        {"Description", &ZCharacterInfo::mDescription},
        {"SoulStoneID", &ZCharacterInfo::mSoulStoneID},
        {"CharLogicID", &ZCharacterInfo::mCharLogicID},
        {"DefaultQuality", &ZCharacterInfo::mDefaultQuality},
        {"DefaultStar", &ZCharacterInfo::mDefaultStar},
        {"DefaultGrade", &ZCharacterInfo::mDefaultGrade},
        {"AttackType", &ZCharacterInfo::mRange},
        {"Formation", &ZCharacterInfo::mFormation},
        {"Elemental", &ZCharacterInfo::mElement},
        {"CharacterRole", &ZCharacterInfo::mRole},
        {"TrackingID", &ZCharacterInfo::mTrackingID},
        {"Story", &ZCharacterInfo::mStory},
        {"CheerTeam", ReadPieces<&ZCharacterInfo::mCheerTeam>},
        {"TrainingSuggestion", ReadPieces<&ZCharacterInfo::mTrainingSuggestion>},
        {"ShaderVer", &ZCharacterInfo::mShaderVer},
    };
    const auto readGrade = [](const Json& items, ZCharacterInfo& row) {
        // Lists are appended without their grade, so they have to be read in rising order.
        row.mListGradeItems.push_back(Reading::Texts(items));
    };
    // Read apart from the other fields because a text becomes a flag: only "1" makes it true.
    mVisibleState = engine::Get<std::string>(data, "VisibleState") == "1";
    if (auto error = ReadRecord(data, *this, Fields)) return error;
    // The first grade that is missing ends the list.
    for (int grade = 1;; ++grade) {
        // With keys for grades 1, 2 and 4, two lists are kept and the fourth is not reached.
        // Stopping at the gap keeps each list at index grade - 1.
        const std::string key = "ListGradeItem" + engine::ToText(grade);
        if (!engine::Find(data, key)) return std::nullopt;
        if (auto error = JsonField<ZCharacterInfo>(key, readGrade).ReadFrom(data, *this)) return error;
    }
}

std::string ZCharacterInfo::Name() const { return CLanguageManager::LoadKey(mName); }

std::string ZCharacterInfo::Title() const { return CLanguageManager::LoadKey(mTitle); }

engine::Sprite* ZCharacterInfo::Avatar() const { return CUxAssetManager::LoadAvatar(mAvatarID); }

bool ZCharacterInfo::CompareUtility(const std::shared_ptr<const ZCharacterInfo>& a,
                                    const std::shared_ptr<const ZCharacterInfo>& b) {
    // The lowest formation value comes first.
    return a->mFormation < b->mFormation;
}

CCharacterData* ZCharacterInfo::LogicData() const {
    // Fetched at first use and then kept by this row, which owns it; a failed lookup is repeated
    // at the next call.
    if (!mCharacterData) mCharacterData = CDataManager::Instance()->GetCharacterData(mID, true);
    return mCharacterData.get();
}

std::shared_ptr<const ZCharacterQualityInfo> ZCharacterInfo::DefaultQualityInfo() const {
    return CDataManager::Instance()->GetCharacterQualityInfo(mDefaultQuality);
}

std::shared_ptr<const ZCharacterStarInfo> ZCharacterInfo::DefaultStarInfo() const {
    return CDataManager::Instance()->GetCharacterStarInfo(mDefaultStar);
}

std::shared_ptr<ZItem> ZCharacterInfo::SoulStone() const {
    const ZUserProfile* player = ZUserProfile::Instance();
    return player ? player->GetItem(mSoulStoneID) : nullptr;
}

bool ZCharacterInfo::HasSoulsToSummon() const {
    const auto stones = SoulStone();
    const auto star = DefaultStarInfo();
    // Only the hero's own stones count here; almighty ones are not added as they are for stars and
    // quality. A missing item or star row means no.
    return stones && star && stones->Quantity >= star->SummonSoul;
}

std::span<const std::string> ZCharacterInfo::GetGradeItemIDs(int grade) const {
    // A grade outside the lists gives an empty span, which UpdateItemSlotStatus takes as no items
    // to wear. Otherwise the span points into this row, so the caller must hold the row while
    // using it.
    if (grade < 1 || grade > GradeMaxLevel()) return {};
    return mListGradeItems[static_cast<size_t>(grade) - 1];
}

std::shared_ptr<const ZCharacterGradeAttributeInfo> ZCharacterInfo::GradeAttributeInfo() const {
    return CDataManager::Instance()->GetCharacterGradeAttributeInfo(mID);
}

StatBonus ZCharacterInfo::GetGradeAttributesData(int grade) const {
    // Only heroes have bonuses by grade, so for others the table is not even asked.
    const auto grades = IsHero() ? GradeAttributeInfo() : nullptr;
    return grades ? grades->GetGradeAttribute(grade) : StatBonus();
}
