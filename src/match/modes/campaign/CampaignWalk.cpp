#include "match/modes/campaign/CampaignWalk.h"

#include "battle/control/input/CInputController.h"
#include "battle/control/paths/PathFindSystem.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/controller/CSpecialCharEffectCompoment.h"
#include "engine/Frame.h"
#include "engine/scene/SceneObject.h"
#include "match/BattleCameras.h"
#include "match/CGameplayConfig.h"
#include "match/CMatchManager.h"
#include "match/NodeLayouts.h"
#include "match/modes/campaign/Formation.h"
#include "match/modes/campaign/MapPieces.h"
#include "match/modes/campaign/PieceEnemies.h"
#include "model/constants/ZGeneralInfo.h"
#include "presentation/audio/CAudioManager.h"
#include "tables/CDataManager.h"

using engine::Vector3;

namespace {

// For each unit of the longest way to the recall point.
constexpr float GatherSeconds = 0.009f, LinkSeconds = 0.006f;
constexpr float CloseEnough = 20;
// The leader aims this far beyond the starting point, so that he surely passes it.
constexpr float Overshoot = 15, LeastOvershoot = 10;
constexpr float LookAheadSeconds = 1.5f, FollowSeconds = 1;
// The longest that each stage of the walk may take.
constexpr float ApproachSeconds = 10, EnterSeconds = 3, SettleSeconds = 0.2f;

const CCampaignNodeConfig& Layout() { return *CDataManager::Instance()->CampaignNodeConfig; }

const CCampaignNodeConfig::PieceInfo& LayoutOf(int piece) {
    return Layout().Pieces[static_cast<size_t>(piece)];
}

const CGameplayConfig& Gameplay() {
    static const CGameplayConfig Missing;
    const auto config = CDataManager::Instance()->GameplayConfig();
    return config ? *config : Missing;
}

float SwitchingSpeed() {
    const float speed = CDataManager::Instance()->GeneralInfo().Campaign.SwitchingSpeed;
    return speed > 0 ? speed : 1;
}

void _SpeedUp() { engine::Frame::SetTimeScale(engine::Frame::TimeScale() * SwitchingSpeed()); }

void _SpeedReset() { engine::Frame::SetTimeScale(engine::Frame::TimeScale() / SwitchingSpeed()); }

std::vector<CCharacter*> Walkers() {
    std::vector<CCharacter*> walkers = CEntityManager::Instance()->OwnerCharacters;
    std::erase_if(walkers, [](const CCharacter* one) { return !one->IsAlive() || one->IsConfine(); });
    return walkers;
}

void OnIntoPiece() {
    for (CCharacter* character : CEntityManager::Instance()->OwnerCharacters) character->OnTriggerIntoPiece();
}

Vector3 CameraOver(int piece) {
    const std::vector<Vector3>& places = Gameplay().ListPieceCameraPosition;
    if (piece <= std::ssize(places)) return places[static_cast<size_t>(piece - 1)];
    const float middle = 0.5f * static_cast<float>(Layout().Pieces.size());
    return {static_cast<float>(Gameplay().PieceWidth) * (static_cast<float>(piece) - middle), 0, 0};
}

// Zero when it stays where it is.
Vector3 CameraBefore(int piece) {
    if (piece == 2) return Gameplay().CameraTransitionPiece1;
    return piece == 3 ? Gameplay().CameraTransitionPiece2 : Vector3();
}

}  // namespace

CampaignWalk::CampaignWalk(const MapPieces& map, int pieceIndex, CInputController* hand,
                           engine::Callback<> entered)
    : mMap(map), mPiece(pieceIndex), mHand(hand), mEntered(std::move(entered)) {
    OnIntoPiece();
}

bool CampaignWalk::Step(float dt) {
    mStage = Work(dt);
    return mStage == Stage::Done;
}

CampaignWalk::Stage CampaignWalk::Work(float dt) {
    switch (mStage) {
        case Stage::OnEndPiece: return OnEndPiece();
        case Stage::Reveal: return Reveal();
        case Stage::Recall: return MoveToRecallZone();
        case Stage::Gather: return Gather(dt);
        case Stage::Appear: return Appear();
        case Stage::SetOut: return MoveToNextPiece();
        case Stage::Approach: return Approach(dt);
        case Stage::Enter: return Enter(dt);
        case Stage::Settle: return Settle(dt);
        case Stage::Done: break;
    }
    return Stage::Done;
}

CampaignWalk::Stage CampaignWalk::OnEndPiece() {
    if (IsFirst()) return Stage::Reveal;
    for (CCharacter* character : CEntityManager::Instance()->OwnerCharacters) character->OnTriggerEndPiece();
    return Stage::Reveal;
}

CampaignWalk::Stage CampaignWalk::Reveal() {
    if (CSpecialCharEffectCompoment* cinematic = mHand ? mHand->SpecialCharEffectComponent() : nullptr) {
        cinematic->ResetOccupiedParticle();
        cinematic->ResetAll();
    }
    _SpeedUp();
    mMap.Piece(mPiece).Show();
    mMap.Link(mPiece - 1).Show();
    return IsFirst() ? Stage::Appear : Stage::Recall;
}

CampaignWalk::Stage CampaignWalk::MoveToRecallZone() {
    CAudioManager::Instance()->StopAllVoice3D();
    if (const Vector3 view = CameraBefore(mPiece); view != Vector3())
        CMatchManager::Cameras()->Move(view, LookAheadSeconds);

    const CCampaignNodeConfig::PieceInfo& won = LayoutOf(mPiece - 1);
    mListAliveCharacter = Walkers();
    const float longestWay = SendIntoFormation(mListAliveCharacter, won.RecallPoint, won.RecallSpacing);
    mTimerMoving.SetCountDown(longestWay * GatherSeconds);
    mTimerEventLink.SetCountDown(longestWay * LinkSeconds);
    return Stage::Gather;
}

CampaignWalk::Stage CampaignWalk::Gather(float dt) {
    mTimerEventLink.Update(dt);
    if (mTimerEventLink.IsJustDone()) mMap.OpenLink(mPiece - 1);
    mTimerMoving.Update(dt);
    if (mTimerMoving.IsDone()) return Stage::Appear;
    for (CCharacter* walker : mListAliveCharacter) {
        if (Distance(walker->GetPosition(), walker->GetTargetPoint()) <= CloseEnough)
            walker->SetTargetPoint(walker->GetPosition());
    }
    return Stage::Gather;
}

CampaignWalk::Stage CampaignWalk::Appear() {
    PieceEnemies(mPiece).Appear();
    return Stage::SetOut;
}

// The team keeps its formation.
CampaignWalk::Stage CampaignWalk::MoveToNextPiece() {
    mTimerMoving.SetCountDown(ApproachSeconds);
    mListAliveCharacter = Walkers();
    if (mListAliveCharacter.empty()) return Stage::Approach;

    mLeadChar =
        std::ranges::max(mListAliveCharacter, {}, [](CCharacter* one) { return one->GetPosition().x; });
    const auto start = static_cast<float>(LayoutOf(mPiece).StartingPoint);
    const Vector3 way{start - mLeadChar->GetPosition().x + Overshoot, 0, 0};
    for (CCharacter* walker : mListAliveCharacter)
        walker->SetTargetPoint(PathFindSystem::ClosestPlace(way + walker->GetPosition()));
    if (const Vector3 goal = mLeadChar->GetTargetPoint(); goal.x < start)
        mLeadChar->SetTargetPoint({start + LeastOvershoot, goal.y, goal.z});
    return Stage::Approach;
}

bool CampaignWalk::HasReached(float x) const { return !mLeadChar || mLeadChar->GetPosition().x >= x; }

CampaignWalk::Stage CampaignWalk::Approach(float dt) {
    const engine::SceneObject* piece = mMap.Piece(mPiece);
    if (!piece || !HasReached(piece->Position().x - static_cast<float>(Gameplay().PieceWidth / 2))) {
        mTimerMoving.Update(dt);
        if (!mTimerMoving.IsDone()) return Stage::Approach;
        // Something holds the leader, and the player cannot even pause.
        for (CCharacter* walker : mListAliveCharacter) walker->SetPosition(walker->GetTargetPoint());
    }
    mEntered();
    _SpeedReset();
    CAudioManager::Instance()->StopAllVoice3D();
    CMatchManager::Cameras()->Move(CameraOver(mPiece), IsFirst() ? 0 : FollowSeconds);
    mMap._LoadEnviromentForPiece(mPiece);
    mTimerMoving.SetCountDown(EnterSeconds);
    return Stage::Enter;
}

CampaignWalk::Stage CampaignWalk::Enter(float dt) {
    mTimerMoving.Update(dt);
    if (!HasReached(static_cast<float>(LayoutOf(mPiece).StartingPoint)) && !mTimerMoving.IsDone())
        return Stage::Enter;
    mTimerMoving.SetCountDown(SettleSeconds);
    return Stage::Settle;
}

CampaignWalk::Stage CampaignWalk::Settle(float dt) {
    mTimerMoving.Update(dt);
    if (!mTimerMoving.IsDone()) return Stage::Settle;
    mMap.Piece(mPiece - 1).Hide();
    mMap.Link(mPiece - 1).Hide();
    OnIntoPiece();
    return Stage::Done;
}
