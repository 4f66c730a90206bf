/*
 * Ends an assault or a guild war battle in steps that Update drives. It reports the outcome to the
 * server, waits for the answer, and then either shows the result or closes the battle with an
 * error. The answer comes through a callback that only changes the step, while Update opens the
 * result popup. Update returns true once the result step is done; after a refusal it stays false,
 * and mLeave is handed to the closing dialog instead.
 */
#include "match/modes/assault/AssaultEnding.h"

#include "data/CLanguageManager.h"
#include "match/MatchRecords.h"
#include "match/modes/common/BattleEnding.h"
#include "model/assault/ZAssaultV2.h"
#include "model/guild/ZGuildWar.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "model/rewards/ZReward.h"
#include "session/AskServer.h"
#include "session/OnlineActionTypes.h"
#include "session/connection/ZResponse.h"
#include "tables/CDataManager.h"
#include "tutorial/CTutorialManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/common/BattleResult.h"
#include "ui/screens/common/StormResultPopup.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;

namespace {

// Gives text, because the report carries the three numbers in a single field.
std::string PotionsUsed() {
    const ZAssaultV2& assault = CDataManager::Instance()->FakeProfileA->AssaultV2();
    return engine::WriteJson(
        engine::JsonObject{{"HP", assault.HPQuantityInMatch - assault.HPQuantityUseInMatch},
                           {"FP", assault.FPQuantityInMatch - assault.FPQuantityUseInMatch},
                           {"RP", assault.RPQuantityInMatch - assault.RPQuantityUseInMatch}});
}

}  // namespace

AssaultEnding::AssaultEnding(Outcome outcome, engine::Callback<> leave)
    : mOutcome(std::move(outcome)), mLeave(std::move(leave)) {}

bool AssaultEnding::Update(float dt) {
    mEndingTimer.Update(dt);
    mPatience.Update(dt);
    if (mEndingStep == Step::Report) {
        // Both times run from the report, not from the answer. An answer that comes after the
        // delay has passed is shown at the next Update, and an early one waits for the rest of it.
        mEndingTimer.SetCountDown(BattleEnding::ResultDelay);
        mPatience.SetCountDown(BattleEnding::AnswerSeconds);
        // Set before the report goes out, so that an answer which comes at once already finds this
        // step.
        mEndingStep = Step::AwaitAnswer;
        _OnAssaultV2End();
    } else if (mEndingStep == Step::AwaitAnswer && mPatience.IsDone()) {
        Refuse("_main_titleError", LoadKey("_battle_noAnswer"));
    } else if (mEndingStep == Step::ShowResult && mEndingTimer.IsDone()) {
        ShowResult();
    }
    return mEndingStep == Step::Shown;
}

void AssaultEnding::_OnAssaultV2End() {
    const ZUserProfile* player = ZUserProfile::Instance();
    // The checkpoint is saved before the server is asked, so it does not depend on the answer. A
    // guild war does not touch it.
    if (!mOutcome.isGuildWar && player && player->IsTutorial())
        CTutorialManager::Instance()->SaveTutorialCheckPoint("firstAssaultV2MatchEnd", false, true);
    AskServer(mOutcome.isGuildWar ? EOnlineAction::GuildWarMatchEnd : EOnlineAction::AssaultV2End,
              {{"matchID", mOutcome.record->MatchID},
               {"status", mOutcome.result},
               {"potions", PotionsUsed()},
               {"replayID", mOutcome.replayID}},
              {this, &AssaultEnding::_OnAssaultV2EndComplete});
}

void AssaultEnding::_OnAssaultV2EndComplete(const ZClientV2::ZResponse* answer) {
    const bool arePotionsRefused = answer && answer->Error == BattleEnding::PotionsInvalid;
    ZUserProfile* player = ZUserProfile::Instance();
    if (player && answer && mOutcome.isGuildWar) {
        // The state of the war is taken from the answer even if it carries an error.
        if (const engine::Json* war = answer->ProfilePart("GWBattle")) player->GuildWar().LoadJSON(*war);
    } else if (player && answer && !arePotionsRefused) {
        player->Notice().AssaultHistory = BattleEnding::HistoryIsOld;
        const engine::Json* reward = answer->ProfilePart("RewardInfo");
        // An answer without a reward loads an empty object, so LoadJSON runs in either case.
        player->CurReward().LoadJSON(reward ? *reward : engine::Json(engine::JsonObject()));
    }
    // An answer after the timeout still updates the profile above, but it can no longer change the
    // step or raise a second dialog.
    if (mEndingStep != Step::AwaitAnswer) return;
    // An error of 0 or below counts as success.
    if (answer && answer->Error < 1) {
        mEndingStep = Step::ShowResult;
    } else if (arePotionsRefused) {
        Refuse("_as_titleConsumedPotionsInvalid", LoadKey("_as_contentConsumedPotionsInvalid"));
    } else {
        Refuse("_main_titleError", answer ? Dialogs::ReasonOf(*answer) : LoadKey("_battle_noAnswer"));
    }
}

void AssaultEnding::Refuse(std::string_view titleKey, std::string words) {
    mEndingStep = Step::Refused;
    BattleResult::EndBattle(titleKey, std::move(words), mLeave);
}

void AssaultEnding::ShowResult() {
    // Set before the popup is tried, so the ending is complete even where no popup can be shown.
    mEndingStep = Step::Shown;
    CUxManager* screens = CUxManager::Existing();
    const auto popup = screens ? screens->ShowPopup<StormResultPopup>(
                                     mOutcome.isGuildWar ? "GuildWarResultPopup" : "AssaultV2ResultPopup")
                               : nullptr;
    const CDataManager* data = CDataManager::Instance();
    if (popup) popup->SetInfo(data->FakeProfileA, data->FakeProfileB, mOutcome.result);
}
