/*
 * Runs the scripted lessons of campaign battles. GetTutorialCampaign chooses and keeps the script,
 * SetExpectedAction notes what it waits for, and CheckAction compares reported orders with that
 * and moves the battle on. mCampaignMode is set along with a script and serves as the switch for
 * the other two.
 */
#include "tutorial/CTutorialManager.h"

#include "battle/entities/character/CCharacter.h"
#include "match/modes/campaign/CCampaignMode.h"
#include "model/campaign/ZCampaign.h"
#include "model/profile/ZUserProfile.h"
#include "tutorial/battle/BattleLesson.h"

using VORN::EAction;

namespace {

constexpr std::pair<int, BattleLesson::Maker*> Lessons[] = {
    {20001, MakeUltimateLesson},
    {20002, MakeMoveLesson},
    {20003, MakeTargetLesson},
    {20004, MakeHealerLesson},
    {CCampaignMode::FusionLessonNode, MakeFusionLesson},
};

bool IsFurthestNode(int nodeID) {
    const ZUserProfile* player = ZUserProfile::Instance();
    return player && player->Campaign().HighestNodeID == nodeID;
}

}  // namespace

CTutorialCampaign* CTutorialManager::GetTutorialCampaign(int nodeID, CCampaignMode& campaignMode,
                                                         CInputController* inputController) {
    // Destroys the former script before a new one is made, so a pointer returned earlier is no
    // longer valid.
    mScript = nullptr;
    for (const auto& [node, make] : Lessons) {
        // With 20003 as the highest node, a replay of 20002 gets no script.
        if (node == nodeID && inputController && IsFurthestNode(node))
            mScript = make(campaignMode, *inputController);
    }
    mCampaignMode = mScript ? &campaignMode : nullptr;
    mExpectedAction = EAction::NONE;
    // These are raw pointers into a battle and must not be carried into the next.
    mListUntie.clear();
    return mScript.get();
}

void CTutorialManager::SetExpectedAction(EAction action, uint16_t udid,
                                         std::span<CCharacter* const> listUntie) {
    if (!mCampaignMode) return;
    mExpectedAction = action;
    mExpectedUDID = udid;
    mListUntie.assign(listUntie.begin(), listUntie.end());
}

void CTutorialManager::CheckAction(EAction action, uint16_t udid) {
    if (!mCampaignMode || action != mExpectedAction) return;
    if (mExpectedUDID != 0 && udid != mExpectedUDID) return;
    BattleLesson::UnTieCharacters(std::exchange(mListUntie, {}));
    mCampaignMode->TutorialActionComplete();
    mTarget = nullptr;
    mExpectedAction = EAction::NONE;
    HideAll();
}

void CTutorialManager::SetTarget(CCharacter* target) { mTarget = target; }

bool CTutorialManager::CheckTargetDie() const { return mTarget && mTarget->IsDead(); }
