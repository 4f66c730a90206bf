/*
 * Shows and hides the rings and outlines that tell the player what his gesture will do.
 * UpdateMainLogic runs after the gesture state of the frame is settled, so its steps go by mState,
 * mMainChar and mTouchEntity. MOVE, ATTACK and CANCEL last a single frame and are neither holding
 * nor IDLE, which is why several conditions below test for holding and for IDLE separately.
 */
#include "battle/control/input/CTouchInput.h"

#include "battle/control/input/CInputController.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/Characters.h"
#include "battle/entities/controller/CRadaComponent.h"
#include "engine/scene/SceneObject.h"

using VORN::ECharacterType;

// The enemy step comes last: when it takes on a new target it clears the circle, the markers and
// the forecast that earlier steps may have shown in the same frame.
void CTouchInput::UpdateMainLogic(float dt) {
    UpdateReadyCharacterIndicator();
    UpdateSelectedMainCharIndicator();
    UpdateDirectionalCircle(dt);
    UpdateMarkerStatus(dt);
    UpdateUserForecastAttackIndicator();
    UpdateEnemyIndicator();
}

// Between gestures, the heroes who can be sent somewhere have a ring.
void CTouchInput::UpdateReadyCharacterIndicator() {
    const bool isUnderWay = mState == DRAG || mState == MOVE || mState == ATTACK;
    // In SELECT and CANCEL the rings already out stay and are only brought up to date; new ones
    // are taken in IDLE alone.
    if (isUnderWay || (mState == IDLE && !IsStackCountAvailable())) return HideReadyCharVisualization();
    for (CCharacter* hero : CEntityManager::Instance()->OwnerHeroes) {
        TouchIndicator& ring = mReadyRings[hero->UDID()];
        if (!hero->IsAlive()) {
            ring.Hide();
        } else if (mState == IDLE) {
            ring.ShowUnder(*hero, TouchParticles::Ready);
        }
        // A hero who cannot be sent now keeps his ring at opacity 0, so it can reappear without
        // being taken anew.
        ring.SetOpacity(hero->IsLockInput() || !mInputController.MayDrag(*hero) ? 0 : 1);
    }
}

void CTouchInput::HideReadyCharVisualization() {
    for (auto& [udid, ring] : mReadyRings) ring.Hide();
}

void CTouchInput::ProcessFadeReadyChar() {
    if (!IsHolding()) mLastDistance = 0;
    if (!IsHolding() || !IsEntityAvailable(mMainChar)) return;
    mReadyRings[mMainChar->UDID()].Hide();
    // Measured in ring radii. At 1.5 on the way out the ratio is 0.75 and the rings keep 0.25 of
    // their opacity; at 1.5 on the way back it is 0.5. They are gone at 2 going out and whole
    // again at 1 coming back.
    const float radii =
        Distance(mVisualTouchPos, mMainChar->GetPosition()) / TouchIndicator::RadiusOf(*mMainChar);
    // They come back sooner than they went.
    if (radii != mLastDistance)
        mFadeRatio = std::clamp(radii > mLastDistance ? radii / 2 : radii - 1, 0.0f, 1.0f);
    mLastDistance = radii;
    for (auto& [udid, ring] : mReadyRings) ring.SetOpacity(1 - mFadeRatio);
}

void CTouchInput::UpdateSelectedMainCharIndicator() {
    if (!IsHolding() || !IsEntityAvailable(mMainChar)) return HideMainCharVisualization();
    // The state turns to SELECT in the frame of the press, while the mouse state is still DOWN, so
    // ring and outline are set up once.
    if (mMouseState != EMouseState::DOWN) return;
    mMainCharRing.ShowUnder(*mMainChar, TouchParticles::Chosen);
    mMainCharOutline.Show(*mMainChar, false);
}

void CTouchInput::HideMainCharVisualization() {
    mMainCharRing.Hide();
    mMainCharOutline.Hide();
}

void CTouchInput::RotateMainCharVisualization() {
    if (mDirectionalCircle.IsShown()) mMainCharRing.PointAt(mCircleAnchor->Position());
}

void CTouchInput::UpdateEnemyIndicator() {
    const bool isOnEnemy = IsEntityAvailable(mTouchEntity) && !IsOurs(*mTouchEntity);
    // In the frame in which a gesture ends neither half is true, so the aim ring stays until IDLE.
    if (mState == IDLE || (IsHolding() && !isOnEnemy)) return HideEnemyCharVisualization();
    if (!IsHolding() || mIsSliding || mTouchEntity == mEnemyTarget) return;

    // Must precede the assignment below, since hiding also sets mEnemyTarget to null.
    HideEnemyCharVisualization();
    mDirectionalCircle.Hide();
    Forecast(nullptr);
    HideMarkerVisualization();
    mEnemyTarget = mTouchEntity;
    ShowEnemyCharVisualization();
}

void CTouchInput::ShowEnemyCharVisualization() {
    mAimRing.ShowUnder(*mEnemyTarget, TouchParticles::Aim);
    mEnemyOutline.Show(*mEnemyTarget, true);
}

void CTouchInput::HideEnemyCharVisualization() {
    mAimRing.Hide();
    mEnemyOutline.Hide();
    mEnemyTarget = nullptr;
}

void CTouchInput::UpdateUserForecastAttackIndicator() {
    ProcessHideUserForecastAttack();
    ProcessShowUserForecastAttack();
}

// The ring outlives the gesture, until the hero has arrived and strikes.
void CTouchInput::ProcessHideUserForecastAttack() {
    if (!IsEntityAvailable(mForecastEnemy) || mState == CANCEL) Forecast(nullptr);
    if (!IsEntityAvailable(mMainChar)) return Forecast(nullptr);
    // A blow struck before the hero took a move order belongs to his earlier fight, so the flag
    // has to be set first.
    if (mHasLeftForForecast && IsInState(*mMainChar, "NormalAttack")) {
        Forecast(nullptr);
        mHasLeftForForecast = false;
    } else if (mMainChar->GetDoReceiveMoveInput()) {
        mHasLeftForForecast = true;
    }
}

void CTouchInput::ProcessShowUserForecastAttack() {
    if (!IsHolding() || !IsEntityAvailable(mMainChar)) return;
    // Off the hero, the enemy nearest to the finger is forecast; on him, his present target.
    // Without a target the ring is left as it is.
    if (!IsTouchOnHero()) return Forecast(SearchForNearestCharacter());
    if (CCharacter* target = TargetOf(*mMainChar)) Forecast(target);
}

CCharacter* CTouchInput::SearchForNearestCharacter() const {
    constexpr ECharacterType Everybody[] = {ECharacterType::Barrack, ECharacterType::Creep,
                                            ECharacterType::Hero, ECharacterType::Tower};
    CRadaComponent::Characters enemies;
    mInputController.RadarComponent()->Query(enemies, Everybody);
    // Distances count from the roomy place a move would lead to, not from the raw touch point.
    const engine::Vector3 place = NodeOfTouch();
    const auto distance = [place](const CCharacter* enemy) { return Distance(enemy->GetPosition(), place); };
    // Of two that are as near, the later one.
    const auto nearest = std::ranges::min_element(enemies.rbegin(), enemies.rend(), {}, distance);
    return enemies.empty() ? nullptr : *nearest;
}

void CTouchInput::Forecast(CCharacter* enemy) {
    // The same enemy again must not restart the ring. For another one the ring is hidden first,
    // because ShowUnder does nothing while a ring is shown.
    if (mForecastEnemy == enemy) return;
    mForecastRing.Hide();
    mForecastEnemy = enemy;
    if (enemy) mForecastRing.ShowUnder(*enemy, TouchParticles::Forecast);
}
