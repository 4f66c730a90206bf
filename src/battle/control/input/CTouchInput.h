#pragma once

#include "battle/control/input/TouchIndicators.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

class CEntity;
class CInputController;
namespace engine {
class Collider;
struct Ray;
}  // namespace engine

// The player puts a finger on one of his heroes, drags, and lets go: over open ground the hero is sent there,
// over an enemy he attacks it. Rings and markers show what the gesture will do. A gesture begins only while
// the side has a move left.
class CTouchInput {
public:
    // DOWN and UP in the frame of the press and the release, MOVE in between.
    enum class EMouseState : uint8_t { IDLE, DOWN, MOVE, UP };
    // A hero is touched, and dragged from. The last three are how it ends, and last one frame.
    enum class ELogicControlState : uint8_t { IDLE, SELECT, DRAG, MOVE, ATTACK, CANCEL };

    // So near to another character the touch point is pushed away or, when it has come to this share of its
    // last distance, snaps onto an enemy.
    static constexpr float COLLISION_RANGE = 50;
    static constexpr float SNAP_DISTANCE_FACTOR = 0.7f;
    // The size of a ring's particles by its radius, and that of the target circle and the move marker.
    static constexpr float CIRCLE_SCALE_FACTOR = 4.5f;
    static constexpr float DEFAULT_INDICATOR_SIZE = 100;
    // The share of a character's radius at which the path line begins and ends.
    static constexpr float DIRECIONAL_LINE_POS_FACTOR = 0.25f;
    // The seconds in which the target circle slides onto an enemy.
    static constexpr float TRANSITION_TIME = 0.2f;

    explicit CTouchInput(CInputController& controller);

    // Once a frame.
    void Update(float dt);
    // Takes a hero's move marker away, for a battle in which his arrival is not seen here.
    void ProcessHideMarkerMP(const CEntity& entity) { HideMarkerVisualizationByEntity(entity); }

    // Stays the same until the next hero is touched.
    CCharacter* MainSelectedCharEntity() const { return mMainChar.Get(); }
    bool IsColliding() const { return mIsColliding; }
    bool IsAutoSnapping() const { return mIsAutoSnapping; }
    // The target circle flies back to the hero; it slides onto an enemy.
    bool IsTouchPosOutOfScreen() const { return mIsTouchPosOutOfScreen; }
    bool DoAnimatedDirectionalCircle() const { return mIsSliding; }
    bool IsStackCountAvailable() const;
    bool IsCommandCooldownFullyCharged() const;

    // Richer looks of a drag, for whoever calls them behind Update: a line from the hero to the finger; his
    // ring points at it; the rings of the other heroes fade as it moves away.
    void UpdateDirectionalLine();
    void RotateMainCharVisualization();
    void ProcessFadeReadyChar();

private:
    using Character = engine::Ref<CCharacter>;
    using Anchor = engine::Ref<engine::SceneObject>;
    using enum ELogicControlState;

    // Where a hero was sent. It glides there from where the finger let go.
    struct Marker {
        TouchIndicator effect;
        Anchor anchor;
        engine::Vector3 goal;
    };

    static bool IsEntityAvailable(const Character& entity);
    bool IsHolding() const { return mState == SELECT || mState == DRAG; }
    bool IsDraggingHero() const { return mState == DRAG && IsEntityAvailable(mMainChar); }
    bool IsSnapped() const { return mIsColliding && mIsAutoSnapping; }
    // The circle has an enemy to slide onto.
    bool CanSlide() const { return IsDraggingHero() && IsEntityAvailable(mAnimatedEntity); }
    bool IsOurs(const CEntity& entity) const;
    // The finger has not left the hero's own place.
    bool IsTouchOnHero() const;
    Anchor MakeAnchor(std::string name) const;
    void Reset();

    // The touch point and the gesture.
    void UpdateMouseState();
    void UpdateInput();
    void ProcessTouchInput();
    void RaiseBodies();
    CCharacter* PickOwnCharacter(const engine::Ray& ray) const;
    void CorrectTouchPosition();
    void SnapDirectionalCirclePosition();
    void ProcessAutoSnapTarget();
    void CheckAutoSnapCondition(CCharacter& other);
    void AutoSnapEnemy(CCharacter& enemy);
    void FindLogicTouchPos(const CCharacter& other);
    void CaptureAnimatedEntity();
    void UpdateVisualTouchPos();
    void UpdateNodePosList();
    void ProcessLogicalState();
    ELogicControlState Release();
    engine::Vector3 NodeOfTouch() const;

    // The rings under characters.
    void UpdateMainLogic(float dt);
    void UpdateReadyCharacterIndicator();
    void HideReadyCharVisualization();
    void UpdateSelectedMainCharIndicator();
    void HideMainCharVisualization();
    void UpdateEnemyIndicator();
    void ShowEnemyCharVisualization();
    void HideEnemyCharVisualization();
    void UpdateUserForecastAttackIndicator();
    void ProcessHideUserForecastAttack();
    void ProcessShowUserForecastAttack();
    CCharacter* SearchForNearestCharacter() const;
    // None hides the ring.
    void Forecast(CCharacter* enemy);

    // The target circle, the markers and the line.
    void UpdateDirectionalCircle(float dt);
    void MoveDirectionalCircle(engine::Vector3 place);
    void ShowDirectionalCircleVisualization();
    void ProcessHideOutOfScreenDirectionalCircle();
    void ProcessShowOutOfScreenDirectionalCircle(float dt);
    void ProcessShowAnimatedDirectionalCircle(float dt);
    void ProcessHideAnimatedDirectionalCircle();
    void ProcessHideFadeEnemyChar();
    void ProcessShowFadeEnemyChar();
    void UpdateMarkerStatus(float dt);
    void ProcessHideMarker();
    void ProcessShowMarker();
    void ProcessShowAnimatedMarker(float dt);
    void HideMarkerVisualization();
    void HideMarkerVisualizationByEntity(const CEntity& entity);
    void ShowDirectionalLineVisualization(std::string_view lineColor, engine::Vector3 goal,
                                          engine::Vector3 end, float roomAtEnd);
    void HideDirectionalLineVisualization();

    CInputController& mInputController;
    EMouseState mMouseState = EMouseState::IDLE;
    ELogicControlState mState = IDLE;

    Character mTouchEntity;  // under the finger: one's own before a gesture, a snapped enemy in a drag
    Character mMainChar;
    Character mEnemyTarget;     // has the aim ring
    Character mForecastEnemy;   // whom a move would make the hero's target
    Character mAnimatedEntity;  // onto whom the circle slides

    engine::Vector2 mMousePos;
    engine::Vector3 mVisualTouchPos;                 // as it is shown
    engine::Vector3 mLogicTouchPos;                  // kept out of other characters
    engine::Vector3 mPreviousTouchPos;               // the same a frame ago
    engine::Vector3 mStartPos, mLastVisualTouchPos;  // at the press, and at the release
    engine::Vector3 mAnimatedPos;                    // where the slide began
    engine::Vector3 mOutOfScreenPos;                 // of the circle that flies back
    engine::Ref<engine::Collider> mMainMapCollider;
    std::map<uint16_t, engine::Ref<engine::Collider>> mBodies;  // of enemies, by UDID
    std::shared_ptr<std::vector<engine::Vector3>> mNodePosList;  // the way to the finger
    bool mIsColliding = false;
    bool mIsAutoSnapping = false;
    bool mIsSliding = false;
    bool mIsTouchPosOutOfScreen = false;
    bool mHasLeftForForecast = false;  // the hero has been sent off since the forecast ring appeared
    float mTransitionTimer = 0;
    float mLastDistance = 0, mFadeRatio = 0;  // of the other heroes' rings

    // By UDID.
    std::map<uint16_t, TouchIndicator> mReadyRings;
    std::map<uint16_t, Marker> mMarkers;
    TouchIndicator mMainCharRing, mAimRing, mFadingAimRing, mForecastRing, mDirectionalCircle;
    TouchOutline mMainCharOutline, mEnemyOutline;
    engine::Ref<engine::SceneObject> mDirectionalLine;
    std::string mLineColor;
    Anchor mVisualTouchControl, mCircleAnchor, mEndTrans, mStartTrans;
};
