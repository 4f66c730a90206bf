/*
 * Leads the player's team onto one piece of a map through a chain of stages. Step runs the work of
 * the present stage once, and what that work returns is the stage of the next call, until Done.
 * The first walk skips the recall and the gathering. The derived class sets the targets and names
 * the leader, while this class watches positions and timers. mTimerMoving serves several stages,
 * so a stage sets it anew before it hands over to one that waits on it.
 */
#include "match/modes/common/PieceWalk.h"

#include "battle/control/input/CInputController.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/controller/CSpecialCharEffectCompoment.h"
#include "engine/scene/SceneObject.h"
#include "match/BattleCameras.h"
#include "match/CGameplayConfig.h"
#include "match/CMatchManager.h"
#include "match/modes/common/MapPieces.h"
#include "tables/CDataManager.h"

using engine::Vector3;

namespace {

constexpr float CloseEnough = 20;
constexpr float FollowSeconds = 1;
// The longest that each stage of the walk may take.
constexpr float ApproachSeconds = 10, EnterSeconds = 3, SettleSeconds = 0.2f;

}  // namespace

PieceWalk::PieceWalk(const MapPieces& map, int pieceIndex, bool isFirst, CInputController* hand,
                     Measures measures, engine::Callback<> entered)
    : mMap(map),
      mPiece(pieceIndex),
      mIsFirst(isFirst),
      mHand(hand),
      mMeasures(measures),
      mEntered(std::move(entered)) {}

PieceWalk::~PieceWalk() = default;

std::vector<CCharacter*> PieceWalk::Walkers() {
    // This is a copy, so taking out the dead and the confined leaves the manager's own list whole.
    std::vector<CCharacter*> walkers = CEntityManager::Instance()->OwnerCharacters;
    std::erase_if(walkers, [](const CCharacter* one) { return !one->IsAlive() || one->IsConfine(); });
    return walkers;
}

void PieceWalk::OnEndPiece() {
    for (CCharacter* character : CEntityManager::Instance()->OwnerCharacters) character->OnTriggerEndPiece();
}

void PieceWalk::OnIntoPiece() {
    for (CCharacter* character : CEntityManager::Instance()->OwnerCharacters) character->OnTriggerIntoPiece();
}

void PieceWalk::Reveal() {
    mMap.Piece(mPiece).Show();
    // Link n - 1 leads to piece n: on entering piece 3, link 2 appears with it.
    mMap.Link(mPiece - 1).Show();
}

bool PieceWalk::Step(float dt) {
    mStage = Work(dt);
    return mStage == Stage::Done;
}

PieceWalk::Stage PieceWalk::Work(float dt) {
    switch (mStage) {
        case Stage::EndPiece:
            if (!mIsFirst) OnEndPiece();
            return Stage::Reveal;
        case Stage::Reveal:
            if (CSpecialCharEffectCompoment* cinematic =
                    mHand ? mHand->SpecialCharEffectComponent() : nullptr) {
                cinematic->ResetOccupiedParticle();
                cinematic->ResetAll();
            }
            Reveal();
            return mIsFirst ? Stage::Rest : Stage::Recall;
        case Stage::Recall: return Recall();
        case Stage::Gather: return Gather(dt);
        case Stage::Rest:
            if (!Rest()) return Stage::Rest;
            Appear();
            return Stage::SetOut;
        case Stage::SetOut: return SetOut();
        case Stage::Approach: return Approach(dt);
        case Stage::Enter: return Enter(dt);
        case Stage::Settle: return Settle(dt);
        case Stage::Done: break;
    }
    return Stage::Done;
}

PieceWalk::Stage PieceWalk::Recall() {
    // Filled before MoveToRecallZone runs, so that the derived class can use it. A longest way of
    // 400 units at 0.005 seconds a unit, say, gives the gathering 2 seconds.
    mWalkers = Walkers();
    const float longestWay = MoveToRecallZone();
    mTimerMoving.SetCountDown(longestWay * mMeasures.gatherSeconds);
    mTimerEventLink.SetCountDown(longestWay * mMeasures.linkSeconds);
    return Stage::Gather;
}

PieceWalk::Stage PieceWalk::Gather(float dt) {
    // The link comes before the check that ends the gathering, so it still opens when both timers
    // run out in the same step.
    mTimerEventLink.Update(dt);
    if (mTimerEventLink.IsJustDone()) mMap.OpenLink(mPiece - 1);
    mTimerMoving.Update(dt);
    if (mTimerMoving.IsDone()) return Stage::Rest;
    for (CCharacter* walker : mWalkers) {
        // The gathering ends by the clock and not by arrival; whoever is near enough gets the spot
        // he stands on as his target.
        if (Distance(walker->GetPosition(), walker->GetTargetPoint()) <= CloseEnough)
            walker->SetTargetPoint(walker->GetPosition());
    }
    return Stage::Gather;
}

PieceWalk::Stage PieceWalk::SetOut() {
    mTimerMoving.SetCountDown(ApproachSeconds);
    mLeadChar = MoveToNextPiece();
    return Stage::Approach;
}

// Without a leader any x counts as reached, so the walk does not wait for one.
bool PieceWalk::HasReached(float x) const { return !mLeadChar || mLeadChar->GetPosition().x >= x; }

PieceWalk::Stage PieceWalk::Approach(float dt) {
    const engine::SceneObject* piece = mMap.Piece(mPiece);
    // The edge lies half a width before the piece's position: at x 2000 with a width of 1000 the
    // leader crosses at 1500. A piece that the scene lacks is entered at once.
    if (!piece || !HasReached(piece->Position().x - static_cast<float>(mMeasures.pieceWidth / 2))) {
        mTimerMoving.Update(dt);
        if (!mTimerMoving.IsDone()) return Stage::Approach;
        // Something holds the leader, and the player cannot even pause.
        for (CCharacter* walker : mWalkers) walker->SetPosition(walker->GetTargetPoint());
    }
    mEntered();
    OnCrossing();
    CMatchManager::Cameras()->Move(CameraOver(mPiece), mPiece == 1 ? 0 : FollowSeconds);
    mMap._LoadEnviromentForPiece(mPiece);
    mTimerMoving.SetCountDown(EnterSeconds);
    return Stage::Enter;
}

PieceWalk::Stage PieceWalk::Enter(float dt) {
    mTimerMoving.Update(dt);
    if (!HasReached(StartingPoint()) && !mTimerMoving.IsDone()) return Stage::Enter;
    mTimerMoving.SetCountDown(SettleSeconds);
    return Stage::Settle;
}

PieceWalk::Stage PieceWalk::Settle(float dt) {
    mTimerMoving.Update(dt);
    if (!mTimerMoving.IsDone()) return Stage::Settle;
    // The old piece and its link stay until here, after the leader's walk in has ended.
    mMap.Piece(mPiece - 1).Hide();
    mMap.Link(mPiece - 1).Hide();
    OnIntoPiece();
    return Stage::Done;
}

Vector3 PieceWalk::CameraOver(int piece) const {
    const auto config = CDataManager::Instance()->GameplayConfig();
    if (config && piece <= std::ssize(config->ListPieceCameraPosition))
        return config->ListPieceCameraPosition[static_cast<size_t>(piece - 1)];
    // Used when the config has no position for this piece. With a width of 1000 and middlePiece 2,
    // pieces 1, 2 and 3 give an x of -1000, 0 and 1000.
    return {static_cast<float>(mMeasures.pieceWidth) * (static_cast<float>(piece) - mMeasures.middlePiece), 0,
            0};
}
