/*
 * Shows and hides whatever directs the player's eye: overlay scenes, the pointer shared through
 * CUxManager, and the hand, ring and gauge mark of a swipe. The overlay, the hand and the gauge
 * mark are switched off and kept for the next use, whereas the ring goes back to its pool. HideAll
 * ends everything that the other methods have begun.
 */
#include "tutorial/CTutorialManager.h"

#include "battle/control/input/TouchIndicators.h"
#include "core/ZLog.h"
#include "engine/scene/Animator.h"
#include "engine/scene/Tween.h"
#include "engine/templates/Template.h"
#include "engine/world/Camera.h"
#include "match/CMatchManager.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/BuildPrefab.h"
#include "presentation/audio/Narration.h"
#include "presentation/pools/CPoolerManager.h"
#include "tutorial/CTutorialComponent.h"
#include "tutorial/menus/Spotlight.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/widgets/CUxFollow.h"

using engine::SceneObject;
using engine::Vector3;

namespace {

// Units of the field a second.
constexpr float SwipeSpeed = 125;

SceneObject* BuildOverlay(std::string_view name, SceneObject& parent) {
    // Spotlight has the first say; the prefab is for names that it builds nothing for.
    if (SceneObject* lesson = Spotlight::Build(name, parent)) return lesson;
    return BuildNamedPrefab("Prefabs/Tutorials/", name, &parent);
}

SceneObject* FindControl(std::string_view name) {
    const CUxManager* screens = CUxManager::Existing();
    return screens ? screens->GetUxObjectByName(name) : nullptr;
}

bool IsInLobby() {
    const CUxManager* screens = CUxManager::Existing();
    return screens && screens->GetCurrentUxScene()->Name == "MainMenuScene";
}

// The pointer taps while it rests on a control.
void ShowPointer(CUxFollow& pointer, CUxFollow::TypeFollow type) {
    pointer.Type = type;
    if (const auto hand = engine::May<engine::Animator>(pointer.Owner()->Child(0), ""))
        hand->SetEnabled(type == CUxFollow::TypeFollow::TypeUI);
    pointer.Owner()->SetActive(true);
}

// None hides the pointer.
void PointAt(SceneObject* control) {
    CUxFollow* pointer = CUxManager::FollowUI();
    if (!pointer) return;
    // A control that FindControl does not find ends here too, so the pointer vanishes instead of
    // staying on the previous one.
    if (!control) return pointer->Owner()->SetActive(false);
    pointer->ObjectUI = control;
    ShowPointer(*pointer, CUxFollow::TypeFollow::TypeUI);
}

}  // namespace

void CTutorialManager::ShowTutorialScene(SceneObject* parent, std::string_view name) {
    ZCore::ZLog::Log(ZCore::ZLog::LOG_FUNCTION, name);
    // Comes before the checks, so that a missing parent or an unknown name leaves no old overlay
    // on the screen.
    HideTutorial();
    if (!parent) return;
    mTutorialScene = parent->FindChild(name);
    if (!mTutorialScene) mTutorialScene = BuildOverlay(name, *parent);
    if (!mTutorialScene) return;
    if (IsInLobby()) mTutorialScene->GetOrAdd<CTutorialComponent>();
    mTutorialScene->SetActive(true);
    Narrate(name);
}

void CTutorialManager::HideTutorial() {
    if (mTutorialScene) mTutorialScene->SetActive(false);
}

// HideTutorial keeps the reference, so the overlay's active state has to be asked as well.
bool CTutorialManager::IsShowTutorial() const { return mTutorialScene && mTutorialScene->IsActive(); }

int& CTutorialManager::TapsOn(std::string_view overlay) {
    const ZUserProfile* player = ZUserProfile::Instance();
    const int progress = player ? player->Tutorial() : 0;
    // The exchange stores the present progress and yields the former one. When they differ, say 3
    // and 4, the taps of every overlay are forgotten, not just those of this one.
    if (std::exchange(mProgressOfTaps, progress) != progress) mTaps.clear();
    // An overlay asked for the first time starts at 0. The reference holds until the counts are
    // next cleared.
    return mTaps[std::string(overlay)];
}

void CTutorialManager::ShowUltimatePosition(int slot) {
    PointAt(slot >= 1 && slot <= 3 ? FindControl("SkillV2_" + engine::ToText(slot)) : nullptr);
}

void CTutorialManager::ShowCombinationPosition(int slot) {
    PointAt(slot == 1 || slot == 2 ? FindControl("Skill_Combination") : nullptr);
}

void CTutorialManager::ShowSwipeDirection(Vector3 from, Vector3 to) {
    if (!mDummyHand) mDummyHand = SceneObject::Create("TutorialDummyPos");
    mDummyHand->SetActive(true);
    mDummyHand->SetPosition(from);
    // The time grows with the distance: 250 units at 125 a second take 2 seconds. The hand must
    // already stand at `from`, as the move is given its end alone.
    engine::Tween::Move(*mDummyHand, to,
                        {.seconds = Distance(from, to) / SwipeSpeed, .repeat = engine::Repeat::FromStart});
    if (CUxFollow* pointer = CUxManager::FollowUI()) {
        pointer->MainCamera = engine::Camera::Main();
        pointer->UICamera = CMatchManager::UICamera();
        pointer->Oject3D = mDummyHand;
        ShowPointer(*pointer, CUxFollow::TypeFollow::Type3D);
    }
    // The ring is taken from the pool once, and later swipes just move it. The pool may yield
    // none, hence the test that follows.
    if (!mTargetEffect)
        mTargetEffect = CPoolerManager::Instance()->UseParticle(to, TouchParticles::Chosen, 0, nullptr);
    if (mTargetEffect) mTargetEffect->SetPosition(to);
    PlaceCooldownMarker();
}

void CTutorialManager::PlaceCooldownMarker() {
    SceneObject* gauge = FindControl("Command");
    if (!mCooldownEffect && gauge) mCooldownEffect = BuildOverlay("Tut_Cooldown", *gauge);
    if (mCooldownEffect) mCooldownEffect->SetActive(true);
}

void CTutorialManager::HideAll() {
    HideTutorial();
    PointAt(nullptr);
    if (mDummyHand) {
        engine::Tween::StopAll(*mDummyHand);
        mDummyHand->SetActive(false);
    }
    // The member is emptied as the ring is returned, so the next swipe takes a new one and does
    // not move a ring that the pool may have lent elsewhere.
    if (mTargetEffect) CPoolerManager::Instance()->Return(std::exchange(mTargetEffect, nullptr));
    if (mCooldownEffect) mCooldownEffect->SetActive(false);
}
