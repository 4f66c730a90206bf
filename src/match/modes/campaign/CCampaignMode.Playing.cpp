/*
 * Runs the fight on one piece, from its first tick until it is won, lost or held by a lesson. Each
 * step goes through _UpdatePlaying(), which lets the base class advance the fight and then raises
 * the events for drops and input. The periodic checks are spread over the ticks, and those that
 * look for the end lead either to the next walk or to the end of the battle. A lesson freezes the
 * fight by switching PlayingState, and HoldForLesson() switches it back.
 */
#include "match/modes/campaign/CCampaignMode.h"

#include "battle/control/input/CInputController.h"
#include "match/hud/CPlayPanel.h"
#include "match/modes/campaign/CTutorialCampaign.h"
#include "match/modes/campaign/CampaignProgress.h"
#include "match/modes/campaign/PieceEnemies.h"
#include "model/profile/ZUserProfile.h"
#include "tutorial/CTutorialManager.h"

using VORN::EMatchPlaying;

namespace {

constexpr int FusionLessonPiece = 3;

// The checks of the mode take turns, so that no step pays for all of them.
enum class Check { None, Buffs, End, Field };
// Indexed by the tick count modulo ten, which at 0.1 seconds a tick is one second. Field looks for
// the end as well, so the end is checked on ticks 1, 4 and 9, and a fallen side may go unnoticed
// for up to half a second.
constexpr Check ChecksOfASecond[] = {Check::Buffs, Check::End,  Check::None, Check::None, Check::Field,
                                     Check::Buffs, Check::None, Check::None, Check::None, Check::Field};

void HideHints() {
    const ZUserProfile* player = ZUserProfile::Instance();
    if (player && player->IsTutorial()) CTutorialManager::Instance()->HideAll();
}

// Stops at the first check that wants to teach, so the later ones are not asked on that tick.
bool WantsToTeach(CTutorialCampaign& script) {
    return script.CheckUltimate() || script.CheckMove() || script.CheckTarget();
}

}  // namespace

void CCampaignMode::_UpdatePlaying(float dt) {
    // The state is copied because the base step may change it. What follows belongs to the state
    // in which the step began, so enemies who fell in the final step of a piece still drop their
    // things.
    const EMatchPlaying state = PlayingState;
    mIsPlaying = state == EMatchPlaying::Playing || state == EMatchPlaying::Tutorial;
    if (state == EMatchPlaying::Tutorial) return HoldForLesson();

    PiecesMode::_UpdatePlaying(dt);
    if (state == EMatchPlaying::Playing) {
        OnUpdateItemDropEffect.Raise(CurrentPieceIndex);
        OnUpdateControl.Raise();
    } else if (state == EMatchPlaying::WaitToMove || state == EMatchPlaying::WaitToUploadReplay) {
        HideHints();
        if (state == EMatchPlaying::WaitToUploadReplay) SetSpeed(1);
    }
}

// The enemies of the new piece replace the old ones before the base class begins, because
// Defenders() and the end checks read mEnemies. Resetting the count starts every piece with the
// buff check.
void CCampaignMode::BeginPiece() {
    mEnemies = std::make_unique<PieceEnemies>(CurrentPieceIndex);
    PiecesMode::BeginPiece();
    mEnemies->UpdateUIBoss();
    mCountTimerPlaying = 0;
    if (IsCrusade() && PlayPanel()) PlayPanel()->SetDropItem(false);
}

void CCampaignMode::Tick() {
    switch (ChecksOfASecond[mCountTimerPlaying++ % std::size(ChecksOfASecond)]) {
        case Check::None: break;
        case Check::Buffs: mEnemies->UpdateBuff(CurrentPieceTime); break;
        case Check::End: UpdateEndPiece(); break;
        case Check::Field:
            UpdateUITime(mPieceTimeMs, CurrentPieceTime);
            mEnemies->UpdateAppearance(CurrentPieceTime);
            UpdateEndPiece();
            mEnemies->UpdateWarning(mZone);
            break;
    }
    // PlayingState is read again here, as an end found above may already have changed it. The
    // completion flag is cleared on entering, or an action done earlier would end the lesson at
    // once.
    if (PlayingState == EMatchPlaying::Playing && mTutorialCampaign && WantsToTeach(*mTutorialCampaign)) {
        mIsTutorialComplete = false;
        PlayingState = EMatchPlaying::Tutorial;
    }
}

// Called instead of the normal step, so neither the piece's checks nor the drop events run
// meanwhile. The lesson ends when its target is dead or TutorialActionComplete() was called; the
// casting condition is then lifted before the fight goes on.
void CCampaignMode::HoldForLesson() {
    mIsPlaying = true;
    FrozenStep();
    if (!CTutorialManager::Instance()->CheckTargetDie() && !mIsTutorialComplete) return;
    if (mInputController) mInputController->SetTutorialCastSkillCondition(false, 0);
    mIsTutorialComplete = false;
    PlayingState = EMatchPlaying::Playing;
    CampaignProgress::ReportLearntLesson();
}

// When both sides fall together, the piece is lost.
void CCampaignMode::UpdateEndPiece() {
    const bool isLost = _CheckPieceEndTime() || _CheckTeamAttackDie();
    if (!isLost && !_CheckTeamDefendDie()) return;
    // Must come before the mode moves on: the handler reads CurrentPieceIndex to find the enemies
    // who fell last.
    if (!isLost) OnAutoCollectTreasure.Raise();
    if (mTutorialCampaign) mTutorialCampaign->OnEndPiece();
    isLost || CurrentPieceIndex >= LastPiece() ? Finish(!isLost) : WalkOn();
}

// In the fusion lesson the team's fall on this piece does not lose the battle but sets the flag
// that the script can read. Once IsTutorialFusion is cleared, the base class's answer counts
// again.
bool CCampaignMode::_CheckTeamAttackDie() {
    if (!PiecesMode::_CheckTeamAttackDie()) return false;
    if (!IsTutorialFusion || CurrentPieceIndex != FusionLessonPiece) return true;
    mIsTutorialFusionShowTime = true;
    return false;
}

// After the team's fall in the lesson, clearing the enemies sets the second flag and leaves the
// piece open. If the team never fell, the piece is won as usual.
bool CCampaignMode::_CheckTeamDefendDie() {
    if (!mEnemies->AreAllDead()) return false;
    if (!IsTutorialFusion || !mIsTutorialFusionShowTime) return true;
    mIsTutorialFusionEndTime = true;
    return false;
}
