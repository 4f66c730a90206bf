/*
 * Draws what the player sees of a gesture: the circle at the finger, the aim ring under an enemy,
 * the line from the hero, and the markers of ordered moves. The circle is either flying back,
 * sliding onto an enemy or following the finger, as mIsTouchPosOutOfScreen and mIsSliding decide.
 * The line takes its end from the same positions, so both stay joined. Markers are kept per hero
 * and outlast the drag that set them.
 */
#include "battle/control/input/CTouchInput.h"

#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/controller/CCharacterController.h"
#include "presentation/pools/CPoolerManager.h"

using engine::Vector3;

namespace {

// The circle that flies back and a marker that glides cover so much of their way a second, and end so near.
constexpr float ReturnRate = 5;
constexpr float GlideRate = 3;
constexpr float NearEnough = 5;

// Seconds into a slide: until the circle is gone; from when, and how slowly, the ring comes.
constexpr float CircleFadeEnd = 0.06f;
constexpr float RingFadeBegin = 0.04f;
// The ring starts before the circle has gone, so the two overlap from 0.04 to 0.06 seconds. The
// ring is full at 0.04 + 0.96 = 1 second.
constexpr float RingFadeLength = 0.96f;

}  // namespace

void CTouchInput::UpdateDirectionalCircle(float dt) {
    if (mIsTouchPosOutOfScreen) {
        // The arrival check goes first. It may clear the flag, and the drawing step then does
        // nothing instead of showing the circle again.
        ProcessHideOutOfScreenDirectionalCircle();
        ProcessShowOutOfScreenDirectionalCircle(dt);
        return;
    }
    if (!IsDraggingHero()) {
        mDirectionalCircle.Hide();
        // The next drag may lead onto the same enemy.
        mAnimatedEntity = nullptr;
    }
    if (mIsSliding) {
        // The order counts: move the circle, decide whether the slide is over, then fade. The
        // second step may drop the animated enemy, which is why the third asks CanSlide again
        // before using it.
        ProcessShowAnimatedDirectionalCircle(dt);
        ProcessHideAnimatedDirectionalCircle();
        ProcessShowFadeEnemyChar();
    } else if (IsDraggingHero()) {
        MoveDirectionalCircle(mVisualTouchPos);
    }
    ProcessHideFadeEnemyChar();
}

// It gives way to the aim ring.
void CTouchInput::MoveDirectionalCircle(Vector3 place) {
    // The anchor is moved even when an enemy is targeted and the circle is not shown.
    mCircleAnchor->SetPosition(place);
    if (!mEnemyTarget) ShowDirectionalCircleVisualization();
}

void CTouchInput::ShowDirectionalCircleVisualization() {
    mDirectionalCircle.ShowAt(mCircleAnchor.Get(), TouchParticles::Chosen, TouchParticles::AtFinger,
                              *mMainChar);
}

void CTouchInput::ProcessHideOutOfScreenDirectionalCircle() {
    // The flight goes on while the hero is available and at least 5 away; losing the hero ends it
    // at once.
    if (IsEntityAvailable(mMainChar) && Distance(mMainChar->GetPosition(), mOutOfScreenPos) >= NearEnough)
        return;
    mIsTouchPosOutOfScreen = false;
    mDirectionalCircle.Hide();
}

// A gesture that was taken back at the edge of the screen: the circle flies home.
void CTouchInput::ProcessShowOutOfScreenDirectionalCircle(float dt) {
    if (!mIsTouchPosOutOfScreen) return;
    // Covers a share of the remaining way, so the circle slows down as it nears the hero. With a
    // frame of 0.02 seconds the share is 0.1, and a distance of 100 becomes 90, then 81.
    mOutOfScreenPos = Lerp(mOutOfScreenPos, mMainChar->GetPosition(), dt * ReturnRate);
    MoveDirectionalCircle(mOutOfScreenPos);
}

// The circle slides onto the enemy whom the finger has snapped to.
void CTouchInput::ProcessShowAnimatedDirectionalCircle(float dt) {
    if (!CanSlide()) return;
    mTransitionTimer += dt;
    const float share = mTransitionTimer / TRANSITION_TIME;
    // The start stays fixed while the enemy's position is read afresh, so the circle still meets
    // an enemy who walks during the slide. Halfway through TRANSITION_TIME it is halfway between
    // the two.
    mCircleAnchor->SetPosition(Lerp(mAnimatedPos, mAnimatedEntity->GetPosition(), share));
    ShowDirectionalCircleVisualization();
}

void CTouchInput::ProcessHideAnimatedDirectionalCircle() {
    // Once the finger has let go of the enemy, the opacity is restored, or the circle would stay
    // faded when it next follows the finger.
    if (!IsSnapped()) {
        mAnimatedEntity = nullptr;
        mDirectionalCircle.SetOpacity(1);
    }
    if (CanSlide() && mTransitionTimer < TRANSITION_TIME) return;
    mIsSliding = false;
    // Reset so that the next slide begins at its start. In the frame that ends a slide the fade
    // step sees 0 here and leaves both opacities alone.
    mTransitionTimer = 0;
}

void CTouchInput::ProcessHideFadeEnemyChar() {
    // The ring outlasts the slide and goes when the snap ends or CanSlide no longer holds.
    if (!IsSnapped() || !CanSlide()) mFadingAimRing.Hide();
}

// While it slides, the circle fades into a ring under the enemy.
void CTouchInput::ProcessShowFadeEnemyChar() {
    if (!CanSlide()) return;
    // At 0.03 seconds the circle is at 1 - 0.03 / 0.06 = 0.5. The lower bound of 0 holds for the
    // rest of the slide.
    if (mTransitionTimer > 0)
        mDirectionalCircle.SetOpacity(std::max(1 - mTransitionTimer / CircleFadeEnd, 0.0f));
    // At 0.52 seconds the ring is at (0.52 - 0.04) / 0.96 = 0.5. Before the start time the share
    // would be negative, hence the test.
    if (mTransitionTimer >= RingFadeBegin)
        mFadingAimRing.SetOpacity((mTransitionTimer - RingFadeBegin) / RingFadeLength);
    mFadingAimRing.ShowUnder(*mAnimatedEntity, TouchParticles::Aim);
}

// Hiding comes before showing, so that a new order in the same frame is not wiped out by the
// hero's earlier arrival. Gliding comes last and moves a fresh marker at once.
void CTouchInput::UpdateMarkerStatus(float dt) {
    ProcessHideMarker();
    ProcessShowMarker();
    ProcessShowAnimatedMarker(dt);
}

void CTouchInput::ProcessShowAnimatedMarker(float dt) {
    for (auto& [udid, marker] : mMarkers) {
        const Vector3 place = marker.anchor->Position();
        // Moves by a share of what is left, 0.06 in a frame of 0.02 seconds: 100 away becomes 94.
        // Closer than 5 it stops, without being set exactly onto the goal.
        if (Distance(place, marker.goal) >= NearEnough)
            marker.anchor->SetPosition(Lerp(place, marker.goal, dt * GlideRate));
    }
}

void CTouchInput::ProcessHideMarker() {
    for (CCharacter* hero : CEntityManager::Instance()->OwnerHeroes) {
        CCharacterController* body = hero->CharController();
        const bool hasArrived = body && body->DoReachTargetWP && hero->GetDoReceiveMoveInput();
        // Both flags are needed and both are cleared below, so that one arrival is handled once
        // and does not hide the marker of the next move.
        if (hasArrived) {
            body->DoReachTargetWP = false;
            hero->SetDoReceivedMoveInput(false);
        }
        if (hasArrived || !hero->IsAlive()) HideMarkerVisualizationByEntity(*hero);
    }
}

void CTouchInput::ProcessShowMarker() {
    if (mState != MOVE) return;
    // Creates the hero's entry on his first move. The entry and its anchor are then reused, so a
    // new order replaces the goal of the old one.
    Marker& marker = mMarkers[mMainChar->UDID()];
    if (!marker.anchor) marker.anchor = MakeAnchor("Marker");
    // The marker starts at the last drag position and glides from there to the goal.
    marker.anchor->SetPosition(mLastVisualTouchPos);
    marker.goal = mVisualTouchPos;
    marker.effect.ShowAt(marker.anchor.Get(), TouchParticles::Marker, 0, *mMainChar);
}

void CTouchInput::HideMarkerVisualizationByEntity(const CEntity& entity) {
    // Looks the hero up without creating an entry. Only the effect is hidden; the anchor stays for
    // the next move.
    if (const auto found = mMarkers.find(entity.UDID()); found != mMarkers.end()) found->second.effect.Hide();
}

void CTouchInput::HideMarkerVisualization() {
    for (auto& [udid, marker] : mMarkers) marker.effect.Hide();
}

void CTouchInput::UpdateDirectionalLine() {
    constexpr float RoomOfCircle = DEFAULT_INDICATOR_SIZE / CIRCLE_SCALE_FACTOR;
    if (mIsTouchPosOutOfScreen && IsEntityAvailable(mMainChar)) {
        ShowDirectionalLineVisualization("LaserGreen", mOutOfScreenPos, mOutOfScreenPos, RoomOfCircle);
    } else if (!IsDraggingHero()) {
        HideDirectionalLineVisualization();
    } else if (mIsAutoSnapping && IsEntityAvailable(mTouchEntity)) {
        const Vector3 enemy = mTouchEntity->GetPosition();
        // The line points at the enemy, but during a slide its end stays with the moving circle.
        ShowDirectionalLineVisualization(
            "LaserRed", enemy, mIsSliding ? mCircleAnchor->Position() : enemy,
            TouchIndicator::RadiusOf(*mTouchEntity) * DIRECIONAL_LINE_POS_FACTOR);
    } else {
        ShowDirectionalLineVisualization("LaserGreen", mVisualTouchPos, mVisualTouchPos, RoomOfCircle);
    }
}

// It leaves some room at both ends, and is hidden when nothing of it would be left.
void CTouchInput::ShowDirectionalLineVisualization(std::string_view lineColor, Vector3 goal, Vector3 end,
                                                   float roomAtEnd) {
    // The goal gives the direction and decides whether there is a line, while the end says where
    // it stops; the two differ only during a slide.
    const Vector3 hero = mMainChar->SceneObject()->Position();
    const float roomAtStart = TouchIndicator::RadiusOf(*mMainChar) * DIRECIONAL_LINE_POS_FACTOR;
    // With 30 of room at the hero and 40 at the goal, a distance of 70 or less leaves nothing to
    // draw.
    if (Distance(hero, goal) <= roomAtStart + roomAtEnd) return HideDirectionalLineVisualization();

    const Vector3 direction = Normalized(goal - hero);
    mStartTrans->SetPosition(hero + direction * roomAtStart);
    mEndTrans->SetPosition(end - direction * roomAtEnd);
    // The line was made with the two anchors moved above, so a new one is fetched only when there
    // is none or the colour changes. The old one goes back to the pool first.
    if (mDirectionalLine && mLineColor == lineColor) return;
    HideDirectionalLineVisualization();
    mLineColor = lineColor;
    mDirectionalLine = CPoolerManager::Instance()->UseLineRenderer(mStartTrans.Get(), mEndTrans.Get(),
                                                                   mNodePosList, lineColor, 0);
}

void CTouchInput::HideDirectionalLineVisualization() {
    // The pointer is cleared as the line is handed back, so that a repeated call does not return
    // it twice.
    if (mDirectionalLine)
        CPoolerManager::Instance()->ReturnLineRenderer(std::exchange(mDirectionalLine, nullptr));
}
