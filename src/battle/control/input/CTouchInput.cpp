/*
 * Turns the pointer into a gesture on one hero and, on release, into a move or attack command.
 * Each frame the pointer is cast onto the field, the touch point is corrected near the hero and at
 * the map's border, and then it is pushed away from other characters or snapped onto an enemy.
 * mVisualTouchPos is what the player sees, while mLogicTouchPos carries the pushing and snapping
 * and becomes the visible point on release. The state machine comes after these steps, so it
 * decides with the points of the same frame, and the rings are drawn after it.
 */
#include "battle/control/input/CTouchInput.h"

#include "battle/control/input/CInputController.h"
#include "battle/control/input/FieldRays.h"
#include "battle/control/paths/PathFindSystem.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/CInput.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/controller/BattleLayers.h"
#include "battle/rules/Ground.h"
#include "core/CGameUtility.Battle.h"
#include "core/ZMathHelper.h"
#include "engine/Numbers.h"
#include "engine/device/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Image.h"
#include "engine/world/Collider.h"
#include "engine/world/Crowd.h"
#include "match/CMatchManager.h"

using engine::Ray;
using engine::RayHit;
using engine::Vector2;
using engine::Vector3;
using ZCore::ZMathHelper::IsEqualFloat;

namespace {

// Where anchors wait until they are given a place.
constexpr Vector3 ParkingPlace{-999, -999, -999};
// A release so near to the edge of the screen, or to the hero, takes the gesture back.
constexpr float ScreenEdge = 20;
constexpr float ShortestMove = 15;
constexpr float LeastDrag = 0.01f;
// A hero is sent only where there is some room around him.
constexpr int RoomyRank = 2;
constexpr uint16_t PathRequestID = 9999;

// How far from the middle of a collider a ray passes.
float Miss(const Ray& ray, const engine::Collider& collider) {
    // The cross product's length is the distance itself for a ray direction of length 1; for
    // another length the order of the results is still right.
    return Length(Cross(collider.Middle() - ray.origin, ray.direction));
}

// The finger goes by what the player sees.
Vector3 ShownPlace(const CCharacter& character) { return engine::Crowd::Shown(character.GetPosition()); }

// Narrow, so that there is room between two enemies to walk through.
engine::Collider* MakeBody(const CCharacter& character) {
    engine::SceneObject* object = engine::SceneObject::Create("Body", character.SceneObject());
    // The layer of the walkable ground, so that the cast which looks for ground meets the body
    // too.
    object->SetLayer(BattleLayers::WalkableMap);
    auto* body = object->Add<engine::Collider>();
    body->shape = engine::Collider::Shape::Capsule;
    body->radius = 16;
    body->height = 110;
    body->center = {0, 55, 0};
    body->followsCrowd = true;
    return body;
}

bool IsAtScreenEdge(Vector2 point) {
    const Vector2 screen = engine::Input::ScreenSize();
    // PointerOnScreen clamps the pointer, so one beyond the screen has distance 0 and counts as at
    // the edge. On a screen 1920 wide, x = 1905 leaves 15 and counts as well.
    return std::min({point.x, point.y, screen.x - point.x, screen.y - point.y}) <= ScreenEdge;
}

}  // namespace

// Members are initialised in the order of their declaration, so mVisualTouchControl must stay
// declared before the anchors: MakeAnchor makes them its children.
CTouchInput::CTouchInput(CInputController& controller)
    : mInputController(controller),
      mNodePosList(std::make_shared<WayPoints>()),
      mVisualTouchControl(engine::SceneObject::Create("VisualTouchControl")),
      mCircleAnchor(MakeAnchor("DirectionalCircle")),
      mEndTrans(MakeAnchor("EndTrans")),
      mStartTrans(MakeAnchor("StartTrans")) {}

CTouchInput::Anchor CTouchInput::MakeAnchor(std::string name) const {
    engine::SceneObject* anchor = engine::SceneObject::Create(std::move(name), mVisualTouchControl.Get());
    anchor->SetPosition(ParkingPlace);
    return anchor;
}

bool CTouchInput::IsEntityAvailable(const Character& entity) { return entity && entity->IsAlive(); }

bool CTouchInput::IsOurs(const CEntity& entity) const {
    return entity.GetTeam() == mInputController.GetTeam();
}

bool CTouchInput::IsStackCountAvailable() const { return mInputController.Input->GetTurnToMove() != 0; }

bool CTouchInput::IsCommandCooldownFullyCharged() const {
    const engine::Image* gauge = mInputController.CommandCountdown;
    return gauge && IsEqualFloat(gauge->FillAmount(), 1);
}

bool CTouchInput::IsTouchOnHero() const {
    // Needs mMainChar to be set. After a release the visible point has already been moved to a
    // roomy place, and it is that place which is measured.
    return Distance(mMainChar->SceneObject()->Position(), mVisualTouchPos) <= ShortestMove;
}

Vector3 CTouchInput::NodeOfTouch() const { return PathFindSystem::ClosestPlace(mVisualTouchPos, RoomyRank); }

// Without play or control everything is reset; outside the action phase the gesture just stands
// still. The order of the steps matters: the release settles the touch point before the way is
// sought and before the state machine sends the command.
void CTouchInput::Update(float dt) {
    if (!CMatchManager::IsPlaying() || mInputController.DisableAllControl()) return Reset();
    if (!CGameUtility::isUpdateActionPhase) return;
    UpdateMouseState();
    UpdateInput();
    UpdateVisualTouchPos();
    UpdateNodePosList();
    ProcessLogicalState();
    if (mInputController.IsControlActive()) UpdateMainLogic(dt);
}

// mMainChar is kept, so the last chosen hero can still be asked for.
void CTouchInput::Reset() {
    mState = IDLE;
    mMouseState = EMouseState::IDLE;
    mMainMapCollider = nullptr;
    HideReadyCharVisualization();
    HideMainCharVisualization();
    HideDirectionalLineVisualization();
    HideMarkerVisualization();
    Forecast(nullptr);
    mDirectionalCircle.Hide();
    mFadingAimRing.Hide();
    HideEnemyCharVisualization();
}

void CTouchInput::UpdateMouseState() {
    // With no move left the pointer is not read, so no new press can begin a gesture.
    if (!IsStackCountAvailable()) return;
    if (engine::Input::PointerWentDown()) {
        mMouseState = EMouseState::DOWN;
    } else if (engine::Input::PointerHeld()) {
        mMouseState = EMouseState::MOVE;
    } else if (engine::Input::PointerWentUp()) {
        mMouseState = EMouseState::UP;
    }
}

void CTouchInput::UpdateInput() {
    const bool isTouching = mMouseState == EMouseState::DOWN || mMouseState == EMouseState::MOVE;
    // In the frame of the release nothing is cast, so Release goes by the pointer place and the
    // snapped enemy of the last held frame.
    if (!isTouching || mInputController.IsTutorialCastSkill()) return;
    ProcessTouchInput();
    if (IsHolding() && IsEntityAvailable(mMainChar)) {
        CorrectTouchPosition();
        SnapDirectionalCirclePosition();
    }
    // The logic point starts each touched frame from the visible one; only a drag then pushes it
    // or holds it back.
    mLogicTouchPos = mVisualTouchPos;
    if (IsDraggingHero()) ProcessAutoSnapTarget();
}

void CTouchInput::ProcessTouchInput() {
    const engine::Camera* camera = engine::Camera::Main();
    if (!camera) return;
    mMousePos = PointerOnScreen();
    const Ray ray = camera->RayThrough(mMousePos);
    // In a gesture the entity is cleared every frame and AutoSnapEnemy sets it again, so an enemy
    // the finger has left does not stay a target.
    mTouchEntity = IsHolding() ? nullptr : PickOwnCharacter(ray);
    // Before the cast below, which should meet the bodies as they are in this frame.
    RaiseBodies();

    std::optional<RayHit> ground = CastOnLayer(ray, BattleLayers::WalkableMap);
    if (ground) {
        mMainMapCollider = ground->collider;
    } else {
        // Beyond the walkable map the finger still gets a point, which
        // SnapDirectionalCirclePosition can bring back to the border. When both casts miss, the
        // points stay as they were.
        ground = CastOnLayer(ray, BattleLayers::Ground);
    }
    if (!ground) return;
    // Taken before UpdateInput overwrites the logic point; AutoSnapEnemy compares the two.
    mPreviousTouchPos = mLogicTouchPos;
    mVisualTouchPos = OnGround(ground->point);
}

// A finger on a living enemy's body means the ground under him, not that behind him.
void CTouchInput::RaiseBodies() {
    for (const CCharacter* other : CEntityManager::Instance()->Characters) {
        if (IsOurs(*other) || !other->SceneObject()) continue;
        engine::Ref<engine::Collider>& body = mBodies[other->UDID()];
        if (!body) body = MakeBody(*other);
        // Outside a gesture the bodies are switched off, so they do not catch the ray of the first
        // touch.
        body->SetEnabled(IsHolding() && other->IsAlive());
    }
}

// In a crowd the finger means the one whose middle it is nearest to, not the one who stands in front.
CCharacter* CTouchInput::PickOwnCharacter(const Ray& ray) const {
    std::vector<RayHit> hits = engine::CastRayThrough(ray, RayReach, 1u << BattleLayers::Character);
    // The sort is stable, so of equal misses the one the cast listed first is tried first. The
    // loop then passes over hits that are no hero the player may drag.
    std::ranges::stable_sort(hits, {}, [&](const RayHit& hit) { return Miss(ray, *hit.collider); });
    for (const RayHit& hit : hits) {
        const auto* controller = hit.collider->Owner()->Get<ZEntityControllerInterface>();
        CCharacter* touched = controller ? CCharacter::From(controller->GetEntity()) : nullptr;
        if (IsEntityAvailable(touched) && IsOurs(*touched) && touched->IsHero() &&
            mInputController.MayDrag(*touched))
            return touched;
    }
    return nullptr;
}

// Within half his radius the point sits on the hero; from there it catches up with the finger.
void CTouchInput::CorrectTouchPosition() {
    const Vector3 hero = ShownPlace(*mMainChar);
    const float radius = TouchIndicator::RadiusOf(*mMainChar);
    const float distance = Distance(mVisualTouchPos, hero);
    if (distance > radius) return;
    // With a radius of 40, a finger 30 away has a share of 0.5 and the point lies 40 * 0.25 = 10
    // from the hero. At 40 the share is 1 and the point meets the finger, so there is no jump on
    // leaving the circle.
    const float share = std::max(distance - radius / 2, 0.0f) / (radius / 2);
    const Vector3 trailing = hero + Normalized(mVisualTouchPos - hero) * radius * share * share;
    // At share 0 the finger may lie exactly on the hero, where there is no direction to follow.
    mVisualTouchPos = share > 0 ? trailing : mMainChar->GetPosition();
}

// A point off the map ends at its border.
void CTouchInput::SnapDirectionalCirclePosition() {
    if (!mMainMapCollider) return;
    // One unit above the map's height, to look straight down and learn whether there is map under
    // the point.
    const Vector3 above{mVisualTouchPos.x, mMainMapCollider->Owner()->Position().y + 1, mVisualTouchPos.z};
    if (CastOnLayer({above, -Vector3::Up()}, BattleLayers::WalkableMap)) return;
    const Vector3 hero = mMainChar->GetPosition();
    // Only x and z come from the border; the height is kept. If no border is met, the point stays
    // off the map.
    if (const auto border = CastOnLayer({hero, Normalized(mVisualTouchPos - hero)}, BattleLayers::MapBorder))
        mVisualTouchPos = {border->point.x, mVisualTouchPos.y, border->point.z};
}

void CTouchInput::ProcessAutoSnapTarget() {
    mIsAutoSnapping = mIsColliding = false;
    for (CCharacter* other : CEntityManager::Instance()->Characters) {
        if (!other->IsAlive() || mMainChar == other) continue;
        // Characters are taken in turn, and each is measured from the point as those before him
        // left it.
        if (Distance(ShownPlace(*other), mLogicTouchPos) < COLLISION_RANGE) CheckAutoSnapCondition(*other);
    }
}

void CTouchInput::CheckAutoSnapCondition(CCharacter& other) {
    mIsColliding = true;
    if (IsOurs(other)) {
        FindLogicTouchPos(other);
    } else {
        AutoSnapEnemy(other);
    }
    CaptureAnimatedEntity();
}

void CTouchInput::AutoSnapEnemy(CCharacter& enemy) {
    const Vector3 place = ShownPlace(enemy);
    // Slowly approached, an enemy keeps the logic point about 50 away, so the finger has to come
    // within about 35 to snap. A quick finger that was 60 away snaps at 42 or less.
    mIsAutoSnapping =
        Distance(mLogicTouchPos, place) <= SNAP_DISTANCE_FACTOR * Distance(mPreviousTouchPos, place);
    if (!mIsAutoSnapping) return FindLogicTouchPos(enemy);
    mTouchEntity = &enemy;
    // Holding the logic point back keeps the distance the next frame compares with. The snap
    // therefore lasts while the finger stays near, not just for the frame in which it came closer.
    mLogicTouchPos = mPreviousTouchPos;
}

// Pushes the point out of the other's room, by whole units.
void CTouchInput::FindLogicTouchPos(const CCharacter& other) {
    const Vector3 away = mLogicTouchPos - ShownPlace(other);
    // At 44.5 away the rest is 5.5, cut to 5, and the point ends at 49.5. Less than one unit moves
    // nothing.
    mLogicTouchPos += Normalized(away) * std::trunc(COLLISION_RANGE - Length(away));
}

void CTouchInput::CaptureAnimatedEntity() {
    // One slide at a time, and none towards an entity that was the last goal or already has the
    // aim ring.
    if (mIsSliding || mTouchEntity == mAnimatedEntity || mTouchEntity == mEnemyTarget) return;
    mIsSliding = true;
    mAnimatedEntity = mTouchEntity;
    // The visible point, since the slide should begin where the player sees the circle.
    mAnimatedPos = mVisualTouchPos;
}

void CTouchInput::UpdateVisualTouchPos() {
    if (mMouseState != EMouseState::UP || mState == IDLE) return;
    // The exchange comes first because NodeOfTouch reads mVisualTouchPos, which by then has to be
    // the logic point.
    mLastVisualTouchPos = std::exchange(mVisualTouchPos, mLogicTouchPos);
    mVisualTouchPos = NodeOfTouch();
}

void CTouchInput::UpdateNodePosList() {
    // On release the state is still DRAG here, so the way is sought once more, to the final place.
    if (!IsDraggingHero()) return mNodePosList->clear();
    if (PathFindSystem* paths = PathFindSystem::Existing())
        paths->FindWay(mMainChar->GetPosition(), mVisualTouchPos, mNodePosList, PathRequestID);
}

void CTouchInput::ProcessLogicalState() {
    switch (mState) {
        case IDLE:
            // Only the frame of the press can begin a gesture; a finger that slides onto a hero
            // later does not pick him up.
            if (mMouseState != EMouseState::DOWN) break;
            mStartPos = mVisualTouchPos;
            if (!IsEntityAvailable(mTouchEntity) || !IsOurs(*mTouchEntity) || mTouchEntity->IsLockInput())
                break;
            mMainChar = mTouchEntity;
            mState = SELECT;
            break;
        case SELECT:
        case DRAG:
            if (mMouseState == EMouseState::MOVE) {
                mState = Distance(mStartPos, mVisualTouchPos) < LeastDrag ? SELECT : DRAG;
            } else if (mMouseState == EMouseState::UP) {
                // A release without a drag gives no command. The mouse state is cleared so that
                // the same release is not handled again.
                mState = mState == DRAG ? Release() : CANCEL;
                mMouseState = EMouseState::IDLE;
            }
            break;
        case MOVE:
        case ATTACK:
        case CANCEL:
            // Reached one frame after the end, which gives the rings and markers one pass with the
            // outcome.
            mMouseState = EMouseState::IDLE;
            mState = IDLE;
            break;
    }
}

// Sends at most one command and returns the state that tells which. The screen edge is tested
// first, so it also takes back a drag that had snapped onto an enemy.
CTouchInput::ELogicControlState CTouchInput::Release() {
    if (IsAtScreenEdge(mMousePos)) {
        mIsTouchPosOutOfScreen = true;
        mOutOfScreenPos = mVisualTouchPos;
        return CANCEL;
    }
    if (!IsEntityAvailable(mMainChar)) return CANCEL;
    if (mTouchEntity) {
        // Attacking the target he already has would change nothing, so it counts as a cancel and
        // sends no command.
        const bool isNewTarget = mTouchEntity.Get() != mMainChar->GetTargetEntity();
        if (!mTouchEntity->IsAlive() || IsOurs(*mTouchEntity) || !isNewTarget) return CANCEL;
        mInputController.AddSelectTargetCommand(mMainChar->UDID(), mTouchEntity->UDID(),
                                                VORN::ETargetType::ENEMY);
        return ATTACK;
    }
    if (IsTouchOnHero()) return CANCEL;
    // The enemy under the forecast ring goes along with the move; 0 is sent when there is none.
    const uint16_t nextTarget = IsEntityAvailable(mForecastEnemy) ? mForecastEnemy->UDID() : 0;
    mInputController.AddSelectPointCommand(mMainChar->UDID(), mVisualTouchPos, nextTarget);
    return MOVE;
}
