/*
 * Runs a battle that is fought piece by piece. BeginPiece opens a piece, Fight moves the
 * simulation and lets the derived class judge at each tick, and that judgement calls WalkOn to
 * leave for the next piece or Finish to end the battle. After Finish the simulation runs on until
 * the last snapshot is taken, then the replay is handed over and the match ends. One timer serves
 * both the ticks and the pause before the walk.
 */
#include "match/modes/common/PiecesMode.h"

#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "match/CVORN.h"
#include "match/modes/common/MapPieces.h"
#include "match/replay/CReplayManager.h"

using VORN::EMatchPlaying;
using VORN::EMatchState;

namespace {

constexpr float SecondsBeforeWalk = 0.25f;

}  // namespace

PiecesMode::PiecesMode(std::optional<std::string> replayName, int pieceTimeMs, float tickSeconds)
    : mPieceTimeMs(pieceTimeMs), mReplayName(std::move(replayName)), mTickSeconds(tickSeconds) {}

PiecesMode::~PiecesMode() = default;

void PiecesMode::_UpdatePlaying(float dt) {
    switch (PlayingState) {
        case EMatchPlaying::Beginning: FrozenStep(); return BeginPiece();
        case EMatchPlaying::Playing: return Fight(dt);
        case EMatchPlaying::WaitToMove: return WaitToMove(dt);
        case EMatchPlaying::WaitToUploadReplay:
            CVORN::Instance()->FixedUpdate(dt);
            if (WaitForLastSnapshot(dt)) PlayingState = EMatchPlaying::UploadReplay;
            return;
        case EMatchPlaying::UploadReplay: return HandReplayOver();
        case EMatchPlaying::OnEndMatch: return EndMatch();
        default: return;
    }
}

void PiecesMode::BeginPiece() {
    PrepareField(mMap->Piece(CurrentPieceIndex), Defenders());
    // Piece time counts from here, so a long fight on one piece takes nothing from the next.
    mCurPieceBeginTime = CVORN::Instance()->GetSimulateTime();
    mTimerPlaying.SetCountDown(mTickSeconds);
    CReplayManager::Instance()->OnUpdateTimeEnable();
    PlayingState = EMatchPlaying::Playing;
}

void PiecesMode::Fight(float dt) {
    CVORN::Instance()->FixedUpdate(dt);
    mTimerPlaying.Update(dt);
    if (!mTimerPlaying.IsDone()) return;
    CurrentPieceTime = CVORN::Instance()->GetSimulateTime() - mCurPieceBeginTime;
    // Set before Tick, because WalkOn may set the same timer to its own pause, which would be lost
    // in the other order.
    mTimerPlaying.SetCountDown(mTickSeconds);
    Tick();
}

void PiecesMode::Tick() {
    UpdateUITime(mPieceTimeMs, CurrentPieceTime);
    UpdateEndPiece();
}

void PiecesMode::WalkOn() {
    TotalNodeTime += CurrentPieceTime;
    mTimerPlaying.SetCountDown(SecondsBeforeWalk);
    PlayingState = EMatchPlaying::WaitToMove;
}

void PiecesMode::Finish(bool won) {
    TotalNodeTime += CurrentPieceTime;
    Decide(won);
    PlayingState = EMatchPlaying::WaitToUploadReplay;
}

bool PiecesMode::_CheckTeamAttackDie() {
    // An empty list has nobody alive either, so it counts as a fallen team; the same holds for the
    // defenders.
    return std::ranges::none_of(CEntityManager::Instance()->OwnerCharacters, &CCharacter::IsAlive);
}

bool PiecesMode::_CheckTeamDefendDie() { return std::ranges::none_of(Defenders(), &CCharacter::IsAlive); }

void PiecesMode::WaitToMove(float dt) {
    FrozenStep();
    mTimerPlaying.Update(dt);
    if (mTimerPlaying.IsDone()) State = EMatchState::Moving;
}

void PiecesMode::HandReplayOver() {
    FrozenStep();
    if (!mReplayName) {
        KeepReplay();
    } else if (!UploadReplay(*mReplayName)) {
        // The state stays as it is, so the upload is asked again at the next step until it answers
        // true.
        return;
    }
    PlayingState = EMatchPlaying::OnEndMatch;
}

void PiecesMode::EndMatch() {
    FrozenStep();
    OnEndMatch(Defenders());
    SetSpeed(1);
    State = EMatchState::Ending;
}
