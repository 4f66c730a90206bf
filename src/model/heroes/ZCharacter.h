#pragma once

#include "engine/Callback.h"
#include "engine/Event.h"
#include "model/heroes/HeroBonuses.h"

#include <array>
#include <memory>
#include <optional>

class CCharacterData;
class ZCharacterInfo;
class ZCharacterStatus;
class ZItem;
class ZPowerInfo;
class ZSkill;
struct ZCharacterGradeInfo;
struct ZCharacterLevelInfo;
struct ZCharacterQualityInfo;
struct ZCharacterStarInfo;

// A hero or pet that somebody owns: how far it has come, what it wears, and its power. Held by shared_ptr; a
// later document updates it in place.
class ZCharacter : public engine::Object {
public:
    enum class ESkillName { Ultimate, Passive1, Passive2, Passive3, Passive4 };
    enum class EItemSlotStatus { Equiped, CanEquip, NeedLevelUp, NotReady };
    static constexpr int SkillCount = 5;
    static constexpr int ItemSlotCount = 6;
    // The star of an equipment slot without an item.
    static constexpr int EmptySlot = -1;

    // Stats with every bonus. What is missing counts 0.
    using Stats = std::map<VORN::EEntityDataFields, float>;

    explicit ZCharacter(const engine::Json& data);
    // A guest of the tutorial, whose skills stay at level 0.
    ZCharacter(std::string id, uint16_t level, int quality, int star, int grade);
    ZCharacter(const ZCharacter&) = delete;

    // A missing key leaves its field; a bad value is logged and costs only its key. The power is only marked.
    void LoadJSON(const engine::Json& data);
    engine::JsonObject SaveJSON() const;

    const std::string& _ID() const { return mID; }
    const std::string& TrackingID() const { return mTrackingID; }
    bool IsHero() const { return IsHeroID(mID); }
    bool IsPet() const { return IsPetID(mID); }
    int Level() const { return mLevel; }
    void SetLevel(uint16_t level) { mLevel = level; }
    int Exp() const { return mExp; }
    void SetExp(int exp) { mExp = exp; }
    int Quality() const { return mQuality; }
    int Star() const { return mStar; }
    int Grade() const { return mGrade; }
    // What it had left after its last fight; mostly none.
    const std::shared_ptr<ZCharacterStatus>& Status() const { return mCharacterStatus; }
    void SetCharacterStatus(std::shared_ptr<ZCharacterStatus> status);

    // Its rows as it stands now; none where a table lacks them.

    std::shared_ptr<const ZCharacterInfo> Info() const;
    std::shared_ptr<const ZCharacterStarInfo> StarInfo() const;
    std::shared_ptr<const ZCharacterQualityInfo> QualityInfo() const;
    std::shared_ptr<const ZCharacterGradeInfo> GradeInfo() const;
    std::shared_ptr<const ZCharacterLevelInfo> LevelInfo() const;
    // Its own copy of its battle definition.
    CCharacterData* LevelData() const;
    // The player's soul stones for it.
    std::shared_ptr<ZItem> SoulStone() const;

    // Skills.

    const std::vector<std::shared_ptr<ZSkill>>& ListSkill() const { return mListSkill; }
    // The five levels as a battle wants them: a pet has its first two pairs the other way round.
    std::vector<uint16_t> GetSkillLevels() const;
    // Appends them.
    void SetSkillLevels(std::vector<uint16_t>& levels) const;
    std::shared_ptr<ZSkill> GetSkillByIndex(int index) const;
    // By the ID of its row.
    std::shared_ptr<ZSkill> GetSkillByIGID(std::string_view id) const;
    // The one that opens at this grade, or the first that opens later.
    std::shared_ptr<ZSkill> GetSkillByGrade(int grade) const;
    std::shared_ptr<ZSkill> GetNextSkillByGrade(int grade) const;
    // -1 for another's skill.
    int GetSkillIndex(const ZSkill& skill) const;
    // A skill has risen, so the power is out of date.
    void IncSkillLevel() { mIsShouldUpdatePower = true; }

    // Equipment. Slots count from 1.

    // A slot that there is not stands for the nearest.
    int GetStarOfItem(int slot) const;
    void SetStarOfItem(int slot, int star);
    // A slot that there is not counts as taken.
    bool CheckItemEquipped(int slot) const;
    // Fills an empty slot and tells whether it did. The caller tells the server.
    void EquipItem(int slot, const engine::Callback<bool>& callback = nullptr);
    // Counts from 0, and is as the last update found it.
    EItemSlotStatus GetItemSlotStatus(int index) const;
    void UpdateItemSlotStatus();

    // Growing.

    // Rises as far as the player's level allows. True when anything changed.
    bool AddExp(int amount);
    // Uses up six items for the next grade and queues the action; the caller flushes it.
    bool EvolveGrade();
    bool CheckMaxEvolveGrade() const;
    // All the stars of its quality; of any quality; of its quality, with a soul stone at hand.
    bool CheckMaxStar() const;
    bool CheckMaxStarDefault() const;
    bool CheckMaxQualityStar() const;

    // Red marks. Each check sets its mark and answers it; `almighty` counts the soul stones that fit
    // everyone.

    bool CheckCanEquip();
    bool CheckCanEvolveGrade();
    bool CheckCanEvolveStar(int almighty);
    bool CheckCanEvolveQuality(int almighty);
    bool CheckCanEquipCheer();
    // All that apply to its kind.
    void CheckCanNoti();
    bool IsNotiEquip() const { return HasNotiEquip; }
    bool IsNotiEvolveGrade() const { return HasNotiEvolveGrade; }
    bool IsNotiEvolveStar() const { return HasNotiEvolveStar; }
    bool IsNotiEvolveQuality() const { return HasNotiEvolveQuality; }
    bool IsNotiCheer() const { return HasNotiCheer; }
    bool IsNoti() const;

    // What is added to the stats of its definition.

    CTrainingData& TrainingData() { return mTrainingData; }
    CCharacterAdditionalAttributes& AdditionalData() { return mCharacterAdditionalData; }
    CGemTabletData& GemTabletData() { return mGemTabletData; }
    // One for each cheer slot; none while it is free.
    const std::vector<std::optional<StatBonus>>& ListCheerTeam() const { return mListCheerTeam; }
    // Empty for a pet.
    StatBonus GetGradeBonus() const;
    const StatBonus& GetItemBonus() const { return mCharacterAdditionalData.GetData(); }
    const StatBonus& GetTrainingBonus() const { return mTrainingData.Data(); }
    // The sum of all slots.
    StatBonus GetCheerBonus() const;

    // Power: one number for its strength.

    int Power() const { return mPower; }
    // Unless it is mandatory, only when something has changed.
    void UpdatePower(bool mandatory = false);
    static float GetEffectiveHP(const Stats& stats);
    float GetEffectiveATK(const Stats& stats) const;
    float GetEffectiveAbility() const;
    // After every computation, whether it changed the power or not.
    engine::Event<> OnPowerChange;

    // Sorting.

    // Grade counts most, then level, star, and a low number.
    void UpdateSortValue();
    int SortValue() const { return mSortValue; }
    // A second key, which screens set as they need it.
    int FormulaValue() const { return mFormulaValue; }
    void SetFormulaValue(int value) { mFormulaValue = value; }
    // The smallest sort value first; the largest formula value first.
    static bool CompareUtility(const std::shared_ptr<ZCharacter>& a, const std::shared_ptr<ZCharacter>& b);
    static bool CompareFormula(const std::shared_ptr<ZCharacter>& a, const std::shared_ptr<ZCharacter>& b);

private:
    struct Reader;

    void Init();
    // Gives each skill the row of its slot.
    void FindSkillRows();
    Stats EvaluateStats(const ZPowerInfo& wanted) const;
    EItemSlotStatus StatusOfSlot(size_t index, std::string_view itemID) const;
    // Whether its own soul stones, with the almighty ones that are allowed, come to so many.
    bool HasSoulStones(int needed, int almighty, int mostAlmighty) const;

    std::string mID;
    std::string mTrackingID;
    uint16_t mLevel = 1;
    int mExp = 0;
    int mQuality = 1;
    int mStar = 1;
    int mGrade = 1;
    std::vector<std::shared_ptr<ZSkill>> mListSkill;
    std::array<int, ItemSlotCount> mItemStars{};
    std::array<EItemSlotStatus, ItemSlotCount> mItemSlotsStatus{};
    std::shared_ptr<ZCharacterStatus> mCharacterStatus;

    mutable std::shared_ptr<CCharacterData> mCharacterData;
    CTrainingData mTrainingData;
    CCharacterAdditionalAttributes mCharacterAdditionalData{*this};
    CGemTabletData mGemTabletData;
    std::vector<std::optional<StatBonus>> mListCheerTeam;

    int mPower = 0;
    bool mIsShouldUpdatePower = true;
    int mSortValue = 0;
    int mFormulaValue = 0;

    bool HasNotiEquip = false;
    bool HasNotiEvolveGrade = false;
    bool HasNotiEvolveStar = false;
    bool HasNotiEvolveQuality = false;
    bool HasNotiCheer = false;
};
