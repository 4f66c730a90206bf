#include "match/modes/campaign/CCampaignMode.h"

#include "battle/control/input/CInputController.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "match/CVORN.h"
#include "match/MatchRecords.h"
#include "match/hud/CPlayPanel.h"
#include "match/modes/campaign/CTutorialCampaign.h"
#include "match/modes/campaign/CampaignProgress.h"
#include "match/modes/campaign/PieceEnemies.h"
#include "match/modes/common/MapPieces.h"
#include "match/replay/CReplayManager.h"
#include "model/profile/ZUserProfile.h"
#include "tutorial/CTutorialManager.h"

using VORN::EMatchPlaying;
using VORN::EMatchState;

namespace {

constexpr float TickSeconds = 0.1f;
constexpr float SecondsBeforeWalk = 0.25f;
constexpr int FusionLessonPiece = 3;

// The checks of the mode take turns, so that no step pays for all of them.
enum class Check { None, Buffs, End, Field };
constexpr Check ChecksOfASecond[] = {Check::Buffs, Check::End,  Check::None, Check::None, Check::Field,
                                     Check::Buffs, Check::None, Check::None, Check::None, Check::Field};

// Everybody takes his step, but the clock stands still.
void FrozenStep() { CVORN::Instance()->FixedUpdate(0); }

void HideHints() {
    const ZUserProfile* player = ZUserProfile::Instance();
    if (player && player->IsTutorial()) CTutorialManager::Instance()->HideAll();
}

bool WantsToTeach(CTutorialCampaign& script) {
    return script.CheckUltimate() || script.CheckMove() || script.CheckTarget();
}

}  // namespace

void CCampaignMode::_UpdatePlaying(float dt) {
    switch (PlayingState) {
        case EMatchPlaying::Beginning: return BeginPiece();
        case EMatchPlaying::Playing: return Fight(dt);
        case EMatchPlaying::Tutorial: return HoldForLesson();
        case EMatchPlaying::WaitToMove: return WaitToMove(dt);
        case EMatchPlaying::WaitToUploadReplay: return WaitToUploadReplay(dt);
        case EMatchPlaying::UploadReplay: return HandReplayOver();
        case EMatchPlaying::OnEndMatch: return EndMatch();
        default: return;
    }
}

void CCampaignMode::BeginPiece() {
    FrozenStep();
    mEnemies = std::make_unique<PieceEnemies>(CurrentPieceIndex);
    PrepareField(mMap->Piece(CurrentPieceIndex), mEnemies->All());
    mEnemies->UpdateUIBoss();
    mCurPieceBeginTime = CVORN::Instance()->GetSimulateTime();
    mTimerPlaying.SetCountDown(TickSeconds);
    mCountTimerPlaying = 0;
    if (IsCrusade() && PlayPanel()) PlayPanel()->SetDropItem(false);
    CReplayManager::Instance()->OnUpdateTimeEnable();
    PlayingState = EMatchPlaying::Playing;
}

void CCampaignMode::Fight(float dt) {
    mIsPlaying = true;
    CVORN::Instance()->FixedUpdate(dt);
    mTimerPlaying.Update(dt);
    if (mTimerPlaying.IsDone()) Tick();
    OnUpdateItemDropEffect.Raise(CurrentPieceIndex);
    OnUpdateControl.Raise();
}

void CCampaignMode::Tick() {
    CurrentPieceTime = CVORN::Instance()->GetSimulateTime() - mCurPieceBeginTime;
    mTimerPlaying.SetCountDown(TickSeconds);
    switch (ChecksOfASecond[mCountTimerPlaying++ % std::size(ChecksOfASecond)]) {
        case Check::None: break;
        case Check::Buffs: mEnemies->UpdateBuff(CurrentPieceTime); break;
        case Check::End: UpdateEndPiece(); break;
        case Check::Field:
            UpdateUITime(PieceTimeMs(), CurrentPieceTime);
            mEnemies->UpdateAppearance(CurrentPieceTime);
            UpdateEndPiece();
            mEnemies->UpdateWarning(mZone);
            break;
    }
    if (PlayingState == EMatchPlaying::Playing && mTutorialCampaign && WantsToTeach(*mTutorialCampaign)) {
        mIsTutorialComplete = false;
        PlayingState = EMatchPlaying::Tutorial;
    }
}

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
    TotalNodeTime += CurrentPieceTime;
    if (!isLost) OnAutoCollectTreasure.Raise();
    if (mTutorialCampaign) mTutorialCampaign->OnEndPiece();

    if (isLost || CurrentPieceIndex >= LastPiece()) {
        Decide(!isLost);
        PlayingState = EMatchPlaying::WaitToUploadReplay;
    } else {
        mTimerPlaying.SetCountDown(SecondsBeforeWalk);
        PlayingState = EMatchPlaying::WaitToMove;
    }
}

bool CCampaignMode::_CheckPieceEndTime() const {
    return static_cast<float>(PieceTimeMs()) < CurrentPieceTime;
}

bool CCampaignMode::_CheckTeamAttackDie() {
    if (std::ranges::any_of(CEntityManager::Instance()->OwnerCharacters, &CCharacter::IsAlive)) return false;
    if (!IsTutorialFusion || CurrentPieceIndex != FusionLessonPiece) return true;
    mIsTutorialFusionShowTime = true;
    return false;
}

bool CCampaignMode::_CheckTeamDefendDie() {
    if (!mEnemies->AreAllDead()) return false;
    if (!IsTutorialFusion || !mIsTutorialFusionShowTime) return true;
    mIsTutorialFusionEndTime = true;
    return false;
}

void CCampaignMode::WaitToMove(float dt) {
    FrozenStep();
    HideHints();
    mTimerPlaying.Update(dt);
    if (mTimerPlaying.IsDone()) State = EMatchState::Moving;
}

void CCampaignMode::WaitToUploadReplay(float dt) {
    CVORN::Instance()->FixedUpdate(dt);
    SetSpeed(1);
    HideHints();
    if (WaitForLastSnapshot(dt)) PlayingState = EMatchPlaying::UploadReplay;
}

// Nobody else would watch a battle of the campaign.
void CCampaignMode::HandReplayOver() {
    FrozenStep();
    if (mGameMode == VORN::EGameMode::Campaign) {
        KeepReplay();
    } else if (!UploadReplay(mRecord->MatchID)) {
        return;
    }
    PlayingState = EMatchPlaying::OnEndMatch;
}

void CCampaignMode::EndMatch() {
    FrozenStep();
    OnEndMatch(mEnemies->All());
    SetSpeed(1);
    State = EMatchState::Ending;
}
