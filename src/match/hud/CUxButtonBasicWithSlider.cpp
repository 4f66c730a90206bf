/*
 * Keeps a button in step with one character of the battle. SetButtonEntity subscribes to the
 * character's events, and the handlers turn these into slider values, tweens and animation states.
 * Created binds the widgets that all the rest uses, so it has to come first. The fury bar carries
 * state of its own: a visible FuryClone means that the full look is on, and a value of exactly 1
 * means that the ultimate may be shown as ready.
 */
#include "match/hud/CUxButtonBasicWithSlider.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "engine/drawing/Material.h"
#include "engine/scene/Animator.h"
#include "engine/scene/Tween.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "model/nodes/CNodeCharacterInfo.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/buttons/ButtonParts.h"
#include "ui/framework/cells/CUxButtonCharacter.h"

using engine::Need;
using engine::PointerEvent;
using engine::Slider;
using engine::Tween;

namespace {

constexpr float LowHealth = 0.4f;
constexpr engine::Color PulseColor = engine::Color::Hex(0xFF9B9B);
constexpr float PulseSeconds = 0.5f, GraySeconds = 0.5f, TrailSeconds = 0.5f;
constexpr float DrainSeconds = 1, SweepSeconds = 1;
// The pictures of the fury bar.
constexpr char FuryNormal[] = "HUD_Fill_enegy", FuryFull[] = "HUD_Fill_enegy2";

// Ends any slide.
void Jump(const engine::Bound<Slider>& bar, float value) {
    Tween::StopAll(*bar);
    bar->SetValue(value);
}

// Starts from whatever the bar shows now, so a new slide has no jump at its beginning.
void Slide(const engine::Bound<Slider>& bar, float value, engine::TweenPlan plan) {
    Tween::Start(
        *bar, "value", bar->Value(), value, [bar](float now) { bar->SetValue(now); }, plan);
}

}  // namespace

void CUxButtonBasicWithSlider::Created() {
    CUxButton::Created();
    BindWidgets();
    mAvatar->material = engine::Material::Create("VORN/2DGreyScale");
    if (mAvatar) mAvatar->material->SetFloat("_Control", 1);
    const auto tint = [this](float share) {
        mAvatar->material->SetColor("_Color", Lerp(engine::Color(), PulseColor, share));
    };
    // Made once and left paused; SetPulse plays and stops this same tween.
    ImageIconTween =
        Tween::Start(*mAvatar, "pulse", 0, 1, tint,
                     {.seconds = PulseSeconds, .repeat = engine::Repeat::BackAndForth, .paused = true});

    // The portrait itself is disabled in Enabled, so its animation has to be told of the taps on
    // the button around it.
    onClick.Add(this, [this](const PointerEvent*) { mAnimation->PointerClicked({}); });
    onPress.Add(this, [this](const PointerEvent*) { mAnimation->PointerPressed({}); });
    onRelease.Add(this, [this](const PointerEvent*) { mAnimation->PointerReleased({}); });
}

void CUxButtonBasicWithSlider::BindWidgets() {
    const engine::Bound<> portrait = Need(Owner(), "//SampleHeroV2");
    mCharacter = Need<CUxButtonCharacter>(portrait, "");
    mAnimation = Need<CUxAnimation>(portrait, "");
    mAvatar = Need<engine::Image>(portrait, "Avatar");
    mFXAvatar = Need(portrait, "FXAvatar");
    HeathClone = Need<Slider>(Owner(), "HeathClone");
    Heath = Need<Slider>(Owner(), "Heath");
    FuryClone = Need<Slider>(Owner(), "FuryClone");
    Fury = Need<Slider>(Owner(), "Fury");
    mFuryFill = Need<engine::Image>(Owner(), "Fury/Fill");
}

void CUxButtonBasicWithSlider::Enabled() {
    // Taps are for the whole button.
    mCharacter->SetEnable(false);
    Refresh();
}

void CUxButtonBasicWithSlider::Refresh() {
    // From zero the two handlers below find a value that is no lower than the bar and jump to it.
    // Otherwise a new character with less health would look as if he had just been hit.
    for (const engine::Bound<Slider>& bar : {HeathClone, Heath, Fury}) Jump(bar, 0);
    OnCharacterHPChange();
    OnCharacterFuryChange();
    SetBWImage(mData && mData->IsDead());
}

void CUxButtonBasicWithSlider::SetButtonEntity(CCharacter* character) {
    // Has to come before mData changes, as it unsubscribes from the character that mData still
    // names.
    StopListening();
    mData = character;
    if (!character) return;
    Listen();
    Refresh();
    // Clears the full look that the last character may have left. The default state follows, since
    // clearing may have started the disappearing one, and OnFuryFull comes last so that its
    // appearing state wins.
    OnFuryNotFull(character->UDID());
    PlayOnPortrait("FXAvtarImage_Default");
    // The event for full fury may have fired before this button listened, so the state is read
    // once by hand.
    if (static_cast<float>(character->GetFury()) >= character->GetCharacterData()->GetFury())
        OnFuryFull(character->UDID());
    ShowPortrait();
}

void CUxButtonBasicWithSlider::Listen() {
    using Self = CUxButtonBasicWithSlider;
    mData->OnHPChange.Add(this, &Self::OnCharacterHPChange);
    mData->OnFuryChange.Add(this, &Self::OnCharacterFuryChange);
    mData->OnFuryFull.Add(this, &Self::OnFuryFull);
    mData->OnFuryNotFull.Add(this, &Self::OnFuryNotFull);
    mData->OnKilled.Add(this, &Self::OnCharacterKilled);
    mData->OnEndPiece.Add(this, &Self::OnIntoEndPiece);
    mData->OnIntoPiece.Add(this, &Self::OnIntoNewPiece);
    mData->OnLockActiveSkill.Add(this, &Self::OnIntoEndPiece);
    mData->OnUnlockActiveSkill.Add(this, &Self::OnIntoNewPiece);
}

// Has to name the same events as Listen. One left out would let a former character go on moving
// this button.
void CUxButtonBasicWithSlider::StopListening() {
    if (!mData) return;
    const auto leave = [this](auto&... events) { (events.Remove(this), ...); };
    leave(mData->OnHPChange, mData->OnFuryChange, mData->OnFuryFull, mData->OnFuryNotFull, mData->OnKilled,
          mData->OnEndPiece, mData->OnIntoPiece, mData->OnLockActiveSkill, mData->OnUnlockActiveSkill);
}

bool CUxButtonBasicWithSlider::HasLivingCharacter() const { return mData && !mData->IsDead(); }

// Needs mData to be set. Without NodeCharacterInfo the portrait stays as it was.
void CUxButtonBasicWithSlider::ShowPortrait() {
    if (!mData->NodeCharacterInfo) return;
    const CNodeCharacterInfo::BaseInfo& unit = mData->NodeCharacterInfo->Base;
    SetAvatar(CUxAssetManager::LoadHeroIcon(mData->Name()));
    SetElement(CUxAssetManager::LoadAvatarElement(mData->GetElement()));
    SetQuality(unit.Quality);
    SetGrade(unit.Grade);
    SetStar(unit.Star);
}

void CUxButtonBasicWithSlider::OnCharacterHPChange() {
    if (!mData) return;
    const float health = mData->GetHealthPercentage();
    // Pulses at 0.39, but neither at 0.4 nor at 0, where he is down.
    SetPulse(health > 0 && health < LowHealth);
    Heath->SetValue(health);
    if (health >= HeathClone->Value()) return Jump(HeathClone, health);
    // On a fall from 0.8 to 0.5 the front bar drops at once. The clone behind it waits half a
    // second at 0.8 and then slides down to 0.5 in another half, which shows the loss. Healing
    // past the clone moves both at once.
    Slide(HeathClone, health, {.seconds = TrailSeconds, .delay = TrailSeconds});
}

void CUxButtonBasicWithSlider::OnCharacterFuryChange() {
    if (!HasLivingCharacter()) return;
    const float fury = mData->GetFuryPercentage();
    if (fury >= Fury->Value()) return Jump(Fury, fury);
    // Fury grows all the time, so the bar drains towards whatever there is by then.
    const auto drain = [this, from = Fury->Value()](float share) {
        // The target is read anew at each step. A drain from 1 with the fury at 0.1 halfway shows
        // 0.55 there, and at its end the bar meets the fury of that moment.
        if (mData) Fury->SetValue(engine::Lerp(from, mData->GetFuryPercentage(), share));
    };
    // While a drain runs, further changes start no second one, for the running one follows them by
    // itself.
    if (!mDrain) mDrain = Tween::Start(*Fury, "value", 0, 1, drain, {.seconds = DrainSeconds});
}

void CUxButtonBasicWithSlider::OnFuryFull(uint16_t /*udid*/) {
    if (!HasLivingCharacter()) return;
    // Makes the bar exactly 1, which OnIntoEndPiece and OnIntoNewPiece compare with.
    Jump(Fury, 1);
    mFuryFill->SetSprite(CUxAssetManager::LoadAtlas_General(FuryFull));
    FuryClone.Show();
    Jump(FuryClone, 0);
    Slide(FuryClone, 1, {.seconds = SweepSeconds, .repeat = engine::Repeat::FromStart});
    ShowReady(true);
}

void CUxButtonBasicWithSlider::OnFuryNotFull(uint16_t /*udid*/) {
    // This comes with every change of the fury.
    if (!FuryClone.Owner()->IsActive()) return;
    mFuryFill->SetSprite(CUxAssetManager::LoadAtlas_General(FuryNormal));
    FuryClone.Hide();
    Jump(FuryClone, 0);
    ShowReady(false);
}

void CUxButtonBasicWithSlider::OnCharacterKilled(CCharacter* /*killer*/) {
    StopListening();
    SetBWImage(true);
    OnFuryNotFull(0);
    // OnCharacterFuryChange ignores the dead, so the bar is emptied from here.
    Slide(Fury, 0, {.seconds = DrainSeconds});
}

void CUxButtonBasicWithSlider::OnIntoEndPiece() {
    if (Fury->Value() == 1) ShowReady(false);
}

void CUxButtonBasicWithSlider::OnIntoNewPiece() {
    if (Fury->Value() == 1 && HasLivingCharacter()) ShowReady(true);
}

void CUxButtonBasicWithSlider::ShowReady(bool isReady) {
    mFXAvatar.Show(isReady);
    PlayOnPortrait(isReady ? "FXAvtarImage_Appear" : "FXAvtarImage_Disappear");
}

void CUxButtonBasicWithSlider::PlayOnPortrait(std::string_view state) {
    for (const char* part : {"Avatar", "UnitQuality"})
        engine::May<engine::Animator>(mCharacter.Owner(), part)->Play(state);
}

void CUxButtonBasicWithSlider::SetPulse(bool on) {
    if (!ImageIconTween) return;
    if (on) return ImageIconTween->Play();
    // Rewinding takes the tint back to its start; a pause alone would leave the portrait half
    // tinted.
    ImageIconTween->Rewind();
    ImageIconTween->Pause();
}

void CUxButtonBasicWithSlider::SetBWImage(bool isBW) {
    SetInteractable(!isBW);
    mCharacter->SetGray(isBW, true);
    if (isBW) SetPulse(false);
    const engine::Ref<engine::Material> material = mAvatar->material;
    if (!material) return;
    // Goes from the present value, so a change in mid-fade does not jump. 0 is grey and 1 is full
    // colour.
    Tween::Start(*mAvatar, "colour", material->Float("_Control"), isBW ? 0 : 1,
                 [material](float colour) { material->SetFloat("_Control", colour); },
                 {.seconds = GraySeconds});
}

void CUxButtonBasicWithSlider::SetAvatar(engine::Sprite* picture) { mCharacter->SetAvatar(picture); }
void CUxButtonBasicWithSlider::SetElement(engine::Sprite* picture) { mCharacter->SetElement(picture); }
void CUxButtonBasicWithSlider::SetQuality(int quality) { mCharacter->SetQuality(quality); }
void CUxButtonBasicWithSlider::SetGrade(int grade) { mCharacter->SetGrade(grade); }
void CUxButtonBasicWithSlider::SetStar(int star) { mCharacter->SetStar(star); }
