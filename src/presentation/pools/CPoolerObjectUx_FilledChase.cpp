/*
 * Shows a health bar above a character and keeps such bars from covering one another. Init enters
 * the bar in a list shared by all of them, and Release takes it out. Health changes set Fill_3 at
 * once, while fixed steps let Fill_2 chase it and place the bar over its target. The place is kept
 * without the lift that GiveWay adds, so a bar can sink back when the way is free. Status icons
 * are counted, and the slots are filled from that list.
 */
#include "presentation/pools/CPoolerObjectUx_FilledChase.h"

#include "battle/entities/character/CCharacter.h"
#include "engine/Frame.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Tween.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Image.h"
#include "engine/world/Camera.h"
#include "engine/world/Figure.h"
#include "match/CMatchManager.h"
#include "match/MatchRecords.h"
#include "match/ZMultiMatchInfo.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"

using engine::Image;
using engine::Need;
using engine::Vector3;

namespace {

constexpr float LowHealth = 0.4f;
constexpr float FlashSeconds = 1;
constexpr float SmallestMove = 2;
constexpr size_t IconSlots = 4;
constexpr engine::Color Dimmed = engine::Color::Hex(0x878787);
constexpr float BarWidth = 100, BarHeight = 18, IconHeight = 30, Gap = 3;
constexpr float LiftSpeed = 240;

// Those on the field.
std::vector<engine::Ref<CPoolerObjectUx_FilledChase>> bars;
int barsShown = 0;

// Only in a real-time battle may the player be on the other side.
VORN::ETeam PlayersTeam() {
    // Without a match or its OpponentInfo the player is on TeamA.
    const auto match = CDataManager::Instance()->MultiMatchInfo;
    return match && match->OpponentInfo ? match->OpponentInfo->MyTeam : VORN::ETeam::TeamA;
}

}  // namespace

void CPoolerObjectUx_FilledChase::Init() {
    HealthBar::Init();
    Background = Need(Owner(), "Background");
    Grid = Need(Owner(), "Grid");
    Fill_1 = Need<Image>(Owner(), "Background/Fill_1");
    Fill_2 = Need<Image>(Owner(), "Background/Fill_2");
    Fill_3 = Need<Image>(Owner(), "Background/Fill_3");
    // This comes before the bar enters the shared list, so a bar without its character or parts
    // does not push others aside.
    if (!Character || !Grid || !Fill_1 || !Fill_2 || !Fill_3) return ReturnToPool();

    MainCamera = CMatchManager::MainCamera();
    UICamera = CMatchManager::UICamera();
    isManualVisible = true;
    // With no last position, the first update below has to work out the place instead of taking
    // the short way.
    lastTargetPos.reset();
    mLift = 0;
    mNumber = ++barsShown;
    // Drops references whose bar no longer exists before this one is added.
    std::erase_if(bars, [](const auto& bar) { return !bar; });
    bars.emplace_back(this);
    statusIcon.clear();
    CheckStatusIcon();
    SetTeam(Character->GetTeam());
    SetFocus(true);
    // The tween has to exist before OnCharacterHPChange, which plays or pauses it.
    StartFlash();
    Fill_2->SetFillAmount(0);
    OnCharacterHPChange();
    UpdatePoolerObject();
}

void CPoolerObjectUx_FilledChase::Release() {
    std::erase(bars, this);
    // The character may already have another bar, and that link must stay.
    if (Character && Character->FilledChase == this) Character->FilledChase = nullptr;
    if (Fill_1_Tween) {
        // Rewinding first gives Fill_1 its starting alpha back. StartFlash reads that alpha at the
        // next use and would otherwise begin from the middle of a flash.
        Fill_1_Tween->Rewind();
        Fill_1_Tween->Stop();
    }
    HealthBar::Release();
}

void CPoolerObjectUx_FilledChase::StartFlash() {
    Image* flash = Fill_1.Get();
    // It starts paused; OnCharacterHPChange sets it going.
    Fill_1_Tween = engine::Tween::Start(
        *flash, "alpha", flash->color.a, 1, [flash](float alpha) { flash->color.a = alpha; },
        {.seconds = FlashSeconds, .repeat = engine::Repeat::BackAndForth, .paused = true});
}

void CPoolerObjectUx_FilledChase::OnCharacterHPChange() {
    if (!Character) return;
    Fill_3->SetFillAmount(Character->GetHealthPercentage());
    if (Fill_1_Tween && Character->IsHero() && Character->GetTeam() == TeamOfOwnHeroes()) {
        // At 0.39 the bar flashes, at 0.4 it rests with its first alpha.
        if (Fill_3->FillAmount() < LowHealth) {
            Fill_1_Tween->Play();
        } else {
            Fill_1_Tween->Rewind();
            Fill_1_Tween->Pause();
        }
    }
    // Comes last, since the return ends this use and the lines above still need the character.
    if (Character->GetHealth() < 1) ReturnToPool();
}

void CPoolerObjectUx_FilledChase::UpdatePoolerObject() {
    if (!CPoolerManager::Instance()->isShowBar || !isManualVisible || !HasTarget()) return SetVisible(false);
    if (!MainCamera || !UICamera) return;
    // During a cut scene.
    if (!MainCamera->IsEnabled()) {
        // Forgetting the position forces a full placement, and with it SetVisible, once the camera
        // is back.
        lastTargetPos.reset();
        return SetVisible(false);
    }
    const Vector3 target = Target->Position();
    if (lastTargetPos && Distance(target, *lastTargetPos) < SmallestMove &&
        Distance(MainCamera->Owner()->Position(), lastUICameraPos) < SmallestMove) {
        // The neighbours may have moved or gone even when this bar's own place holds, so the lift
        // is still worked out.
        return GiveWay();
    }
    const Vector3 viewport = ViewportAbove(*MainCamera, target);
    // The place before any lift; GiveWay adds the lift when it sets the position.
    mPlace = UICamera->FromViewport(viewport);
    GiveWay();
    SetVisible(IsInView(viewport));
    if (IsInView(viewport)) AnimSliderChase();
    lastTargetPos = target;
    lastUICameraPos = UICamera->Owner()->Position();
}

float CPoolerObjectUx_FilledChase::Height() const {
    // At a scale of 1 this is 18, or 48 with a row of icons.
    return (BarHeight + (statusIcon.empty() ? 0 : IconHeight)) * Owner()->LocalScale().y;
}

bool CPoolerObjectUx_FilledChase::IsBelow(const CPoolerObjectUx_FilledChase& other) const {
    // The number breaks ties, so of two bars at the same height only the one shown later gives
    // way. Without it neither would count as lower, and they would stay on top of each other.
    return std::pair(mPlace.y + mLift, mNumber) < std::pair(other.mPlace.y + other.mLift, other.mNumber);
}

void CPoolerObjectUx_FilledChase::GiveWay() {
    float lift = 0;
    const float width = BarWidth * Owner()->LocalScale().x;
    const auto isInTheWay = [&](const engine::Ref<CPoolerObjectUx_FilledChase>& bar) {
        // Most stand somewhere else, so that is asked first.
        const bool isNear = bar && bar != this && std::abs(bar->mPlace.x - mPlace.x) < width;
        if (!isNear || !bar->Background->IsActive() || !bar->IsBelow(*this)) return false;
        const float bottom = mPlace.y + lift, its = bar->mPlace.y + bar->mLift;
        // Two spans overlap when each begins before the other ends. With heights of 18, bars at
        // 110 and 100 do, since 110 < 118 and 100 < 128.
        return bottom < its + bar->Height() && its < bottom + Height();
    };
    // Each hit puts the bar just above the one found, then the search starts over, because the new
    // place may meet another bar. In the example above the lift is 100 + 18 - 110 + 3 = 11, so the
    // bottom is at 121. The bottom only rises, so a bar once cleared is not met again and the loop
    // ends.
    for (auto bar = bars.begin(); (bar = std::ranges::find_if(bars, isInTheWay)) != bars.end();)
        lift = (*bar)->mPlace.y + (*bar)->mLift + (*bar)->Height() - mPlace.y + Gap;
    // The lift slides to its goal instead of jumping: a step of 0.02 seconds moves it by 4.8 at
    // most, up or down.
    const float step = LiftSpeed * engine::Frame::FixedSeconds();
    mLift += std::clamp(lift - mLift, -step, step);
    SetPosition(mPlace + Vector3{0, mLift, 0});
}

void CPoolerObjectUx_FilledChase::AnimSliderChase() {
    Fill_2->SetFillAmount(Chase(Fill_2->FillAmount(), Fill_3->FillAmount(), engine::Frame::FixedSeconds()));
}

void CPoolerObjectUx_FilledChase::SetTeam(VORN::ETeam team) {
    const bool isOurs = team == PlayersTeam();
    if (Fill_3) {
        Fill_3->SetSprite(
            CUxAssetManager::LoadAtlas_General(isOurs ? "HUD_Fill_heartb" : "HUD_Fill_heartRb"));
    }
    // The side is also marked on the character's figures, so a change of team reaches the model
    // and not just the bar.
    const engine::SceneObject* model = Character ? Character->SceneObject() : nullptr;
    if (!model) return;
    for (engine::Figure* figure : model->GetAllBelow<engine::Figure>()) {
        figure->side = isOurs ? engine::Figure::Side::Ours : engine::Figure::Side::Theirs;
    }
}

void CPoolerObjectUx_FilledChase::SetVisible(bool active) {
    if (Background) Background->SetActive(active);
    if (Grid) Grid->SetActive(active);
}

void CPoolerObjectUx_FilledChase::SetFocus(bool value) {
    if (Fill_2 && Fill_3) Fill_2->color = Fill_3->color = value ? engine::Color() : Dimmed;
}

void CPoolerObjectUx_FilledChase::AddStatusIcon(engine::Sprite* icon, uint8_t enumID) {
    if (!icon || !Character) return;
    // Icons are matched by name, so one effect given several times takes a single slot and raises
    // its count.
    const auto same = std::ranges::find_if(statusIcon, [icon](const StatusIcon& status) {
        return status.icon && status.icon->Name() == icon->Name();
    });
    if (same != statusIcon.end()) {
        ++same->count;
    } else {
        statusIcon.push_back({icon, 1, enumID});
    }
    CheckStatusIcon();
}

void CPoolerObjectUx_FilledChase::RemoveStatusIcon(uint8_t iconID) {
    for (StatusIcon& status : statusIcon) {
        // Only the count goes down here; CheckStatusIcon drops the entry at 0. An icon added twice
        // and removed once stays.
        if (status.enumID == iconID) --status.count;
    }
    CheckStatusIcon();
}

void CPoolerObjectUx_FilledChase::RemoveStatusIcon(const engine::Sprite* icon) {
    for (StatusIcon& status : statusIcon) {
        if (status.icon == icon) --status.count;
    }
    CheckStatusIcon();
}

void CPoolerObjectUx_FilledChase::CheckStatusIcon() {
    // Done before the slots are filled, so later icons move up into the gap.
    std::erase_if(statusIcon, [](const StatusIcon& status) { return status.count <= 0; });
    // Entries beyond the fourth stay in the list without a slot and appear when an earlier one
    // goes. With three entries, slots 0 to 2 are shown and slot 3 is switched off.
    for (size_t slot = 0; slot < std::min(Icons.size(), IconSlots); ++slot) {
        if (!Icons[slot]) continue;
        const bool isUsed = slot < statusIcon.size();
        Icons[slot]->Owner()->SetActive(isUsed);
        Icons[slot]->SetSprite(isUsed ? statusIcon[slot].icon.Get() : nullptr);
    }
}

void CPoolerObjectUx_FilledChase::Describe(engine::ClassTable<CPoolerObjectUx_FilledChase>& table) {
    table.Field("Icons", &CPoolerObjectUx_FilledChase::Icons);
}
