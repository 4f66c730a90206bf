/*
 * Fills in the steps of PieceWalk for the campaign. Reveal speeds time up and OnCrossing brings it
 * back; in between, the team gathers at the recall point of the piece it has won and walks on in
 * formation. Piece numbers index the layout directly, so each must have an entry there.
 */
#include "match/modes/campaign/CampaignWalk.h"

#include "battle/control/paths/PathFindSystem.h"
#include "battle/entities/character/CCharacter.h"
#include "engine/Frame.h"
#include "match/BattleCameras.h"
#include "match/CGameplayConfig.h"
#include "match/CMatchManager.h"
#include "match/NodeLayouts.h"
#include "match/hud/CPlayPanel.h"
#include "match/modes/campaign/Formation.h"
#include "match/modes/campaign/PieceEnemies.h"
#include "model/constants/ZGeneralInfo.h"
#include "presentation/audio/CAudioManager.h"
#include "tables/CDataManager.h"

using engine::Vector3;

namespace {

constexpr float GatherSeconds = 0.009f, LinkSeconds = 0.006f;
// The leader aims this far beyond the starting point, so that he surely passes it.
constexpr float Overshoot = 15, LeastOvershoot = 10;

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
    // A speed of zero or less would stop time during the walk, so it is taken as 1.
    return speed > 0 ? speed : 1;
}

// Multiplies the speed in force: a battle at 2 with a switching speed of 3 runs at 6.
void _SpeedUp() { engine::Frame::SetTimeScale(engine::Frame::TimeScale() * SwitchingSpeed()); }

// Not by dividing: a cinematic that ended on the way has reset it already.
void _SpeedReset() { CPlayPanel::RestoreSpeed(); }

// Zero when it stays where it is.
Vector3 CameraBefore(int piece) {
    if (piece == 2) return Gameplay().CameraTransitionPiece1;
    return piece == 3 ? Gameplay().CameraTransitionPiece2 : Vector3();
}

}  // namespace

CampaignWalk::CampaignWalk(const MapPieces& map, int pieceIndex, CInputController* hand,
                           engine::Callback<> entered)
    : PieceWalk(map, pieceIndex, pieceIndex == 1, hand,
                {.pieceWidth = Gameplay().PieceWidth,
                 .middlePiece = 0.5f * static_cast<float>(Layout().Pieces.size()),
                 .gatherSeconds = GatherSeconds,
                 .linkSeconds = LinkSeconds},
                std::move(entered)) {
    // Called here because virtual calls made while the base is being built would not reach the
    // overrides below.
    PieceWalk::OnIntoPiece();
}

void CampaignWalk::Reveal() {
    _SpeedUp();
    PieceWalk::Reveal();
}

float CampaignWalk::MoveToRecallZone() {
    CAudioManager::Instance()->StopAllVoice3D();
    // Zero stands for no movement, so the camera is sent ahead only for the second and third
    // pieces, and only if their shift is set.
    if (const Vector3 view = CameraBefore(mPiece); view != Vector3())
        CMatchManager::Cameras()->Move(view, LookAheadSeconds);
    const CCampaignNodeConfig::PieceInfo& won = LayoutOf(mPiece - 1);
    return SendIntoFormation(mWalkers, won.RecallPoint, won.RecallSpacing);
}

void CampaignWalk::Appear() { PieceEnemies(mPiece).Appear(); }

// The team keeps its formation.
CCharacter* CampaignWalk::MoveToNextPiece() {
    mWalkers = Walkers();
    if (mWalkers.empty()) return nullptr;

    CCharacter* leader = std::ranges::max(mWalkers, {}, [](CCharacter* one) { return one->GetPosition().x; });
    // One shift for the whole team, measured from whoever is furthest ahead. With a starting point
    // of 100 and the leader at 80 it is 35: he aims at 115, and a walker at 74 aims at 109.
    const Vector3 way{StartingPoint() - leader->GetPosition().x + Overshoot, 0, 0};
    for (CCharacter* walker : mWalkers)
        walker->SetTargetPoint(PathFindSystem::ClosestPlace(way + walker->GetPosition()));
    // The closest place on the map may lie short of the starting point, and the leader would never
    // pass it. His goal is then set to 110 in the same example, without another search; the others
    // keep theirs.
    if (const Vector3 goal = leader->GetTargetPoint(); goal.x < StartingPoint())
        leader->SetTargetPoint({StartingPoint() + LeastOvershoot, goal.y, goal.z});
    return leader;
}

void CampaignWalk::OnCrossing() {
    _SpeedReset();
    CAudioManager::Instance()->StopAllVoice3D();
}

float CampaignWalk::StartingPoint() const { return static_cast<float>(LayoutOf(mPiece).StartingPoint); }
