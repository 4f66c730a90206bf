/*
 * Takes a finished battle to its result, one step per call of Update. Report starts two timers
 * and, after a win, a request; the handler of the answer moves mEndingStep on to ShowResult or to
 * a refusal, while a defeat goes straight to ShowResult. An answer that comes after patience has
 * run out finds the step changed and no longer alters what the player sees. Stars and castle
 * ownership are noted before the request, to be compared with the profile after it.
 */
#include "match/modes/campaign/CampaignEnding.h"

#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "match/MatchRecords.h"
#include "match/modes/campaign/CCampaignMode.h"
#include "match/modes/campaign/CampaignProgress.h"
#include "match/modes/common/BattleEnding.h"
#include "match/modes/common/MapPieces.h"
#include "model/campaign/ZCampaign.h"
#include "model/castle/ZCastle.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ZUserProfile.h"
#include "model/rewards/ZReward.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "session/AskServer.h"
#include "session/OnlineActionTypes.h"
#include "session/connection/ZResponse.h"
#include "tutorial/CTutorialManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/common/BattleResult.h"
#include "ui/screens/common/CampaignVictory.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;
using ZClientV2::ZResponse;

namespace {

constexpr float ResultDelay = 2;
constexpr int NoCastle = -1;

bool IsSideNode(const CCampaignMatchInfo& record) {
    return record.NodeInfo->Type == VORN::ENodeType::Campaign_Extra;
}

// Each fallen hero of the party costs one, down to one.
int StarsWon(const CCampaignMatchInfo& record) {
    if (IsSideNode(record)) return ZCampaignNode::NoStars;
    const std::span<CCharacter* const> ours = CEntityManager::Instance()->OwnerCharacters;
    // Only as many characters count as were selected, taken from the front of the list; whoever
    // stands behind them costs nothing, nor does a fallen member who is no hero. Two fallen heroes
    // leave MostStars - 2, but a win is worth at least 1.
    const auto party = ours.first(std::min(ours.size(), record.SelectedCharacters.size()));
    const auto fallen =
        std::ranges::count_if(party, [](const CCharacter* one) { return one->IsHero() && one->IsDead(); });
    return std::max(ZCampaignNode::MostStars - static_cast<int>(fallen), 1);
}

std::string Explain(const ZResponse* answer) {
    return answer ? Dialogs::ReasonOf(*answer) : LoadKey("_battle_noAnswer");
}

// Reads the first entry of the reward list. A missing or null entry is replaced by an empty object
// first, so that there is always something to read from.
void LoadCurrentReward(ZUserProfile& player) {
    std::vector<engine::SharedJson>& rewards = player.ListRewardJson();
    if (rewards.empty()) rewards.emplace_back();
    if (!rewards.front()) rewards.front() = engine::ParseShared("{}");
    player.CurReward().LoadJSON(*rewards.front());
}

}  // namespace

// The node is read from mOutcome, because the parameter has been moved from by then. This relies
// on mOutcome being declared before mNodeID, and on a record that has its NodeInfo. The map is
// kept by reference and must outlive this object.
CampaignEnding::CampaignEnding(Outcome outcome, const MapPieces& map, engine::Callback<> leave)
    : mOutcome(std::move(outcome)),
      mNodeID(mOutcome.record->NodeInfo->_ID),
      mMap(map),
      mLeave(std::move(leave)) {}

bool CampaignEnding::Update(float dt) {
    mEndingTimer.Update(dt);
    mPatience.Update(dt);
    if (mEndingStep == Step::Report) {
        Report();
    } else if (mEndingStep == Step::AwaitAnswer && mPatience.IsDone()) {
        Refuse("_main_titleError", Explain(nullptr));
    } else if (mEndingStep == Step::ShowResult && mEndingTimer.IsDone()) {
        ShowResult();
    }
    return mEndingStep == Step::Shown;
}

// The server never hears of a defeat.
void CampaignEnding::Report() {
    // Both timers run from here, not from the answer. An answer after 1 second is shown at 2
    // seconds; one that comes later, but within the patience, is shown at the next step.
    mEndingTimer.SetCountDown(ResultDelay);
    mPatience.SetCountDown(BattleEnding::AnswerSeconds);
    // Set before the request goes out, since the handlers drop any answer that does not find
    // AwaitAnswer.
    mEndingStep = mOutcome.isWon ? Step::AwaitAnswer : Step::ShowResult;
    ZUserProfile* player = ZUserProfile::Instance();
    // A win without a profile sends nothing, so Update refuses it once the patience has run out.
    if (!mOutcome.isWon || !player) return;
    player->ListNewGemID().clear();
    if (mOutcome.isCrusade) {
        _OnCrusadeEnd();
    } else {
        ReportCampaignWin(*player);
    }
}

void CampaignEnding::ReportCampaignWin(const ZUserProfile& player) {
    mNumStar = StarsWon(*mOutcome.record);
    // Marks the node as a castle that may be won for the first time. The mark survives only if the
    // castle lacks the node now and has it when the answer is handled.
    CUserCache::FirstOwnerOfCastleNodeID = player.Castle().GetNode(mNodeID) ? NoCastle : mNodeID;
    // Kept for TrackCampaignResult, which needs the stars from before this win. Without an entry
    // for the node it stays 0.
    if (const auto node = player.Campaign().GetNode(mNodeID)) mOldNodeStars = node->Star;
    CCampaignMode::OnCampaignEnd(mOutcome.record->MatchID, mOutcome.replayID, mNumStar,
                                 {this, &CampaignEnding::_OnCampaignRequestRewardComplete});
}

void CampaignEnding::_OnCampaignRequestRewardComplete(const ZResponse* answer) {
    const ZUserProfile* player = ZUserProfile::Instance();
    // Comes before the check of the step, so that even a late or failed answer takes back a mark
    // that did not come true.
    if (!player || !player->Castle().GetNode(mNodeID)) CUserCache::FirstOwnerOfCastleNodeID = NoCastle;
    if (mEndingStep != Step::AwaitAnswer) return;
    if (!answer || !answer->IsSuccess()) return Refuse("_main_titleError", Explain(answer));

    mEndingStep = Step::ShowResult;
    if (!player || !player->IsTutorial()) return;
    CTutorialManager::Instance()->SaveTutorialCheckPoint("campaignVictory", true, true);
    CampaignProgress::ReportWonNode();
}

void CampaignEnding::_OnCrusadeEnd() {
    AskServer(EOnlineAction::CrusadeEnd,
              {{"matchID", mOutcome.record->MatchID}, {"status", "win"}, {"replayID", mOutcome.replayID}},
              {this, &CampaignEnding::_OnCrusadeEndComplete});
}

void CampaignEnding::_OnCrusadeEndComplete(const ZResponse* answer) {
    if (mEndingStep != Step::AwaitAnswer) return;
    // Any code below 1 counts as success here. Invalid potions get words of their own; a missing
    // answer and all other codes share the general error.
    if (answer && answer->Error < 1) {
        mEndingStep = Step::ShowResult;
    } else if (answer && answer->Error == BattleEnding::PotionsInvalid) {
        Refuse("_as_titleConsumedPotionsInvalid", LoadKey("_as_contentConsumedPotionsInvalid"));
    } else {
        Refuse("_main_titleError", Explain(answer));
    }
}

void CampaignEnding::Refuse(std::string_view titleKey, std::string words) {
    // Leaving AwaitAnswer keeps Update from refusing again on the next step, and closes the door
    // to a later answer.
    mEndingStep = Step::Refused;
    BattleResult::EndBattle(titleKey, std::move(words), mLeave);
}

void CampaignEnding::ShowResult() {
    mEndingStep = Step::Shown;
    ZUserProfile* player = ZUserProfile::Instance();
    // The reward has to be loaded before the popup opens and before the reports on coins and items
    // are sent. A defeat leaves the current reward untouched.
    if (player && mOutcome.isWon) LoadCurrentReward(*player);
    // Without a popup the player would have no way out, so a plain dialog takes its place and
    // carries mLeave.
    if (!OpenResultPopup())
        Dialogs::Tell(mOutcome.isWon ? "_battle_won" : "_battle_lost", LoadKey("_battle_isOver"), mLeave);
    if (player && !mOutcome.isCrusade) TrackCampaignResult(*player);
    if (player && player->IsTutorial()) CTutorialManager::Instance()->HideAll();
}

bool CampaignEnding::OpenResultPopup() const {
    CUxManager* screens = CUxManager::Existing();
    if (!screens) return false;
    if (mOutcome.isCrusade)
        return bool(screens->ShowPopup(mOutcome.isWon ? "CrusadeVictoryPopup" : "CrusadeDefeatPopup"));
    if (!mOutcome.isWon) return bool(screens->ShowPopup("CampaignDefeatPopup"));

    mMap.HideAll();
    const auto victory = screens->ShowPopup<CampaignVictory>("CampaignVictoryPopup");
    if (victory) victory->SetStars(mNumStar);
    return bool(victory);
}

void CampaignEnding::TrackCampaignResult(const ZUserProfile& player) const {
    using namespace CAnalyticTrackingMethod;
    const auto node = player.Campaign().GetNode(mNodeID);
    if (!mOutcome.isWon) {
        // Counts defeats only on a node that is in the profile and has no star yet.
        if (node && node->Star == 0) SendCampaignTryBeforeWinAnalyticReport(mOutcome.accountLevel);
        return;
    }
    // From 0 stars to 2 passes, from 1 to 3 does not. A side node passes without the comparison,
    // as it gives no stars.
    if (node && ((mOldNodeStars == 0 && node->Star > 0) || IsSideNode(*mOutcome.record)))
        SendCampaignWinFirstTimeAnalyticReport(mOutcome.accountLevel);
    SendCoinInGetRewardAnalyticReport();
    SendItemCampaignAnalyticReport(mOutcome.accountLevel);
}
