/*
 * Checks how an account loads its profile and how the player's actions reach the server. The
 * fixture logs in first, and a load then sends the token and reads the profile out of the answer.
 * Actions added to the account, directly or by crafting and heroes, wait until FlushAction posts
 * them to /profile as one batch, while the artisan's requests go out without a flush. Callbacks
 * note success in one shared list that Outcome empties, so each wait has to be paired with the
 * request before it.
 */
#include "core/crypto/ZCrypto.h"
#include "model/gems/ZArtisan.h"
#include "model/gems/ZGem.h"
#include "model/gems/ZRecipe.h"
#include "model/heroes/ZCharacter.h"
#include "model/profile/ZUserProfile.h"
#include "model/skills/ZSkill.h"
#include "session/AskServer.h"
#include "session/OnlineActionTypes.h"
#include "session/SessionFixture.h"
#include "session/ZAccount.h"
#include "session/connection/ZResponse.h"
#include "support/Documents.h"
#include "support/TestLog.h"

#include <boost/json.hpp>

namespace {

using testing::HasSubstr;
using testing::Not;
using ZClientV2::SNSType;

class ZAccountTest : public SessionFixture {
protected:
    ZAccountTest() { Login("Lan"); }

    engine::Callback<bool> Note() {
        return {this, [this](bool succeeded) { outcomes.push_back(succeeded); }};
    }
    // Takes the first outcome and discards the rest, so {true, false} answers true and leaves
    // nothing for the next wait. If none arrives, the test fails and this returns false instead of
    // reading an empty list.
    bool Outcome() {
        EXPECT_TRUE(RunUntil([&] { return !outcomes.empty(); }));
        return !outcomes.empty() && std::exchange(outcomes, {}).front();
    }
    // The token is Base64 of parts split by bars, and the third part becomes the account's id:
    // "x|y|u7" gives "u7". With two parts there is no id and the load fails.
    bool Load(std::string_view token = "x|y|u7") {
        account.SetAccount(SNSType::Tavi, "tavi:Lan", ZCore::ZCrypto::Base64(token), Note());
        return Outcome();
    }
    // The form of the batch that all who wait make.
    std::string Flush() {
        // At least one form must have reached /profile by the end of the wait, for back() needs
        // something to return.
        account.FlushAction(Note());
        Outcome();
        return server.Forms("/profile").back();
    }

    ZAccount& account = *ZAccount::Instance();
    std::vector<bool> outcomes;
};

// An answer with err 7 still loads because its profile has m_Data, while err 0 with an empty
// profile does not. A failed load leaves no profile behind.
TEST_F(ZAccountTest, TheProfileAloneDecidesALoad) {
    const struct {
        const char* answer;
        bool loads;
    } cases[] = {
        {"rubbish", false},
        {R"({"err": 0, "data": {}})", false},
        {R"({"err": 0, "data": {"profile": {}}})", false},
        {R"({"err": 7, "data": {"profile": {"m_Data": {"Gold": 5}}, "accStat": {"tavi": "12", "facebook": ""}}})",
         true},
    };
    for (const auto& [answer, loads] : cases) {
        server.SetResult("/data", answer);
        EXPECT_EQ(Load(), loads) << answer;
        EXPECT_EQ(account.UserProfile() != nullptr, loads) << answer;
    }
    // These checks read what the last row loaded, so the row that succeeds has to stay at the end.
    EXPECT_EQ(account._ID(), "u7");
    EXPECT_EQ(ZUserProfile::Instance()->Gold(), 5);
    EXPECT_TRUE(account.HasSns(SNSType::Tavi));
    EXPECT_FALSE(account.HasSns(SNSType::Facebook));
    EXPECT_THAT(
        server.Forms("/data").front(),
        HasSubstr(
            R"({"isLoadProfile":true,"configHash":{"GAME_CONFIG":"","EVENT_CONFIG":"","IAP_CONFIG":""}})"));

    ExpectError("names no account");
    EXPECT_FALSE(Load("only|two"));
}

TEST_F(ZAccountTest, ABatchNamesItsActionsInOrderAndLogsNoToken) {
    // With nothing waiting, the callback is told of success inside the call, before any frame
    // runs.
    account.FlushAction(Note());
    EXPECT_EQ(std::exchange(outcomes, {}), std::vector{true});

    account.AddOnlineAction(EOnlineAction::Lottery, {{"shopID", 3}});
    account.AddOnlineAction(EOnlineAction::CharacterEquipItem, {{"token", "hush"}});
    account.AddOnlineAction(EOnlineAction::ArenaInit);
    // Each entry gets a "_time" ahead of its own arguments, and the tag carries the name of the
    // last entry. The list closes right after the equip action, so ArenaInit has left no entry in
    // it.
    EXPECT_THAT(
        Flush(),
        testing::ContainsRegex(
            R"("ActionLottery","args":."_time":[0-9]+,"shopID":3.*hush"\}\}\]&_internalTag=ActionHeroEquipItem)"));
    // The token's value goes out in the form, but the logged copy of the batch must lack it.
    EXPECT_THAT(ZCore::ZLog::GetLog(), testing::AllOf(HasSubstr("[FlushAction] [{"), Not(HasSubstr("hush"))));

    // None still causes a post, unlike a flush with nothing waiting, but its list is empty and no
    // tag is added.
    account.AddOnlineAction(EOnlineAction::None);
    EXPECT_THAT(Flush(), testing::AllOf(HasSubstr("data=[]"), Not(HasSubstr("_internalTag"))));
}

// Both flushes are asked for before a frame runs. The first callback changes the server's answer,
// so "second" can be read only if the second batch is sent after the first one's callback.
TEST_F(ZAccountTest, EachOfTwoFlushesReadsItsOwnAnswer) {
    std::vector<std::string> read;
    server.SetResult("/profile", R"({"err": 0, "data": "first"})");
    for (int flush = 0; flush < 2; ++flush) {
        account.AddOnlineAction(EOnlineAction::GameResume);
        account.FlushAction({this, [&](bool) {
                                 read.push_back(engine::Text(*account.LastFlushActionResponse->Data));
                                 server.SetResult("/profile", R"({"err": 0, "data": "second"})");
                             }});
    }
    // Holds nothing until an answer has come; the callbacks above read it while it is their own.
    EXPECT_FALSE(account.LastFlushActionResponse);
    RunUntil([&] { return read.size() == 2; });
    EXPECT_THAT(read, testing::ElementsAre("first", "second"));
}

TEST_F(ZAccountTest, CraftingWaitsForTheNextFlush) {
    LogInWith(R"({"Level": 20, "Gold": 90000, "ListItem": {"itm_11": 6}})").GetItemsRecipeID("itm_21", 2);
    EXPECT_THAT(server.Forms("/profile"), testing::IsEmpty());
    // Crafting two pieces makes two actions. The class [^}]* keeps each match within the arguments
    // of one action.
    EXPECT_THAT(Flush(), testing::ContainsRegex(R"((ActionCraftItem[^}]*"itemRecipeID":"itm_21".*){2})"));
}

// Every step is recorded with the values it had at the time: the grade goes from 1 to 2, and the
// two skill steps read 1 to 2 and 2 to 3 instead of merging into 1 to 3.
TEST_F(ZAccountTest, AHerosGrowthWaitsForTheNextFlush) {
    const auto hero =
        LogInWith(R"({"Gold": 900, "ListHero": [{"_ID": "h2", "Level": 20, "Skills": [1, 1]}]})")
            .GetHero("h2");
    std::string error;
    EXPECT_TRUE(hero->EvolveGrade());
    for (int twice = 0; twice < 2; ++twice) EXPECT_TRUE(hero->GetSkillByIndex(1)->LevelUp(error));
    EXPECT_THAT(server.Forms("/profile"), testing::IsEmpty());
    EXPECT_THAT(
        Flush(),
        testing::ContainsRegex(
            R"(ActionHeroEvolution"[^}]*"heroID":"h2","currentlyGrade":1,"nextGrade":2.*)"
            R"(ActionHeroSkillUp[^}]*"heroID":"h2","skillIndex":1,"previousLevel":1,"newLevel":2,"simtime".*)"
            R"(ActionHeroSkillUp[^}]*"previousLevel":2,"newLevel":3)"));
}

TEST_F(ZAccountTest, TheArtisanSendsAtOnceAndTellsThoseWhoAsked) {
    ZArtisan& artisan = *ZArtisan::Instance();
    // The selected character supplies the heroID in the forms for equipping and removing.
    artisan.SelectCharacter(LogInWith(R"({"ListHero": [{"_ID": "h2"}]})").GetHero("h2"));
    const ZGem gem("gem1"), fed("gem2");
    const ZRecipe tablet("rcp1");
    // Waits until the event or callback has told of success, and answers what the server got.
    const auto sent = [this](bool isQueued, ZArtisan::AnswerEvent* done) {
        // The request has been queued by now, since arguments are evaluated before the call.
        // Listening this late is still in time because the answer comes while Outcome runs frames.
        if (done)
            done->Set(this,
                      [this](const ZClientV2::ZResponse& answer) { outcomes.push_back(answer.IsSuccess()); });
        EXPECT_TRUE(isQueued && Outcome());
        // Without this the listener would stay on the event and note outcomes for later requests
        // too.
        if (done) done->Clear();
        return server.Forms("/profile").back();
    };
    // The closing brace ties the expected arguments to the end of their object, so an extra one
    // after them fails the match.
    const auto is = [](const std::string& action, const std::string& arguments) {
        return testing::AllOf(HasSubstr(action), HasSubstr(arguments + "}"));
    };
    EXPECT_THAT(sent(artisan.EquipGem(&gem, 3), &artisan.OnEquipedGem),
                is("ActionHeroEquipGem", R"("heroID":"h2","gemID":"gem1","index":3)"));
    EXPECT_THAT(sent(artisan.EquipRecipe(&tablet), &artisan.OnEquipedRecipe),
                is("ActionHeroEquipTablet", R"("heroID":"h2","tabletID":"rcp1")"));
    // Removal with deletion sends costRemove 0, and the one below, which keeps the piece, sends 1.
    EXPECT_THAT(sent(artisan.RemoveGemWithDelete(&gem), &artisan.OnRemovedWithDeleteGem),
                is("ActionHeroRemoveGem", R"("heroID":"h2","gemID":"gem1","costRemove":0)"));
    EXPECT_THAT(sent(artisan.RemoveRecipeWithoutDelete(&tablet), &artisan.OnRemovedWithoutDeleteRecipe),
                is("ActionHeroRemoveTablet", R"("heroID":"h2","costRemove":1)"));
    EXPECT_THAT(sent(artisan.UpgradeGem(&gem, &fed), &artisan.OnUpgradedGem),
                is("ActionHeroUpgradeGem", R"("gemID":"gem1","feedID":"gem2")"));
    // The answer may be null here, which counts as failure. Selling takes such a callback in place
    // of an event, hence the nullptr passed to sent.
    const ServerAnswered noted{this, [this](const ZClientV2::ZResponse* answer) {
                                   outcomes.push_back(answer && answer->IsSuccess());
                               }};
    EXPECT_THAT(sent(artisan.SellGem("gem1", noted), nullptr), is("ActionSellGem", R"("gemID":"gem1")"));
    EXPECT_THAT(sent(artisan.SellRecipe("rcp1", noted), nullptr),
                is("ActionSellTablet", R"("tabletID":"rcp1")"));
}

}  // namespace
