/*
 * Leads a siege from round to round and on to its result. Between rounds _UpdateMoving waits for a
 * timer and then runs one phase: ShowScore, Appear, AnnounceRound and BeginRound follow each
 * other, the first three using Rest to set the pause and the next phase. While a round is played
 * UpdateEndPiece looks for its end, adds a point to one side, and either walks on or finishes.
 * After that _UpdateEnding reports to the server and opens the result popup, whose closing leads
 * back to the castle.
 */
#include "match/modes/castle/CCastleMode.h"

#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "features/ZCastleManager.h"
#include "match/BattleCameras.h"
#include "match/CMatchManager.h"
#include "match/CVORN.h"
#include "match/MatchRecords.h"
#include "match/ModeTable.h"
#include "match/NodeLayouts.h"
#include "match/hud/CPlayPanel.h"
#include "match/modes/castle/SiegeTeams.h"
#include "match/modes/common/BattleEnding.h"
#include "match/modes/common/MapPieces.h"
#include "match/replay/CReplayManager.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/audio/CAudioManager.h"
#include "session/OnlineActionTypes.h"
#include "session/ZAccount.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/screens/castle/CCastleResultPopup.h"
#include "ui/screens/common/CampaignNodes.h"

#include <boost/json.hpp>

using VORN::EMatchMoving;

namespace {

// With three rounds one side gets there at the latest in the third, as after two it stands 2:0 or
// 1:1 at the closest.
constexpr int RoundsToWin = 2;
constexpr float SecondsOfScore = 2, SecondsOfBanner = 2.5f;
constexpr float SecondsOfFirstView = 1, SecondsOfNextView = 2, CameraSeconds = 1;

CDataManager& Data() { return *CDataManager::Instance(); }

std::string ModeName() {
    const auto& node = Data().CastleMatchInfo->NodeInfo;
    return "Castle_" + engine::ToText(node ? node->_ID : 0);
}

}  // namespace

void RegisterCastleMode() {
    RegisterMatchMode(
        {.order = VORN::EModeRow::Castle,
         .isPrepared = [] { return Data().CastleMatchInfo != nullptr; },
         .name = ModeName,
         .make = []() -> std::shared_ptr<IMatchMode> { return std::make_shared<CCastleMode>(); },
         .hud = HudParts{.pooler = true, .time = true, .speed = true, .score = true}});
}

// Reads the match info without asking whether there is one, so isPrepared must hold before a mode
// is made.
CCastleMode::CCastleMode()
    : PiecesMode(Data().CastleMatchInfo->MatchID, Data().GeneralInfo().Castle.PieceTimeMs),
      mRecord(Data().CastleMatchInfo) {}

CCastleMode::~CCastleMode() = default;

int CCastleMode::NodeID() const { return mRecord->NodeInfo ? mRecord->NodeInfo->_ID : 0; }

// Only the defenders of the round on the field, as FaceOff puts them there; before the first round
// there are none.
std::vector<CCharacter*> CCastleMode::Defenders() const {
    return CEntityManager::Instance()->EnemyCharacters;
}

// One phase at most runs per call, so even a Rest of 0 seconds leaves the next phase to the next
// update.
void CCastleMode::_UpdateMoving(float dt) {
    CVORN::Instance()->FixedUpdate(dt);
    mTimerMoving.Update(dt);
    if (!mTimerMoving.IsDone()) return;
    switch (mMatchMoving) {
        case EMatchMoving::Beginning: return ShowScore();
        case EMatchMoving::Appearance: return Appear();
        case EMatchMoving::OnNewPiece: return AnnounceRound();
        default: return BeginRound();
    }
}

void CCastleMode::Rest(float seconds, EMatchMoving next) {
    mTimerMoving.SetCountDown(seconds);
    mMatchMoving = next;
}

void CCastleMode::ShowScore() {
    CReplayManager::Instance()->OnUpdateTimeDisable();
    // Before the first round there is no score to show.
    if (CurrentPieceIndex == 0) return Rest(0, EMatchMoving::Appearance);
    CReplayManager::Instance()->OnShowScore(mScoreTeamA, mScoreTeamB, true);
    if (PlayPanel()) PlayPanel()->SetScore(mScoreTeamA, mScoreTeamB, true);
    Rest(SecondsOfScore, EMatchMoving::Appearance);
}

// The next two teams stand on the next piece, and the camera goes there.
void CCastleMode::Appear() {
    const int over = CurrentPieceIndex;
    const bool isFirst = over == 0;
    // Must be taken before FaceOff, which puts the next teams in place of these. They stay in
    // sight while the camera leaves them.
    mListPrePieceChar = SiegeTeams::OnField();
    mMap->Link(over).Show();
    mMap->Piece(over + 1).Show();
    mMap->_LoadEnviromentForPiece(over + 1);
    SiegeTeams::FaceOff(static_cast<size_t>(over));
    for (CCharacter* fighter : SiegeTeams::OnField()) {
        fighter->SceneObject()->SetActive(true);
        fighter->SetFury(0);
    }
    const Places& views = Data().CastleNodeConfig->CameraPositions;
    // The first view is a jump. Later the camera travels for 1 second and the phase lasts 2, so it
    // has arrived before AnnounceRound clears the old piece.
    CMatchManager::Cameras()->Move(views[static_cast<size_t>(over)], isFirst ? 0 : CameraSeconds);
    if (isFirst && PlayPanel()) PlayPanel()->HideLoadingTheme();
    UpdateUITime(mPieceTimeMs, 0);
    CReplayManager::Instance()->OnResetTime();
    Rest(isFirst ? SecondsOfFirstView : SecondsOfNextView, EMatchMoving::OnNewPiece);
}

// Clears what the last round left. With one round over, this hides link 0 and piece 1, the ones
// Appear showed for that round. The banner counts from 1, so it says 2 then.
void CCastleMode::AnnounceRound() {
    for (CCharacter* past : mListPrePieceChar) past->SceneObject()->SetActive(false);
    mMap->Link(CurrentPieceIndex - 1).Hide();
    mMap->Piece(CurrentPieceIndex).Hide();
    constexpr char Text[] = "_main_txtAPRound";
    const int round = CurrentPieceIndex + 1;
    CReplayManager::Instance()->OnShowStartingContent(Text, round);
    if (PlayPanel()) PlayPanel()->SetStartingMatch(Text, round);
    Rest(SecondsOfBanner, EMatchMoving::Ending);
}

void CCastleMode::BeginRound() {
    for (CCharacter* fighter : SiegeTeams::OnField()) fighter->OnTriggerIntoPiece();
    // From here the index is the number of the round being played. The phase goes back to
    // Beginning, or else the next walk would start with BeginRound and skip score and entrance.
    ++CurrentPieceIndex;
    mMatchMoving = EMatchMoving::Beginning;
    PlayingState = VORN::EMatchPlaying::Beginning;
    State = VORN::EMatchState::Playing;
}

// When both sides fall together, or the time is up, the defender has held out.
void CCastleMode::UpdateEndPiece() {
    // The attacker's loss is asked first, which is what decides a tie. At 1:1 with both teams
    // down, the defender's score becomes 2 and the siege ends as lost.
    const bool isLost = _CheckPieceEndTime() || _CheckTeamAttackDie();
    if (!isLost && !_CheckTeamDefendDie()) return;
    const int rounds = isLost ? ++mScoreTeamB : ++mScoreTeamA;
    rounds == RoundsToWin ? Finish(!isLost) : WalkOn();
}

// The result is shown when the server knows it, though not at once; and when it stays silent, all the same.
void CCastleMode::_UpdateEnding(float dt) {
    if (mEndingSeconds == 0) _OnCastleEnd();
    mEndingSeconds += dt;
    // An answer after 0.4 seconds still waits until 1 second is full, one after 5 seconds shows
    // the result on the next update, and without any it comes at 30.
    if (!mIsTold && mEndingSeconds >= (mHasAnswer ? BattleEnding::ResultDelay : BattleEnding::AnswerSeconds))
        ShowResult();
}

void CCastleMode::_OnCastleEnd() {
    ZAccount* account = ZAccount::Instance();
    account->AddOnlineAction(EOnlineAction::CastleMatchEnd,
                             {{"mid", mRecord->MatchID}, {"status", mResult}, {"replayID", mReplayID}});
    account->FlushAction({this, &CCastleMode::_OnCastleEndComplete});
}

void CCastleMode::_OnCastleEndComplete(bool /*isAccepted*/) {
    // A refusal counts as an answer too, so the result is not held back by it.
    mHasAnswer = true;
    if (IsWon()) ZCastleManager::Instance()->SetCastleOwnerUpdateTime(NodeID(), 0);
    if (const ZUserProfile* player = ZUserProfile::Instance())
        player->Notice().CastleHistory = BattleEnding::HistoryIsOld;
}

void CCastleMode::ShowResult() {
    // Set before anything can return early, so that _UpdateEnding does not come here again.
    mIsTold = true;
    if (PlayPanel()) PlayPanel()->SetScore(mScoreTeamA, mScoreTeamB, false);
    CUxManager* screens = CUxManager::Existing();
    if (!screens) return;
    const auto popup = screens->ShowPopup<CCastleResultPopup>("CastleResultPopup");
    // Without a popup there is no button to leave by, so the mode leaves at once.
    if (!popup) return _OnClickClose();
    popup->SetInfo(Data().FakeProfileA, Data().FakeProfileB, mScoreTeamA, mScoreTeamB,
                   {this, &CCastleMode::_OnClickClose});
}

// Back to the castle, on the screen of its node.
void CCastleMode::_OnClickClose() {
    // The quit button leads here as well, so this can run while the battle is still going on.
    CAudioManager::Instance()->StopAllSFX2D();
    CAudioManager::Instance()->StopAllSFX3D();
    CAudioManager::Instance()->OnActionpharseEnd();
    CampaignNodes::OpenCastle(NodeID());
}
