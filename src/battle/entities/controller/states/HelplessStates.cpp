/*
 * Runs the states in which a character cannot act: held in one animation, stunned or dead. A stun
 * may carry a flight, worked out from the stun's values on entering and followed step by step
 * until it completes. Death queues two paths, lying still and then sinking, and plays them one
 * after the other before the model is switched off; a revival is looked for first in each update.
 * Paths come from a shared factory and are handed back to it when they complete.
 */
#include "battle/entities/controller/states/HelplessStates.h"

#include "battle/buffs/CBuffManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/controller/CCharacterController.h"
#include "battle/rules/Ground.h"
#include "battle/rules/ParamReader.h"
#include "engine/Log.h"
#include "engine/scene/SceneObject.h"

using engine::Vector3;
using VORN::EAnimState;
using ZAnimationPath::ETrajectoryType;
using ZAnimationPath::TrajectoryData;

namespace {

constexpr float KnockBackDistance = 20, KnockBackSeconds = 0.25f, KnockBackHeight = 10;
constexpr float KnockUpSeconds = 1, KnockUpHeight = 50;
constexpr Vector3 KnockUpDrift{-1, 0, 0};

constexpr float LyingSeconds = 3;
constexpr float SinkingSeconds = 5, SinkingDepth = 50;

ZAnimationPath::ZTrajectoryPathFactory& Trajectories() {
    return *ZAnimationPath::ZTrajectoryPathFactory::Instance();
}

}  // namespace

void HeldState::EnterState() { mController.SetAnimState(mShown); }
void HeldState::ExitState() { mController.ExitState(mShown); }

void CCharacter_Stun::EnterState() {
    HeldState::EnterState();
    // Leaving the state does not end a flight, so one cut short by the last exit is handed back
    // here before a new one is made.
    if (mFlight) Trajectories().Return(mFlight);
    if (const std::optional<TrajectoryData> flight = AnimPath()) {
        mFlight = Trajectories().Create(ETrajectoryType::Throw, *flight);
        mFlight->Start();
    }
}

// Gives the path of the throw, or nothing when the victim stays where it is: without a "stuntype",
// for a kind other than KnockUp and Force, or for a Force whose caster is not there.
std::optional<TrajectoryData> CCharacter_Stun::AnimPath() const {
    const Params values = mCharacter.GetStunPhysicalValue();
    if (!values.contains("stuntype")) {
        const std::string fault = values.empty() ? "is null" : "doesn't contains key \"stuntype\"";
        engine::LogError("[CCharacter_Stun] AnimPath(). Values " + fault +
                         ". Character: " + mCharacter.Name());
        return std::nullopt;
    }
    auto kind = VORN::EStunPhysical::Stand;
    engine::Ref<CCharacter> caster;
    ParamReader(values).Need("stuntype", kind).May("Caster", caster);

    const Vector3 begin = mModel.Position();
    if (kind == VORN::EStunPhysical::KnockUp) {
        return TrajectoryData{begin, begin + KnockUpDrift, KnockUpSeconds, KnockUpHeight};
    }
    if (kind != VORN::EStunPhysical::Force || !caster) return std::nullopt;
    const Vector3 away = OnGround(mCharacter.GetPosition() - caster->GetPosition());
    // Only the direction depends on the caster. Whether it stands 5 or 40 units away, the victim
    // lands 20 units further off, a quarter of a second later.
    return TrajectoryData{begin, begin + engine::Normalized(away) * KnockBackDistance, KnockBackSeconds,
                          KnockBackHeight};
}

void CCharacter_Stun::UpdateState(float dt) {
    if (!mFlight) return;
    // The position is taken before the test for completion, so the last step still moves the
    // model, and before the path is given back.
    Vector3 position = mFlight->Calculate(dt);
    if (mFlight->IsComplete()) {
        position.y = 0;  // a narrow throw's curve ends in the air
        Trajectories().Return(mFlight);
    }
    mModel.SetPosition(position);
}

void CCharacter_Die::EnterState() {
    const Vector3 place = mModel.Position();
    mForce = nullptr;
    // The same object serves every death of this character, so paths left from an earlier one must
    // go.
    mNextForces.clear();
    mNextForces.push_back(Trajectories().Create(ETrajectoryType::Zero, {place, place, LyingSeconds}));
    // Sinks 50 units in 5 seconds, 10 a second, after the 3 seconds of lying: the body is gone
    // about 8 seconds after death.
    mNextForces.push_back(Trajectories().Create(ETrajectoryType::Linear,
                                                {place, place - mModel.Up() * SinkingDepth, SinkingSeconds}));
    // One dies only once: the pause before the events come again never ends.
    Play(EAnimState::Die, std::numeric_limits<int>::max());
}

void CCharacter_Die::UpdateState(float dt) {
    if (mCharacter.IsRevival()) {
        Revive();
    } else {
        Sink(dt);
    }
}

// The revival flag stands until ExitState() clears it, so another update before then runs all of
// this again. Its steps have to bear repeating.
void CCharacter_Die::Revive() {
    mController.SetFSMState(0);
    mCharacter.SetTargetType(VORN::ETargetType::None);
    mCharacter.SetTargetEntity(nullptr);
    mCharacter.SetTargetEntityFromUser(nullptr);
    mCharacter.SetTargetPoint(mCharacter.GetPosition());
    // Health that the revival has already given is kept; only one who is still dead gets a single
    // point.
    if (mCharacter.IsDead()) mCharacter.SetHealth(1);

    using enum VORN::EStatus;
    // A status that is not in this list outlasts the revival.
    for (const VORN::EStatus status : {Stun, Freeze, Sleep, Disarm, Tie, Silent, Cursed, Burning, Slow,
                                       Poison, Chill, Weaken, Blind, Charm, Mark}) {
        mCharacter.CleanStatus(status);
    }
    mCharacter.BuffManager()->ReturnPassiveBuffs();
}

void CCharacter_Die::Sink(float dt) {
    if (!mForce) {
        if (mNextForces.empty()) return mModel.SetActive(false);
        mForce = std::move(mNextForces.front());
        mNextForces.pop_front();
        mForce->Start();
    }
    // The step that finds a path complete does not move the model; the next path starts with the
    // step after it.
    if (mForce->IsComplete()) {
        Trajectories().Return(mForce);
    } else {
        mModel.SetPosition(mForce->Calculate(dt));
    }
}

void CCharacter_Die::ExitState() {
    // Sink() may have switched the model off already.
    mModel.SetActive(true);
    Stop(EAnimState::Die);
    // With the flag left on, the next death would be undone in its first update.
    mCharacter.SetRevival(false);
}
