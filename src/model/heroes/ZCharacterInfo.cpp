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

// Those of a text that are joined by '|'; none of a key that is missing.
std::vector<std::string> Pieces(const Json& row, std::string_view key) {
    const Json* value = engine::Find(row, key);
    return value ? Reading::Texts(*value) : std::vector<std::string>();
}

}  // namespace

std::optional<ParseError> ZCharacterGradeAttributeInfo::LoadJSON(const Json& data) {
    if (!engine::IsObject(data)) return ParseError{"not an object"};
    for (const auto& [grade, value] : engine::Members(data)) {
        if (auto bonus = StatBonus::FromJson(value)) mAttributes[std::string(grade)] = std::move(*bonus);
    }
    return std::nullopt;
}

StatBonus ZCharacterGradeAttributeInfo::GetGradeAttribute(int grade) const {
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
        {"ShaderVer", &ZCharacterInfo::mShaderVer},
    };
    // The first grade that is missing ends the list.
    for (int grade = 1;; ++grade) {
        std::vector<std::string> items = Pieces(data, "ListGradeItem" + engine::ToText(grade));
        if (items.empty()) break;
        mListGradeItems.push_back(std::move(items));
    }
    mCheerTeam = Pieces(data, "CheerTeam");
    mTrainingSuggestion = Pieces(data, "TrainingSuggestion");
    mVisibleState = engine::Get<std::string>(data, "VisibleState") == "1";
    return ReadRecord(data, *this, Fields);
}

std::string ZCharacterInfo::Name() const { return CLanguageManager::LoadKey(mName); }

std::string ZCharacterInfo::Title() const { return CLanguageManager::LoadKey(mTitle); }

engine::Sprite* ZCharacterInfo::Avatar() const { return CUxAssetManager::LoadAvatar(mAvatarID); }

bool ZCharacterInfo::CompareUtility(const std::shared_ptr<const ZCharacterInfo>& a,
                                    const std::shared_ptr<const ZCharacterInfo>& b) {
    return a->mFormation < b->mFormation;
}

CCharacterData* ZCharacterInfo::LogicData() const {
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
    return stones && star && stones->Quantity >= star->SummonSoul;
}

std::span<const std::string> ZCharacterInfo::GetGradeItemIDs(int grade) const {
    if (grade < 1 || grade > GradeMaxLevel()) return {};
    return mListGradeItems[static_cast<size_t>(grade) - 1];
}

std::shared_ptr<const ZCharacterGradeAttributeInfo> ZCharacterInfo::GradeAttributeInfo() const {
    return CDataManager::Instance()->GetCharacterGradeAttributeInfo(mID);
}

StatBonus ZCharacterInfo::GetGradeAttributesData(int grade) const {
    const auto grades = IsHero() ? GradeAttributeInfo() : nullptr;
    return grades ? grades->GetGradeAttribute(grade) : StatBonus();
}
