/*
 * Runs the assault once it is loaded, by alternating between walking and fighting. _UpdateMoving
 * creates an AssaultWalk and steps it until the team has arrived, then switches to Playing;
 * UpdateEndPiece decides whether the piece is lost, the assault won or the next walk due. During a
 * walk, UseItem holds the team at the gate until the potion popup reports that it has closed.
 * After the battle an AssaultEnding reports and shows the result. CurrentPieceIndex ties the
 * phases together: it selects the defenders, the places and the end of the assault.
 */
#include "match/modes/assault/CAssaultV2Mode.h"

#include "battle/control/input/CInputController.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "data/CUserCache.h"
#include "match/CMatchManager.h"
#include "match/CVORN.h"
#include "match/MatchRecords.h"
#include "match/ModeTable.h"
#include "match/hud/CPlayPanel.h"
#include "match/modes/assault/AssaultEnding.h"
#include "match/modes/assault/AssaultMap.h"
#include "match/modes/assault/AssaultWalk.h"
#include "match/modes/assault/CAssaultV2UsingItemPopup.h"
#include "match/modes/common/MapPieces.h"
#include "match/replay/CReplayManager.h"
#include "model/assault/ZAssaultV2.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/heroes/ZCharacter.h"
#include "model/profile/ZUserProfile.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "presentation/audio/CAudioManager.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/UxRegistry.h"

using VORN::EMatchPlaying;
using VORN::EMatchState;

namespace {

// Steps until the overlay shows the heroes as the potions have left them.
constexpr int RefreshSteps = 3;

}  // namespace

void RegisterAssaultMode() {
    RegisterPopup<CAssaultV2UsingItemPopup>("AssaultV2UsingItemPopup", "PopupAssaultV2UsingItem");
    // The constructor dereferences AssaultV2MatchInfo, so isPrepared has to hold before make is
    // called.
    RegisterMatchMode(
        {.order = VORN::EModeRow::AssaultV2,
         .isPrepared = [] { return CDataManager::Instance()->AssaultV2MatchInfo != nullptr; },
         .name = [] { return std::string("AssaultV2"); },
         .make = []() -> std::shared_ptr<IMatchMode> { return std::make_shared<CAssaultV2Mode>(); },
         .hud = HudParts{.pooler = true,
                         .skill = true,
                         .time = true,
                         .piece = true,
                         .autoSkill = true,
                         .stackcount = true,
                         .commandfill = true,
                         .ultimate = true},
         .canPause = true});
}

// PiecesMode is built before mRecord, so its arguments are read from CDataManager directly.
// Sharing the record afterwards keeps it alive for as long as the mode exists.
CAssaultV2Mode::CAssaultV2Mode()
    : PiecesMode(CDataManager::Instance()->AssaultV2MatchInfo->MatchID,
                 CDataManager::Instance()->GeneralInfo().AssaultV2.PieceTimeMs),
      mRecord(CDataManager::Instance()->AssaultV2MatchInfo),
      mGameMode(CUserCache::GetGameMode()) {}

// Defined here because the unique_ptr members need the complete types of AssaultWalk and
// AssaultEnding, which the header only declares.
CAssaultV2Mode::~CAssaultV2Mode() = default;

CAssaultV2Mode* CAssaultV2Mode::Instance() { return CMatchManager::Mode<CAssaultV2Mode>(); }

std::vector<CCharacter*> CAssaultV2Mode::Defenders() const {
    return *CEntityManager::Instance()->GetEnemies(CurrentPieceIndex, false);
}

// The world goes on while the team walks. A step that finds no walk only creates one, and the next
// step is the first to move it.
void CAssaultV2Mode::_UpdateMoving(float dt) {
    CVORN::Instance()->FixedUpdate(dt);
    if (!mWalk) return BeginWalk();
    if (!mWalk->Step(dt)) return;
    mWalk.reset();
    PlayingState = EMatchPlaying::Beginning;
    State = EMatchState::Playing;
}

void CAssaultV2Mode::BeginWalk() {
    // Index 0 means that no walk has begun yet, so this must be read before the index changes.
    const bool isFirst = CurrentPieceIndex == 0;
    if (isFirst) {
        // The team waits before the outermost base.
        const int outermost = CDataManager::Instance()->FakeProfileB->AssaultV2().BaseLevel;
        // With 5 pieces and an outermost base 3, Opposite gives piece 3, so the team starts on
        // piece 2 and the surroundings of piece 3 are loaded.
        CurrentPieceIndex = AssaultMap::Opposite(outermost) - 1;
        UpdateUIPiece();
        mMap->_LoadEnviromentForPiece(CurrentPieceIndex + 1);
    }
    // AssaultWalk takes its goal from CurrentPieceIndex when it is built, so the index has to move
    // first. The overlay follows later, through the callback.
    ++CurrentPieceIndex;
    mWalk = std::make_unique<AssaultWalk>(*this, *mMap, isFirst, mInputController.Get(),
                                          engine::Callback<>(this, &CAssaultV2Mode::UpdateUIPiece));
    CReplayManager::Instance()->OnUpdateTimeDisable();
}

void CAssaultV2Mode::UpdateUIPiece() {
    if (CPlayPanel* overlay = PlayPanel())
        overlay->SetPiece(engine::Format("{0}/{1}", CurrentPieceIndex, AssaultMap::LastPiece()));
    UpdateUITime(mPieceTimeMs, 0);
}

// The first call at a gate opens the popup, later calls poll, and the call that returns true
// resets mHasPotionsOpen for the next gate. On piece 1, or when no popup can be shown, the rest
// counts as complete and the second call lets the team go on.
bool CAssaultV2Mode::UseItem() {
    if (!mHasPotionsOpen) {
        mHasPotionsOpen = true;
        mIsUseItemComplete = CurrentPieceIndex < 2 || !OpenPotions();
        mCountdownRefreshCharUI = 0;
        return false;
    }
    // Set to 3, the counter runs 2, 1, 0, and the overlay is refreshed on the third step, once.
    if (mCountdownRefreshCharUI > 0 && --mCountdownRefreshCharUI == 0 && mInputController)
        mInputController->RefeshCharacterUI();
    if (!mIsUseItemComplete) return false;
    CReplayManager::Instance()->OnUsingItemEnd();
    mHasPotionsOpen = false;
    return true;
}

// False when the game has no such popup.
bool CAssaultV2Mode::OpenPotions() {
    CUxManager* screens = CUxManager::Existing();
    const auto popup =
        screens ? screens->ShowPopup<CAssaultV2UsingItemPopup>("AssaultV2UsingItemPopup") : nullptr;
    if (!popup) return false;
    popup->SetData(this, CDataManager::Instance()->FakeProfileA);
    popup->SetCharacters(mListCharacterData, CEntityManager::Instance()->OwnerCharacters);
    popup->SetTime(CDataManager::Instance()->GeneralInfo().AssaultV2.UsingItemTime);
    // The recording hears of the pause only when a popup is really there.
    CReplayManager::Instance()->OnUsingItemStart();
    return true;
}

// The popup also calls this when it becomes visible, to have the overlay refreshed without a
// revival.
void CAssaultV2Mode::PopupUsingItemOnUseRevival() { mCountdownRefreshCharUI = RefreshSteps; }

// When both sides fall together, the piece is lost.
void CAssaultV2Mode::UpdateEndPiece() {
    // Time and the attackers are checked before the defenders, which is what decides a draw.
    if (_CheckPieceEndTime() || _CheckTeamAttackDie()) return Finish(/*won=*/false);
    if (!_CheckTeamDefendDie()) return;
    // With 5 pieces, clearing piece 4 leads on to the next walk and clearing piece 5 wins.
    CurrentPieceIndex >= AssaultMap::LastPiece() ? Finish(/*won=*/true) : WalkOn();
}

void CAssaultV2Mode::_UpdateEnding(float dt) {
    if (!mEnding) {
        mEnding =
            std::make_unique<AssaultEnding>(AssaultEnding::Outcome{mRecord, mResult, mReplayID, IsGuildWar()},
                                            engine::Callback<>(this, &CAssaultV2Mode::_OnClickClose));
    }
    // Once the result is shown, mIsTold keeps the ending from being stepped and the report from
    // being sent again. After a refusal Update never returns true, so no report goes out at all.
    if (mIsTold || !mEnding->Update(dt)) return;
    mIsTold = true;
    if (IsGuildWar()) return;
    CAnalyticTrackingMethod::SendCharAssaultAnalyticReport(mResult, m_CDAccountLevel, mListCharacterData, {},
                                                           m_CDOpponentChars);
}

void CAssaultV2Mode::_ClickButtonQuit() { LeaveTo(IsGuildWar() ? "GuildWarPanel" : "AssaultV2Panel"); }

// Handed to AssaultEnding as its way back to the menus; sounds still playing are stopped before
// the mode is left.
void CAssaultV2Mode::_OnClickClose() {
    CAudioManager::Instance()->StopAllSFX2D();
    CAudioManager::Instance()->StopAllSFX3D();
    LeaveTo(IsGuildWar() ? "GuildWarPanel" : "AssaultV2Panel", true);
}
