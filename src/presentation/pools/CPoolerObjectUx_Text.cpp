#include "presentation/pools/CPoolerObjectUx_Text.h"

#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "data/CDlcUtility.h"
#include "engine/device/Input.h"
#include "engine/drawing/Font.h"
#include "engine/scene/Animator.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/Label.h"
#include "engine/world/Camera.h"
#include "match/CMatchManager.h"
#include "presentation/models/CGameUtility.Models.h"

namespace {

// The last part of its animation, in which it fades away.
constexpr float FadingPart = 0.3f;
// Nobody could read a smaller text: it keeps the size of its template.
constexpr int SmallestSize = 10;
// Near enough to keep texts apart, in shares of their size.
constexpr float LetterWidth = 0.64f;
constexpr float LineHeight = 0.92f;
// Words have accents and tails, which numbers lack.
constexpr float WordHeight = 1.15f;
// Canvas units a second.
constexpr float MakingRoomSpeed = 900;
// Of a usual blow. A strong fire's ticks do as much as a pet's blows, but no skill strikes so lightly.
constexpr float TrifleShare = 0.3f, TrifleShareOfSkill = 0.65f;
// Of the size of other numbers; and where it rises, beside them.
constexpr float TrifleSize = 0.7f, TrifleAside = 76;
// Who is to join the battle later waits further off than this.
constexpr float FarOffTheField = 9000;
// From the top of the screen to the middle of a number right below the overlay's buttons.
constexpr float BelowButtons = 140;

// The oldest first.
std::vector<CPoolerObjectUx_Text*> shownTexts;

// What a foe's plain blow does, on average; 0 without foes.
float UsualBlowOn(const CCharacter& victim) {
    float sum = 0, foes = 0;
    for (const CCharacter* character : CEntityManager::Instance()->Characters) {
        const CCharacterData* stats = character->GetCharacterData();
        if (!stats || character->GetTeam() == victim.GetTeam()) continue;
        if (Distance(character->GetPosition(), victim.GetPosition()) > FarOffTheField) continue;
        sum += static_cast<float>(stats->GetDamage(character->GetElement()));
        ++foes;
    }
    return foes > 0 ? sum / foes : 0;
}

}  // namespace

void CPoolerObjectUx_Text::Init() {
    CPoolerObjectUx::Init();
    const bool isGamePlay = engine::Scene::Name() != "MainMenuScene";
    MoveToCanvas(isGamePlay ? "Canvas" : "CanvasOnTop");
    UICamera = isGamePlay ? CMatchManager::UICamera() : nullptr;
    Target = CGameUtility::FindDummy(Entity.Get(), EDummyType::AboveParticle);
    StandAt(TargetPosition);

    mAnimator = Owner()->Get<engine::Animator>();
    if (mAnimator) mFade = Owner()->GetOrAdd<engine::CanvasGroup>();
    const engine::SceneObject* words = Owner()->FindChild("Text");
    Text = words ? words->Get<engine::Label>() : nullptr;
    if (Text) {
        Text->SetColor(Color);
        mIsTrifle = IsTrifle();
        const float share = mIsTrifle ? TrifleSize : 1;
        if (Size >= SmallestSize) Text->SetSize(static_cast<float>(Size) * share);
    }
    const float size = Text ? Text->Style().size : 0;
    const bool isWord = Value.find(' ') != Value.npos;
    mExtent = {size * LetterWidth * static_cast<float>(engine::Length16(Value) + 1),
               size * (isWord ? WordHeight : LineHeight)};
    mLift = 0;
    LoadFont();
    SetVisible(true);
    UpdatePoolerObject();
}

void CPoolerObjectUx_Text::LoadFont() {
    if (!Text) return;
    if (!mFont || mFont->Name() != Font)
        mFont = Font.empty() ? nullptr : static_cast<engine::Font*>(CDlcUtility::GetTextFont(Font));
    const engine::Font* font = mFont.Get();
    Text->SetFont(font);
    Text->SetText(font ? font->Spell(Value) : Value);
}

void CPoolerObjectUx_Text::UpdatePoolerObject() {
    if (!isShowText) return SetVisible(false);
    const engine::Camera* eye = Target ? SceneCamera() : nullptr;
    if (!eye) return;
    const engine::Vector3 viewport = ViewportAbove(*eye, Target->Position());
    StandAt(UICamera ? UICamera->FromViewport(viewport) : eye->ToScreen(Target->Position()));
    SetVisible(IsInView(viewport));
}

void CPoolerObjectUx_Text::PlayAnim() {
    if (!mAnimator) return;
    // A state that it does not know would never give the text back, so the default one plays on.
    const std::vector<engine::AnimatorState>& states = mAnimator->States();
    if (std::ranges::find(states, Anim, &engine::AnimatorState::name) != states.end()) mAnimator->Play(Anim);
    Pose();
}

void CPoolerObjectUx_Text::ReturnAll() {
    const auto rising = shownTexts;
    for (CPoolerObjectUx_Text* text : rising) text->ReturnText();
}

void CPoolerObjectUx_Text::Enabled() { shownTexts.push_back(this); }
void CPoolerObjectUx_Text::Disabled() { std::erase(shownTexts, this); }

void CPoolerObjectUx_Text::LateStep(float seconds) {
    if (!isShowText) return;
    MakeRoom(seconds);
    Pose();
}

engine::Vector3 CPoolerObjectUx_Text::Middle() const { return mPlace + mRisen; }

void CPoolerObjectUx_Text::StandAt(engine::Vector3 place) {
    mPlace = place;
    SetPosition(place);
}

bool CPoolerObjectUx_Text::IsTrifle() const {
    const CCharacter* bearer = CCharacter::From(Entity.Get());
    std::string digits = Value;
    std::erase_if(digits, [](char letter) { return letter < '0' || letter > '9'; });
    const std::optional<float> amount = engine::ParseNumber<float>(digits);
    const float share = IsOfSkill ? TrifleShareOfSkill : TrifleShare;
    return bearer && amount && *amount < share * UsualBlowOn(*bearer);
}

void CPoolerObjectUx_Text::MakeRoom(float seconds) {
    const engine::Vector3 middle = Middle();
    float needed = 0;
    bool isYounger = false;
    mIsInTheWay = false;
    for (const CPoolerObjectUx_Text* other : shownTexts) {
        if (other == this) {
            isYounger = true;
            continue;
        }
        const engine::Vector3 apart = middle - other->Middle();
        const engine::Vector2 room = (mExtent + other->mExtent) * 0.5f;
        if (std::abs(apart.x) >= room.x || std::abs(apart.y) >= room.y) continue;
        if (mIsTrifle && !other->mIsTrifle) mIsInTheWay = true;
        if (isYounger && mIsTrifle == other->mIsTrifle) needed = std::max(needed, room.y - apart.y);
    }
    mLift += std::min(needed, MakingRoomSpeed * seconds);
}

float CPoolerObjectUx_Text::TooHigh() const {
    if (!UICamera) return 0;
    return std::max(mPlace.y + mRise + mRoom + BelowButtons - engine::Input::ScreenSize().y, 0.0f);
}

void CPoolerObjectUx_Text::Pose() {
    if (!mAnimator || !mFade || !Text) return;
    const float left = 1 - std::min(mAnimator->NormalizedTime(), 1.0f);
    mRisen = {mIsTrifle ? TrifleAside : 0, mRise * (1 - left * left) + mLift - TooHigh(), 0};
    Text->Owner()->SetLocalPosition(mRisen);
    const float room = (mRoom - mLift) / std::max(mExtent.y, 1.0f);
    mFade->opacity = mIsInTheWay ? 0 : std::clamp(std::min(left / FadingPart, room), 0.0f, 1.0f);
}

void CPoolerObjectUx_Text::SetVisible(bool active) {
    if (Text) Text->Owner()->SetActive(active);
}

void CPoolerObjectUx_Text::Describe(engine::ClassTable<CPoolerObjectUx_Text>& table) {
    table.Field("Rise", &CPoolerObjectUx_Text::mRise)
        .Field("Room", &CPoolerObjectUx_Text::mRoom)
        .Call("ReturnText", &CPoolerObjectUx_Text::ReturnText);
}
