/*
 * Sets up a robbery as a timed team duel and brings it to its end. TeamDuelMode gets the match
 * data, team, layout and verdict from here. After the fight _UpdateEnding goes from Report through
 * AwaitAnswer and ShowResult to Done. The server's answer and a time limit compete to end the
 * waiting, and mEndingStep, which both look at, settles which of them came first.
 */
#include "match/modes/robbery/CRobberyMode.h"

#include "battle/control/input/CInputController.h"
#include "battle/entities/CEntityManager.h"
#include "data/CUserCache.Account.h"
#include "match/MatchRecords.h"
#include "match/ModeTable.h"
#include "match/NodeLayouts.h"
#include "match/modes/common/BattleEnding.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "model/rewards/ZReward.h"
#include "model/robbery/ZRobbery.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "session/AskServer.h"
#include "session/OnlineActionTypes.h"
#include "session/connection/ZResponse.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/screens/robbery/CRobberyResultPopup.h"

#include <boost/json.hpp>

namespace {

constexpr float SecondsBetweenChecks = 1;

CDataManager& Data() { return *CDataManager::Instance(); }

}  // namespace

void RegisterRobberyMode() {
    RegisterMatchMode(
        {.order = VORN::EModeRow::Robbery,
         .isPrepared = [] { return Data().RobberyMatchInfo != nullptr; },
         .name = [] { return std::string("Robbery"); },
         .make = []() -> std::shared_ptr<IMatchMode> { return std::make_shared<CRobberyMode>(); }});
}

// The record must exist by now, because its MatchID is read at once. The isPrepared condition of
// the mode's row tests for it.
CRobberyMode::CRobberyMode()
    : TeamDuelMode({.record = Data().RobberyMatchInfo,
                    .replayType = EReplayGameType::Robbery,
                    .replayName = Data().RobberyMatchInfo->MatchID,
                    .matchTimeMs = Data().GeneralInfo().Robbery.MatchTimeMs,
                    .secondsBetweenChecks = SecondsBetweenChecks,
                    .speed = CUserCache::GetRobberyXSpeed()}),
      mRecord(Data().RobberyMatchInfo) {}

CRobberyMode::~CRobberyMode() = default;

std::vector<std::string> CRobberyMode::TeamOf(const ZUserProfile& player) const {
    return player.Robbery().DefenderIDs;
}

const CArenaNodeConfig& CRobberyMode::Layout() const { return *Data().RobberyConfig; }

// Whoever is still there when the time is up has been caught.
std::optional<bool> CRobberyMode::Judge() const {
    const CEntityManager* entities = CEntityManager::Instance();
    // The order settles ties. If the last enemy falls but the time is also up at this check, the
    // robbery is lost, and so it is when both sides are down. Checks are a second apart, so both
    // can happen between two of them. No value means that the fight goes on.
    if (IsTimeUp() || AreAllDown(entities->OwnerCharacters)) return false;
    if (AreAllDown(entities->EnemyCharacters)) return true;
    return std::nullopt;
}

void CRobberyMode::BeginFight() {
    TeamDuelMode::BeginFight();
    // The base has to begin the fight first. The character UI is refreshed just when there are
    // both an overlay and an input controller.
    if (PlayPanel() && mInputController) mInputController->RefeshCharacterUI();
}

void CRobberyMode::_ClickButtonQuit() { LeaveTo("RobberyPanel", true); }

void CRobberyMode::_UpdateEnding(float dt) {
    mEndingSeconds += dt;
    if (mEndingStep == EndingStep::Report) {
        // The step and the clock are set before the request goes out, since the answer's handler
        // ignores answers in any step but AwaitAnswer.
        mEndingStep = EndingStep::AwaitAnswer;
        mEndingSeconds = 0;
        _OnRobberySendResult();
    } else if (mEndingStep == EndingStep::AwaitAnswer && mEndingSeconds >= BattleEnding::AnswerSeconds) {
        ShowResult();
    } else if (mEndingStep == EndingStep::ShowResult && mEndingSeconds >= BattleEnding::ResultDelay) {
        ShowResult();
    }
}

void CRobberyMode::_OnRobberySendResult() {
    AskServer(EOnlineAction::RobberyEnd,
              {{"matchID", mRecord->MatchID}, {"replayID", mReplayID}, {"status", mResult}},
              {this, &CRobberyMode::_OnRobberySendResultComplete});
}

void CRobberyMode::_OnRobberySendResultComplete(const ZClientV2::ZResponse* answer) {
    // Done for late and failed answers too, because the history may have changed whether or not
    // this screen still waits.
    if (const ZUserProfile* player = ZUserProfile::Instance())
        player->Notice().RobberyHistory = BattleEnding::HistoryIsOld;
    // After the time limit the result is already on the screen, so a late reward is neither kept
    // nor reported.
    if (mEndingStep != EndingStep::AwaitAnswer) return;
    mEndingStep = EndingStep::ShowResult;
    const engine::Json* taken = answer ? answer->ProfilePart("RewardInfo") : nullptr;
    // Without an answer or without a reward in it, the step has still moved on, and the result
    // appears without a reward from the server.
    if (!taken) return;
    const auto reward = std::make_shared<ZReward>();
    reward->LoadJSON(*taken);
    CAnalyticTrackingMethod::SendCoinInGetRewardAnalyticReport(*reward, "Raid");
    mReward = reward;
}

void CRobberyMode::ShowResult() {
    // Set before anything can return, so the next steps do not open the result again.
    mEndingStep = EndingStep::Done;
    CUxManager* screens = CUxManager::Existing();
    if (!screens) return;
    KeepOwnedCharacters();
    const auto popup = screens->ShowPopup<CRobberyResultPopup>("RobberyResultPopup");
    // Without the popup there would be no button to leave by, so the mode goes home directly.
    if (!popup) return _ClickButtonQuit();
    popup->SetData(Data().FakeProfileA, Data().FakeProfileB, mReward, mResult);
    popup->SetStatistics(CEntityManager::Instance()->OwnerCharacters,
                         CEntityManager::Instance()->EnemyCharacters);
}
