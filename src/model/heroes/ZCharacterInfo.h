#pragma once

#include "battle/entities/BattleTypes.h"
#include "engine/Json.h"
#include "model/heroes/HeroTypes.h"

#include <span>

namespace engine {
class Sprite;
}
class CCharacterData;
class ZItem;
struct ZCharacterQualityInfo;
struct ZCharacterStarInfo;

// What each grade adds to one hero's stats: a member of the table "GradeAttribute".
class ZCharacterGradeAttributeInfo {
public:
    explicit ZCharacterGradeAttributeInfo(std::string id) : mID(std::move(id)) {}
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    const std::string& _ID() const { return mID; }
    // By "Grade" and its number.
    const std::map<std::string, StatBonus>& Attributes() const { return mAttributes; }
    // Empty for a grade that it does not list.
    StatBonus GetGradeAttribute(int grade) const;

private:
    std::string mID;
    std::map<std::string, StatBonus> mAttributes;
};

// A hero or pet of the game, owned or not: a row of the table "CharacterInfo".
class ZCharacterInfo {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    const std::string& _ID() const { return mID; }
    const std::string& TrackingID() const { return mTrackingID; }
    bool IsHero() const { return IsHeroID(mID); }
    bool IsPet() const { return IsPetID(mID); }
    // Whether the collection lists it.
    bool VisibleState() const { return mVisibleState; }

    // In the player's language.
    std::string Name() const;
    std::string Title() const;
    // Language keys.
    const std::string& Description() const { return mDescription; }
    const std::string& Story() const { return mStory; }

    const std::string& AvatarID() const { return mAvatarID; }
    engine::Sprite* Avatar() const;
    // Its model.
    const std::string& CharLogicID() const { return mCharLogicID; }
    // At 1 the model keeps its colours; at any other its star tints it.
    int ShaderVer() const { return mShaderVer; }

    VORN::EElemental Element() const { return mElement; }
    VORN::ECharacterRole Role() const { return mRole; }
    // Its kind of attack, as the crusade asks for it.
    const std::string& Range() const { return mRange; }
    // The smaller, the further in front.
    float Formation() const { return mFormation; }
    static bool CompareUtility(const std::shared_ptr<const ZCharacterInfo>& a,
                               const std::shared_ptr<const ZCharacterInfo>& b);
    // Its own copy of the battle definition, or none.
    CCharacterData* LogicData() const;

    // As it is when it is summoned.
    int DefaultQuality() const { return mDefaultQuality; }
    int DefaultStar() const { return mDefaultStar; }
    int DefaultGrade() const { return mDefaultGrade; }
    std::shared_ptr<const ZCharacterQualityInfo> DefaultQualityInfo() const;
    std::shared_ptr<const ZCharacterStarInfo> DefaultStarInfo() const;
    const std::string& SoulStoneID() const { return mSoulStoneID; }
    // The player's, or none.
    std::shared_ptr<ZItem> SoulStone() const;
    bool HasSoulsToSummon() const;

    // The highest grade that has items, and the six items of a grade: none for a grade without.
    int GradeMaxLevel() const { return static_cast<int>(mListGradeItems.size()); }
    std::span<const std::string> GetGradeItemIDs(int grade) const;
    std::shared_ptr<const ZCharacterGradeAttributeInfo> GradeAttributeInfo() const;
    // Empty for a pet.
    StatBonus GetGradeAttributesData(int grade) const;

    // Who may cheer for it, one for each slot.
    const std::vector<std::string>& CheerTeam() const { return mCheerTeam; }
    // "1" where automatic training should raise health, damage and skill power.
    const std::vector<std::string>& TrainingSuggestion() const { return mTrainingSuggestion; }

private:
    std::string mID;
    std::string mTrackingID;
    bool mVisibleState = false;
    std::string mName;
    std::string mTitle;
    std::string mDescription;
    std::string mStory;
    std::string mAvatarID;
    std::string mCharLogicID;
    int mShaderVer = 1;
    VORN::EElemental mElement = VORN::EElemental::Arcane;
    VORN::ECharacterRole mRole = VORN::ECharacterRole::DamageDealer;
    std::string mRange;
    float mFormation = 0;
    int mDefaultQuality = 0;
    int mDefaultStar = 0;
    int mDefaultGrade = 0;
    std::string mSoulStoneID;
    std::vector<std::vector<std::string>> mListGradeItems;
    std::vector<std::string> mCheerTeam;
    std::vector<std::string> mTrainingSuggestion;
    mutable std::shared_ptr<CCharacterData> mCharacterData;
};
