/*
 * Leads the attackers from gate to gate by filling in the steps that PieceWalk leaves open. At the
 * gate the walkers are put in order and each gets a place; that order is kept in mListAttacker and
 * used again behind the gate, after the rest for potions. The mode counts in pieces and the layout
 * in bases, so lookups go through AssaultMap::Opposite.
 */
#include "match/modes/assault/AssaultWalk.h"

#include "battle/control/paths/PathFindSystem.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "core/ZMathHelper.h"
#include "engine/Numbers.h"
#include "match/BattleCameras.h"
#include "match/CMatchManager.h"
#include "match/NodeLayouts.h"
#include "match/hud/CPlayPanel.h"
#include "match/modes/assault/AssaultMap.h"
#include "match/modes/assault/CAssaultV2Mode.h"
#include "match/modes/common/MapPieces.h"
#include "model/constants/ZGeneralInfo.h"
#include "tables/CDataManager.h"

using engine::Vector3;

namespace {

constexpr float GatherSeconds = 0.008f, LinkSeconds = 0.005f;
// The team is given time for at least this way.
constexpr int ShortestWay = 25;
constexpr float Overshoot = 10;

std::vector<CCharacter*>& Team() { return CEntityManager::Instance()->OwnerCharacters; }

// The layout's height is dropped here, so everybody waits on the ground plane; the places behind
// the gate keep theirs.
Vector3 _GetAttackerEntrancePosition(int pieceIndex, size_t index) {
    const Vector3 place = AssaultMap::Layout().GetAttackerEntrancePosition(AssaultMap::Opposite(pieceIndex),
                                                                           static_cast<int>(index));
    return {place.x, 0, place.z};
}

Vector3 _GetAttackerPosition(int pieceIndex, size_t index) {
    return AssaultMap::Layout().GetAttackerPosition(AssaultMap::Opposite(pieceIndex),
                                                    static_cast<int>(index));
}

// The foremost leads. Of each pair behind him the farther from the player comes first, so that no ways cross.
void PutInOrder(std::vector<CCharacter*>& walkers) {
    const auto x = [](CCharacter* one) { return one->GetPosition().x; };
    const auto z = [](CCharacter* one) { return one->GetPosition().z; };
    // A larger x is farther ahead. The pairs are then indices 1 and 2, and 3 and 4; with z of 1
    // and 4 at indices 1 and 2, the two change places. A pair that is not complete stays as it is.
    std::ranges::stable_sort(walkers, std::greater(), x);
    const auto farFirst = [&](size_t first) {
        if (walkers.size() > first + 1 && z(walkers[first + 1]) > z(walkers[first]))
            std::swap(walkers[first], walkers[first + 1]);
    };
    farFirst(3);
    farFirst(1);
}

}  // namespace

AssaultWalk::AssaultWalk(CAssaultV2Mode& mode, const MapPieces& map, bool isFirst, CInputController* hand,
                         engine::Callback<> entered)
    : PieceWalk(map, mode.CurrentPieceIndex, isFirst, hand,
                {.pieceWidth = CDataManager::Instance()->GeneralInfo().AssaultV2.PieceWidth,
                 .middlePiece = 0.5f * static_cast<float>(AssaultMap::LastPiece()),
                 .gatherSeconds = GatherSeconds,
                 .linkSeconds = LinkSeconds},
                std::move(entered)),
      mMode(mode) {
    // A virtual call made inside the constructor of PieceWalk would not reach this override, so it
    // is called here, once the base is built.
    AssaultWalk::OnIntoPiece();
}

// Only the potions heal on the way.
void AssaultWalk::OnEndPiece() {
    PieceWalk::OnEndPiece();
    for (CCharacter* attacker : Team()) attacker->AddLockHpRegen();
}

// Takes back the lock that OnEndPiece put on the attackers, so both have to run over the same
// list.
void AssaultWalk::OnIntoPiece() {
    PieceWalk::OnIntoPiece();
    for (CCharacter* attacker : Team()) attacker->RemoveLockHpRegen(1);
}

void AssaultWalk::Reveal() {
    PieceWalk::Reveal();
    if (!mIsFirst) return;
    // The team waits on the piece before the outermost base.
    if (mPiece > 1) mMap.Piece(1).Hide();
    // Showing has to come after hiding: with mPiece 2 both lines mean piece 1, which must end up
    // visible. With mPiece 3, piece 1 goes and piece 2 appears.
    mMap.Piece(mPiece - 1).Show();
    if (CPlayPanel* overlay = mMode.PlayPanel()) overlay->HideLoadingTheme();
}

// Returns the longest way that a walker has to his place, in whole units and never below
// ShortestWay: ways of 31.7 and 12.2 give 31, a longest way of 10 gives 25.
float AssaultWalk::MoveToRecallZone() {
    CMatchManager::Cameras()->Move(AssaultMap::Layout().GetCameraLinkPosition(AssaultMap::Opposite(mPiece)),
                                   LookAheadSeconds);

    // Sorting comes before the copy, because the index in mListAttacker decides the place. The
    // walkers fill the front, so an index below mWalkers.size() means somebody who walks.
    PutInOrder(mWalkers);
    mListAttacker = mWalkers;
    std::ranges::copy_if(Team(), std::back_inserter(mListAttacker),
                         [&](CCharacter* one) { return std::ranges::count(mWalkers, one) == 0; });
    int longestWay = ShortestWay;
    for (size_t index = 0; index < mListAttacker.size(); ++index) {
        CCharacter& attacker = *mListAttacker[index];
        const Vector3 place = _GetAttackerEntrancePosition(mPiece, index);
        attacker.SetTargetPoint(place);
        if (index < mWalkers.size()) {
            longestWay = std::max(
                longestWay, engine::Truncate(ZCore::ZMathHelper::Distance(attacker.GetPosition(), place)));
        } else {
            // Who does not walk is put on his place at once, and his scene object with him. He has
            // a target point too, which a revival by potion reads.
            attacker.SetPosition(place);
            attacker.SceneObject()->SetPosition(place);
        }
    }
    return static_cast<float>(longestWay);
}

bool AssaultWalk::Rest() { return mMode.UseItem(); }

// Defenders behind the outermost base were loaded hidden and become visible here, with no fury.
void AssaultWalk::Appear() {
    for (CCharacter* defender : mMode.Defenders()) {
        defender->SetActive(true);
        defender->SetFury(0);
    }
}

CCharacter* AssaultWalk::MoveToNextPiece() {
    // A potion may have brought somebody back.
    mWalkers = Walkers();
    // The order from the gate stays in force, so nobody changes places during the rest. Only when
    // no order was made there do the present walkers serve, and with nobody at all there is no
    // leader.
    if (mListAttacker.empty()) mListAttacker = mWalkers;
    if (mListAttacker.empty()) return nullptr;
    for (size_t index = 0; index < mListAttacker.size(); ++index)
        mListAttacker[index]->SetTargetPoint(
            PathFindSystem::ClosestPlace(_GetAttackerPosition(mPiece, index)));
    CCharacter* leader = mListAttacker.front();
    // The path finder may move the leader's goal back before the starting point, and then he would
    // stop short of it. With a starting point of 40 and a goal of 38 he is sent to 50 instead.
    if (const Vector3 goal = leader->GetTargetPoint(); goal.x < StartingPoint())
        leader->SetTargetPoint({StartingPoint() + Overshoot, goal.y, goal.z});
    return leader;
}

float AssaultWalk::StartingPoint() const { return _GetAttackerPosition(mPiece, 0).x; }
