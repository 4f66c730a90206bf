/*
 * Turns the hand that a lesson shows into taps and drags of the player. FollowTheHand decides
 * whether to act, Obey tells a tap on the interface from a drag in the battle, and Swipe finds out
 * both ends of the drag.
 */
#include "support/Pupil.h"

#include "battle/control/input/TouchIndicators.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "match/CMatchManager.h"
#include "presentation/pools/CPoolerObjectParticle.h"
#include "support/Finger.h"
#include "support/Player.h"
#include "support/Sight.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/widgets/CUxFollow.h"

using engine::Vector3;

namespace {

constexpr float ReadingSeconds = 5;

const CCharacter& HeroNearest(Vector3 place) {
    const auto distance = [place](const CCharacter* hero) { return Distance(hero->GetPosition(), place); };
    return *std::ranges::min(CEntityManager::Instance()->OwnerHeroes, {}, distance);
}

Vector3 GoldenRing() {
    for (const auto* effect : Sight::AllShown<CPoolerObjectParticle>()) {
        if (effect->ParticleInfo.ID == TouchParticles::Chosen) return effect->Owner()->Position();
    }
    throw std::runtime_error("no ring shows where to drag");
}

}  // namespace

void Pupil::FollowTheHand() {
    const CUxFollow* hand = CUxManager::FollowUI();
    // Stores whether the hand is shown now and gets back whether it was at the last call. Outside
    // a tutorial stop he thus obeys once for each appearance, but during one at every call.
    const bool isNew = !std::exchange(mIsPointedAt, hand && hand->Owner()->IsActive());
    if (mIsPointedAt && (isNew || CMatchManager::IsTutorial())) Obey();
}

void Pupil::Obey() {
    const CUxFollow& hand = *CUxManager::FollowUI();
    if (hand.Type != CUxFollow::TypeFollow::TypeUI) return Swipe(*hand.Oject3D);
    if (CMatchManager::IsTutorial()) mPlayer.Wait(ReadingSeconds);
    mPlayer.Wait(0.4f).Picture("tap").Tap(hand.ObjectUI->Name());
}

void Pupil::Swipe(const engine::SceneObject& hand) {
    const Vector3 ring = GoldenRing();
    // While he reads he sees where the hand sets out, again and again.
    Vector3 start = hand.Position();
    const double end = mPlayer.clock.seconds + ReadingSeconds;
    while (CMatchManager::IsTutorial() && mPlayer.clock.seconds < end) {
        mPlayer.Step();
        // The hand moves between hero and ring, so its farthest place from the ring is taken as
        // the start. If it is seen at distances 3, 5 and 1, the place at 5 stays.
        if (Distance(hand.Position(), ring) > Distance(start, ring)) start = hand.Position();
    }
    const CCharacter& hero = HeroNearest(start);
    // The finger steps the game through the player, so clock and frames stay together.
    Finger finger([this] { mPlayer.Step(); });
    mPlayer.Wait(0.4f).Picture("swipe");
    finger.Touch(hero).DragTo(ring);
    mPlayer.Wait(0.3f).Picture("drag");
    finger.Lift();
    mPlayer.Wait(0.1f);
    if (CMatchManager::IsTutorial()) throw std::runtime_error("the drag does not end the lesson");
}
