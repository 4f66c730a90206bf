#pragma once

#include "engine/scene/Bound.h"
#include "ui/framework/buttons/CUxButton.h"

namespace engine {
class Animator;
class Image;
class Label;
class Slider;
}  // namespace engine
namespace VORN {
enum class EElemental;
}
class CCharacter;
class CCharacterData;
class ZCharacter;
class ZCharacterInfo;

// The portrait of a hero or pet, on the template "SampleHeroV2" or on one with only some of its parts. A
// number below its range hides its part.
class CUxButtonCharacter : public CUxButtonBasic {
public:
    static constexpr int Hidden = -1;

    // The portrait among the children of an object; when there is none, one from the pool is put there.
    static engine::Bound<CUxButtonCharacter> FindOrTake(engine::SceneObject* holder);
    // For one that comes from the pool: in colour, and open to taps.
    void Init();

    // The whole portrait, without any marks. None gives the empty one.
    void SetData(std::shared_ptr<ZCharacter> hero, bool isUnknown = false);
    // A hero who is not owned, as he would be summoned.
    void SetInfo(std::shared_ptr<const ZCharacterInfo> info);
    void LoadUnknown();
    void LoadDefeault();

    const std::shared_ptr<ZCharacter>& Data() const { return mCharacter; }
    const std::shared_ptr<const ZCharacterInfo>& Info() const { return mCharacterInfo; }
    CCharacter* Entity() const { return mEntity.Get(); }
    void SetEntity(CCharacter* entity);

    void SetAvatar(engine::Sprite* picture);
    void SetAvatar(std::string_view avaID);
    void SetElement(engine::Sprite* picture);
    void SetElement(VORN::EElemental elemental);
    void SetQuality(int quality);
    // Pets show none.
    void SetGrade(int grade);
    void SetStar(int star);
    void SetLevel(int level);
    // 0 to 1.
    void SetHeath(float value);
    void SetFury(float value);

    void SetPet(bool isPet) { mSignPet.Show(isPet); }
    void SetDim(bool isDim) { mDim.Show(isDim); }
    // Whether it offers a revival.
    bool IsDim() const { return mRevival && mRevival->IsActiveNow(); }
    void SetSelected(bool isSelected);
    bool IsSelected() const { return mIsSelected; }
    void SetDead(bool isDead);
    bool IsDead() const { return mIsDead; }
    // 1 to 3, or 0 for none. With the animation the other marks stay as they are.
    void SetTeam(int team, bool activeAnim = false);
    // Everything but the marks.
    void SetGray(bool isGray, bool isIgnoreAvatar = false);

    // For sorting portraits: an owned hero's power, else -1.
    int CollectionSortID = 0;

protected:
    void Created() override;

private:
    void ShowFace(const CCharacterData* definition);
    void ClearMarks();

    std::shared_ptr<ZCharacter> mCharacter;
    std::shared_ptr<const ZCharacterInfo> mCharacterInfo;
    engine::Ref<CCharacter> mEntity;
    bool mIsGray = false;
    bool mIsDead = false;
    bool mIsSelected = false;

    engine::Bound<engine::Image> mAvatar, mElement, mQualityBoder;
    engine::Bound<engine::Label> mLevel, mGrade;
    engine::Bound<engine::Slider> mHealthBar, mFuryBar;
    engine::Bound<> mGradeBorder, mStars, mDim, mSignPet, mSignDead, mSignSelectedA, mSignSelectedB;
    std::array<engine::Bound<>, 3> mSignTeams;
    engine::Bound<engine::Animator> mAnimatorSignTeam;
    engine::Ref<CUxButton> mRevival;
};
