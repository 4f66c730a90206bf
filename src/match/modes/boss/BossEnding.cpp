/*
 * Carries a finished boss fight from its score to the result popup or back to the menus. Update
 * sends the report once, waits for the server's answer, and then for the delay before the result.
 * The answer comes by callback, which stores what it brought and moves the step on; the showing is
 * left to Update. Two timers start with the report: one for the shortest wait before a result, one
 * for the longest wait for an answer.
 */
#include "match/modes/boss/BossEnding.h"

#include "battle/entities/CEntityManager.h"
#include "data/CLanguageManager.h"
#include "features/ZGuildManager.h"
#include "match/modes/common/BattleEnding.h"
#include "model/leaderboards/ZLeaderboard.h"
#include "model/profile/ZUserProfile.h"
#include "model/rewards/ZReward.h"
#include "session/ZServerManager.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/CUxManager.h"
#include "ui/screens/boss/CBossResultPopup.h"
#include "ui/screens/common/BattleResult.h"

#include <boost/json.hpp>

namespace {

// Without a reward, that of an earlier battle must not be shown.
void TakeReward(const engine::Json* reward, ZUserProfile& player) {
    std::vector<engine::SharedJson>& rewards = player.ListRewardJson();
    if (rewards.empty()) rewards.emplace_back();
    rewards.front() = reward ? engine::Share(*reward) : nullptr;
    player.CurReward().LoadJSON(reward ? *reward : engine::Json(engine::JsonObject()));
}

}  // namespace

BossEnding::BossEnding(std::string matchID, int score, engine::Callback<> leave)
    : mMatchID(std::move(matchID)), mScore(score), mLeave(std::move(leave)) {}

void BossEnding::Update(float dt) {
    mEndingTimer.Update(dt);
    mPatience.Update(dt);
    if (mEndingStep == Step::Report) {
        Report();
    } else if (mEndingStep == Step::AwaitAnswer && mPatience.IsDone()) {
        Leave();
    } else if (mEndingStep == Step::ShowResult && mEndingTimer.IsDone()) {
        ShowResult();
    }
}

void BossEnding::Report() {
    // Set before the request goes out, since the callback drops an answer that comes in another
    // step.
    mEndingStep = Step::AwaitAnswer;
    mEndingTimer.SetCountDown(BattleEnding::ResultDelay);
    mPatience.SetCountDown(BattleEnding::AnswerSeconds);
    ZGuildManager* guilds = ZServerManager::Find<ZGuildManager>();
    if (!guilds) return Leave();
    guilds->GuildBossMatchMissionEnd(mMatchID, mScore, {this, &BossEnding::_OnBossSendResultComplete});
}

void BossEnding::_OnBossSendResultComplete(const ZClientV2::ZResponse* answer) {
    // An answer that comes after patience ran out is dropped, or the result would open on a battle
    // already left.
    if (mEndingStep != Step::AwaitAnswer) return;
    if (!answer) return Leave();
    // The delay has run since the report: an answer within it waits for the rest, a slower one is
    // shown at the next Update.
    mEndingStep = Step::ShowResult;
    mIsInvalid = !answer->IsSuccess();
    ZUserProfile* player = ZUserProfile::Instance();
    if (mIsInvalid || !player) return;
    const engine::Json* boards = answer->ProfilePart("bosslb");
    if (const engine::Json* around = boards ? engine::Find(*boards, "singlelb") : nullptr)
        player->Leaderboard().LoadBossFight(*around);
    TakeReward(answer->ProfilePart("RewardInfo"), *player);
}

void BossEnding::ShowResult() {
    // Done comes first, so that Update does not show the result again at its next step.
    mEndingStep = Step::Done;
    CUxManager* screens = CUxManager::Existing();
    if (!screens) return;
    screens->HideLoading();
    if (mIsInvalid) {
        return BattleResult::EndBattle("_b_titleInvalidMatch",
                                       CLanguageManager::LoadKey("_b_contentInvalidMatch"), mLeave);
    }
    const auto popup = screens->ShowPopup<CBossResultPopup>("BossResultPopup");
    if (!popup) return mLeave();
    popup->SetData(mScore);
    popup->SetStatistics(CEntityManager::Instance()->OwnerCharacters,
                         CEntityManager::Instance()->EnemyCharacters);
}

void BossEnding::Leave() {
    mEndingStep = Step::Done;
    mLeave();
}
