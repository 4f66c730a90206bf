/*
 * Keeps a character swinging at its target until the state is left. Entering shows the idle
 * animation and registers a delayed call of BeginNewAttack(), which picks a swing, sets the
 * animator's speed and schedules the swing's events with itself as the callback for the next
 * circle. Updates in between only refresh the speed and turn the model. Leaving has to cancel both
 * the first call and the events, or the chain would go on in another state.
 */
#include "battle/entities/controller/states/CCharacter_NormalAttack.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/controller/CAnimEventController.h"
#include "battle/entities/controller/CCharacterController.h"
#include "battle/skills/CAutoCastCompoment.h"
#include "core/CGameUtility.Random.h"
#include "core/CJobScheduler.h"
#include "engine/Numbers.h"
#include "engine/scene/Animator.h"

using enum VORN::EAnimState;

namespace {

constexpr int HeroFirstDelay = 100;  // milliseconds
constexpr float SmallestSpeedChange = 0.01f;

// ExitState() leaves all of these, whichever was shown last. An animation that SwitchAttack() can
// pick has to be listed here to be left.
constexpr VORN::EAnimState Swings[] = {NormalAttack_1, NormalAttack_2, ComboAttack,    PassiveSkill_1,
                                       PassiveSkill_2, PassiveSkill_3, PassiveSkill_4, PassiveSkill_5,
                                       PassiveSkill_6, PassiveSkill_7, PassiveSkill_8, PassiveSkill_9};

bool FollowsAttackSpeed(VORN::EAnimState state) {
    // The range test counts on PassiveSkill_1 to PassiveSkill_3 being declared in that order.
    return state == NormalAttack_1 || state == NormalAttack_2 ||
           (state >= PassiveSkill_1 && state <= PassiveSkill_3);
}

}  // namespace

void CCharacter_NormalAttack::EnterState() {
    mController.SetAnimState(Idle);
    mCharacter.SetTargetEntityFromUser(nullptr);
    const CCharacterData& stats = *mController.Data();
    const bool isHero = stats.GetCharacterType() == VORN::ECharacterType::Hero;
    const int delay = isHero ? HeroFirstDelay : engine::Round(stats.GetDelayAttackTime() * AttackSpeed());
    // The handle is kept so that ExitState() can cancel an attack that has not begun yet.
    mFirstAttack =
        CJobScheduler::Instance()->RegisterCallback(delay, {this, &CCharacter_NormalAttack::BeginNewAttack});
}

void CCharacter_NormalAttack::BeginNewAttack() {
    // The swing is chosen first, because UpdateAttackSpeed() reads the animation state that
    // SwitchAttack() sets.
    SwitchAttack();
    UpdateAttackSpeed();
    ClearEvents();
    // A delay of 900 at attack speed 1.5 gives a rest of 600. AttackSpeed() turns zero and below
    // into 1, so the division is defined.
    const int rest = engine::Round(mController.Data()->GetDelayAttackTime() / AttackSpeed());
    ScheduleEvents(mCurrentAnimState, rest, {this, &CCharacter_NormalAttack::BeginNewAttack});
}

// A skill that waits for its swing comes first; who is silenced loses it and repeats the last swing.
void CCharacter_NormalAttack::SwitchAttack() {
    const CAutoCastCompoment::AutoCastItem next = mCharacter.AutoCastComponent()->GetAutoCastItem();
    if (next.AutoCastType != VORN::EAutoCastType::Skill) {
        mCurrentAnimState =
            CGameUtility::LogicalRandomInRange(0, 10) % 2 == 1 ? NormalAttack_2 : NormalAttack_1;
    } else if (!mCharacter.IsSilent()) {
        mCurrentAnimState = static_cast<VORN::EAnimState>(next.AnimState);
    }
    mController.SetAnimState(mCurrentAnimState);
}

float CCharacter_NormalAttack::AttackSpeed() const {
    const float speed = mController.Data()->GetAttackSpeed();
    return speed > 0 ? speed : 1;
}

void CCharacter_NormalAttack::UpdateAttackSpeed() {
    engine::Animator* animator = mController.CharAnimator();
    const float baseTime = mController.Data()->GetBaseAttackTime();
    if (!animator || baseTime <= 0) return;
    // With a base time of 1.25 and an IAS of 40 this is (80 + 40) / 100 = 1.2. At attack speed 1.5
    // a normal attack then plays at 1.8, while a combo attack stays at 1.2.
    float speed = (100 / baseTime + mCharacter.GetIAS()) / 100;
    if (FollowsAttackSpeed(mController.GetAnimState())) speed *= AttackSpeed();
    speed = std::max(speed, CAnimEventController::SlowestSpeed);
    // This runs in every update, so tiny differences, such as 1.2 against 1.205, are not written
    // to the animator.
    if (std::abs(animator->speed - speed) >= SmallestSpeedChange) animator->speed = speed;
}

// Towers, and the guild's bosses.
bool CCharacter_NormalAttack::KeepsItsFacing() const {
    return mController.Data()->GetCharacterType() == VORN::ECharacterType::Tower ||
           mCharacter.Name().starts_with('b');
}

void CCharacter_NormalAttack::UpdateState(float dt) {
    UpdateAttackSpeed();
    const CEntity* target = mCharacter.GetTargetEntity();
    if (target && mController.isRotate && !KeepsItsFacing()) RotateToTarget(target->GetPosition(), dt);
}

void CCharacter_NormalAttack::ExitState() {
    CastUninterruptibleSkill();
    ClearEvents();
    CJobScheduler::Instance()->UnRegisterCallback(std::exchange(mFirstAttack, nullptr));
    // These flags live in the controller and outlast this state, so they are set back for whatever
    // comes next.
    mController.isRotate = true;
    mController.CanBreakAnim = true;
    for (const VORN::EAnimState swing : Swings) mController.ExitState(swing);
    // Otherwise the animations of the next state would play at the speed of the last swing.
    if (engine::Animator* animator = mController.CharAnimator()) animator->speed = 1;
}
