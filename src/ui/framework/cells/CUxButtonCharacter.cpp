/*
 * Fills a hero's portrait part by part and hides the parts that have no value. Created looks up
 * the parts once; SetData and SetInfo then store the record and pass its values to the single
 * setters, which screens can also call on their own. The record is stored first because SetGrade
 * reads the stored info. Marks such as team, bars and selection are reset with each new record,
 * and the gray look is kept apart from them.
 */
#include "ui/framework/cells/CUxButtonCharacter.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "engine/drawing/Material.h"
#include "engine/scene/Animator.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterInfo.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/cells/HeroMarks.h"
#include "ui/framework/cells/PooledPart.h"

using engine::Image;
using engine::May;

namespace {

// The start of the animator's state names; SetTeam appends a team number or "Default".
constexpr char TeamStates[] = "SampleHeroV2_SignTeamsNew_";

// For a part that lies in a group of its own, which comes and goes with it.
void ShowGroupOf(const engine::SceneObject* part, bool shown) {
    // Switches the parent rather than the part, so whatever else lies in the group goes too.
    if (part) part->Parent()->SetActive(shown);
}

void ShowBar(const engine::Bound<engine::Slider>& bar, float value) {
    // 0 still shows an empty bar; a negative value such as Hidden takes the bar away.
    bar.Show(value >= 0);
    if (bar) bar->SetValue(value);
}

}  // namespace

engine::Bound<CUxButtonCharacter> CUxButtonCharacter::FindOrTake(engine::SceneObject* holder) {
    return May<CUxButtonCharacter>(FindOrTakePart(holder, "SampleHeroV2"), "");
}

void CUxButtonCharacter::Created() {
    // The base adds the click sound, which would be missing without this call.
    CUxButtonBasic::Created();
    engine::SceneObject* root = Owner();
    // The parts are looked up with May because a template may have just some of them.
    mAvatar = May<Image>(root, "Avatar");
    mElement = May<Image>(root, "//Element/Element");
    mQualityBoder = May<Image>(root, "//UnitQuality");
    mLevel = May<engine::Label>(root, "Level/Text");
    mGradeBorder = May(root, "Grade");
    mGrade = May<engine::Label>(root, "Grade/Text");
    mStars = May(root, "//Stars/Grid");
    mHealthBar = May<engine::Slider>(root, "Health");
    mFuryBar = May<engine::Slider>(root, "Fury");
    mDim = May(root, "Dim");
    mSignPet = May(root, "SignPet");
    mSignDead = May(root, "SignDead");
    mSignSelectedA = May(root, "//SignSelected_A");
    mSignSelectedB = May(root, "SignSelected_B");
    mRevival = May<CUxButton>(root, "SignRevival");
    mSignTeams = {May(root, "//SignTeam1"), May(root, "//SignTeam2"), May(root, "//SignTeam3")};
    mAnimatorSignTeam = May<engine::Animator>(root, "//SignTeams");
}

void CUxButtonCharacter::Init() {
    // Clears the gray look of an earlier use; SetGray does nothing when the portrait is already in
    // colour.
    SetGray(false);
    SetEnable(true);
}

void CUxButtonCharacter::SetData(std::shared_ptr<ZCharacter> hero, bool isUnknown) {
    mCharacter = std::move(hero);
    mCharacterInfo = mCharacter ? mCharacter->Info() : nullptr;
    // The info was set to null just before, so the empty portrait keeps nothing of the former
    // hero.
    if (!mCharacter) return LoadDefeault();
    // Set before the unknown case returns, so a hero shown as unknown still sorts by power.
    CollectionSortID = mCharacter->Power();
    if (isUnknown) return LoadUnknown();
    ShowFace(mCharacter->LevelData());
    SetQuality(mCharacter->Quality());
    SetGrade(mCharacter->Grade());
    SetStar(mCharacter->Star());
    SetLevel(mCharacter->Level());
    SetPet(mCharacter->IsPet());
    ClearMarks();
}

void CUxButtonCharacter::SetInfo(std::shared_ptr<const ZCharacterInfo> info) {
    // This empties the portrait and also clears mCharacterInfo, so the new info must be stored
    // after it. Grade and level stay hidden from here on, as nothing below sets them.
    SetData(nullptr);
    mCharacterInfo = std::move(info);
    if (!mCharacterInfo) return;
    CollectionSortID = -1;
    SetAvatar(mCharacterInfo->AvatarID());
    if (const CCharacterData* definition = mCharacterInfo->LogicData())
        SetElement(definition->GetElemental());
    SetQuality(mCharacterInfo->DefaultQuality());
    SetStar(mCharacterInfo->DefaultStar());
    SetPet(mCharacterInfo->IsPet());
}

void CUxButtonCharacter::LoadUnknown() {
    // Must come first, since it clears the avatar that the next line sets.
    LoadDefeault();
    SetAvatar("ava_h0");
}

void CUxButtonCharacter::LoadDefeault() {
    ShowFace(nullptr);
    // Quality has no hidden value here: the empty portrait keeps the frame of quality 1.
    SetQuality(1);
    SetGrade(Hidden);
    SetStar(Hidden);
    SetLevel(Hidden);
    SetPet(false);
    ClearMarks();
}

void CUxButtonCharacter::ShowFace(const CCharacterData* definition) {
    SetAvatar(definition ? CUxAssetManager::LoadAvatar(definition->GetAvatarID()) : nullptr);
    SetElement(definition ? CUxAssetManager::LoadAvatarElement(definition->GetElemental()) : nullptr);
}

// SetData runs this last for a known hero, so marks for a new record must be set after SetData.
void CUxButtonCharacter::ClearMarks() {
    SetHeath(Hidden);
    SetFury(Hidden);
    SetSelected(false);
    SetDead(false);
    SetDim(false);
    // The marks count from 1, so 0 matches none and all three are hidden.
    SetTeam(0);
}

void CUxButtonCharacter::SetEntity(CCharacter* entity) { mEntity = entity; }

void CUxButtonCharacter::SetAvatar(engine::Sprite* picture) {
    mAvatar.Show(picture != nullptr);
    mAvatar->SetSprite(picture);
}

void CUxButtonCharacter::SetAvatar(std::string_view avaID) { SetAvatar(CUxAssetManager::LoadAvatar(avaID)); }

void CUxButtonCharacter::SetElement(engine::Sprite* picture) {
    // The element lies in a group of its own, so a null picture hides the whole group and not just
    // the image.
    ShowGroupOf(mElement.Owner(), picture != nullptr);
    mElement->SetSprite(picture);
}

void CUxButtonCharacter::SetElement(VORN::EElemental elemental) {
    SetElement(CUxAssetManager::LoadAvatarElement(elemental));
}

void CUxButtonCharacter::SetQuality(int quality) {
    mQualityBoder.Show(quality > 0);
    mQualityBoder->SetSprite(HeroMarks::QualityFrame(quality));
}

void CUxButtonCharacter::SetGrade(int grade) {
    // Read from the stored info, not from the sign that SetPet shows.
    const bool isPet = mCharacterInfo && mCharacterInfo->IsPet();
    // Grade -1 hides the border and the number, 0 shows the border alone, and 3 shows the border
    // with "+3". For a pet the border is hidden at each grade, and the number lies inside it.
    mGradeBorder.Show(grade >= 0 && !isPet);
    mGrade.Show(grade > 0);
    mGrade->SetText("+" + engine::ToText(grade));
}

void CUxButtonCharacter::SetStar(int star) { HeroMarks::ShowStars(mStars, star); }

void CUxButtonCharacter::SetLevel(int level) {
    // Level 0 is hidden as well as the negative ones.
    ShowGroupOf(mLevel.Owner(), level > 0);
    mLevel->SetText(engine::ToText(level));
}

void CUxButtonCharacter::SetHeath(float value) { ShowBar(mHealthBar, value); }

void CUxButtonCharacter::SetFury(float value) { ShowBar(mFuryBar, value); }

void CUxButtonCharacter::SetSelected(bool isSelected) {
    // On a template without this sign the flag is left alone too, so IsSelected does not report a
    // selection that cannot be seen.
    if (!mSignSelectedA) return;
    mIsSelected = isSelected;
    mSignSelectedA.Show(isSelected);
    mSignSelectedB.Show(isSelected);
}

void CUxButtonCharacter::SetDead(bool isDead) {
    // As with the selection, the flag changes only where there is a sign to show it.
    if (!mSignDead) return;
    mIsDead = isDead;
    mSignDead.Show(isDead);
}

void CUxButtonCharacter::SetTeam(int team, bool activeAnim) {
    int number = 0;
    for (const engine::Bound<>& mark : mSignTeams) {
        // The number goes up before it is compared, so the marks are 1, 2 and 3. For team 2
        // without the animation the marks get off, on, off; with it, mark 2 is switched on and the
        // others are not touched.
        const bool isItsMark = ++number == team;
        if (isItsMark || !activeAnim) mark.Show(isItsMark);
    }
    // Team 2 with the animation plays "SampleHeroV2_SignTeamsNew_2"; without it, the state that
    // ends in "Default" is played.
    mAnimatorSignTeam->Play(TeamStates + (activeAnim ? engine::ToText(team) : "Default"));
}

void CUxButtonCharacter::SetGray(bool isGray, bool isIgnoreAvatar) {
    // Stores the new value and compares the old one with it. When they are equal nothing is
    // repainted, whatever isIgnoreAvatar says.
    if (std::exchange(mIsGray, isGray) == isGray) return;
    engine::Material* material = CUxAssetManager::GrayIf(isGray);
    if (!isIgnoreAvatar) mAvatar->material = material;
    mQualityBoder->material = mElement->material = mGrade->material = material;
    for (Image* star : mStars->GetAllBelow<Image>()) star->material = material;
    // The outlines are switched off while gray and come back with the colour.
    for (engine::SceneObject* star : mStars->Children()) May(star, "Outline").Show(!isGray);
}
