#include "core/crypto/ZCrypto.h"
#include "model/heroes/ZCharacter.h"
#include "model/profile/ZUserProfile.h"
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
    bool Outcome() {
        EXPECT_TRUE(RunUntil([&] { return !outcomes.empty(); }));
        return !outcomes.empty() && std::exchange(outcomes, {}).front();
    }
    bool Load(std::string_view token = "x|y|u7") {
        account.SetAccount(SNSType::Tavi, "tavi:Lan", ZCore::ZCrypto::Base64(token), Note());
        return Outcome();
    }
    // The form of the batch that all who wait make.
    std::string Flush() {
        account.FlushAction(Note());
        Outcome();
        return server.Forms("/profile").back();
    }

    ZAccount& account = *ZAccount::Instance();
    std::vector<bool> outcomes;
};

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
    account.FlushAction(Note());
    EXPECT_EQ(std::exchange(outcomes, {}), std::vector{true});

    account.AddOnlineAction(EOnlineAction::Lottery, {{"shopID", 3}});
    account.AddOnlineAction(EOnlineAction::CharacterEquipItem, {{"token", "hush"}});
    account.AddOnlineAction(EOnlineAction::ArenaInit);
    EXPECT_THAT(
        Flush(),
        testing::ContainsRegex(
            R"("ActionLottery","args":."_time":[0-9]+,"shopID":3.*hush"\}\}\]&_internalTag=ActionHeroEquipItem)"));
    EXPECT_THAT(ZCore::ZLog::GetLog(), testing::AllOf(HasSubstr("[FlushAction] [{"), Not(HasSubstr("hush"))));

    account.AddOnlineAction(EOnlineAction::None);
    EXPECT_THAT(Flush(), testing::AllOf(HasSubstr("data=[]"), Not(HasSubstr("_internalTag"))));
}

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
    EXPECT_FALSE(account.LastFlushActionResponse);
    RunUntil([&] { return read.size() == 2; });
    EXPECT_THAT(read, testing::ElementsAre("first", "second"));
}

TEST_F(ZAccountTest, CraftingWaitsForTheNextFlush) {
    LogInWith(R"({"Level": 20, "Gold": 90000, "ListItem": {"itm_11": 6}})").GetItemsRecipeID("itm_21", 2);
    EXPECT_THAT(server.Forms("/profile"), testing::IsEmpty());
    EXPECT_THAT(Flush(), testing::ContainsRegex(R"((ActionCraftItem[^}]*"itemRecipeID":"itm_21".*){2})"));
}

}  // namespace
