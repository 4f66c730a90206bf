/*
 * Runs the mail, replay and player card managers through whole requests to the fixture's server.
 * Each helper starts a request and lets the player run until the callback has come, so the tests
 * read like plain calls. Logging in under another name switches the account on the same player,
 * which shows what belongs to an account and what doesn't. The card tests also move the client's
 * clock, as cached cards expire by it.
 */
#include "core/ZFileHelper.h"
#include "engine/device/Files.h"
#include "features/cards/ZVCardManager.h"
#include "features/mail/ZEmailManager.h"
#include "features/replays/ZArenaReplayManager.h"
#include "match/replay/CReplayManager.h"
#include "model/account/ZUserVCard.h"
#include "session/OnlineActionTypes.h"
#include "session/OnlineFixture.h"
#include "session/ZTimeManager.h"
#include "support/Documents.h"
#include "tables/CDataManager.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class Mailbox : public OnlineFixture {
protected:
    // ASSERT_TRUE leaves the function with a plain return, so this has to stay void.
    void Refresh() {
        ASSERT_TRUE(AnswerTo([&](auto completion) { mailbox.Refresh(completion); }));
    }

    ZEmailManager& mailbox = The<ZEmailManager>();
};

TEST_F(Mailbox, AGiftIsGrantedOnceHoweverOftenItIsClaimed) {
    SendMail({{"Gold", 500}});
    // A mail without an attachment is listed but not counted as a gift. It was sent second and the
    // gift is found at the back, so the newest mail comes first.
    SendMail(engine::JsonObject());
    Refresh();
    ASSERT_EQ(mailbox.ListMessage.size(), 2u);
    EXPECT_EQ(mailbox.NumberGiftCount, 1);
    const auto gift = mailbox.ListMessage.back();
    EXPECT_EQ(gift->Title + ": " + gift->Content, "Hello: For you");

    EXPECT_TRUE(Act(EOnlineAction::MailGiftRecieve, {{"msgID", gift->ID}}));
    // Announces the error before the repeated claims bring it about.
    ExpectError("taken already");
    for (int again = 0; again < 3; ++again)
        EXPECT_FALSE(Act(EOnlineAction::MailGiftRecieve, {{"msgID", gift->ID}}));
    Refresh();
    EXPECT_FALSE(mailbox.HasNewEmail());

    // Another account must not see the mails that the player had loaded for the first one.
    LogIn(player, "Mai");
    EXPECT_THAT(mailbox.ListMessage, IsEmpty());
    LogIn(player, "Lan");
    // The gift of 500 is in here once; a second grant would make it 11'000.
    EXPECT_EQ(Profile().Gold(), 10'500);
}

TEST_F(Mailbox, AGiftToEverybodyIsListedUntilItIsTaken) {
    // This gift lies in the shared configuration and not in a mailbox. Its attachment is JSON
    // written inside a string, so it is parsed a second time.
    world.ReplaceSetting("GAME_CONFIG", R"({"Gifts": [{"_id": "g1", "m_Title": "Feast", "m_Tag": ["gift"],
        "m_Body": {"extra": "{\"Diamond\": 5}"}, "m_CreateTime": "2023-11-01T00:00:00Z"}]})");
    LogIn(player, "Lan");
    ASSERT_EQ(mailbox.NumberGlobalGiftCount, 1);
    EXPECT_TRUE(mailbox.ListMessageNews[0]->IsGift() && mailbox.ListMessageNews[0]->IsGlobalMessage);
    EXPECT_TRUE(Act(EOnlineAction::MailGiftRecieveGlobal, {{"msgID", "g1"}}));
    // The configuration still holds the gift when it is fetched again, so the player's own record
    // of having taken it must keep it out of the list. No completion is passed, hence the fixed
    // wait.
    ZServerManager::Instance()->GetOnlineConfig("GAME_CONFIG", nullptr, true);
    player.Wait(1);
    EXPECT_FALSE(mailbox.HasNewEmail());
}

TEST(ZEmailMessage, NeedsAnIDATitleAndADate) {
    // Flags left out at the end of a row are false. The first three rows fail for a missing date,
    // an unreadable date and a body that is no object. The others show that a gift needs both the
    // tag and an "extra", and that an empty "arg" counts as none while an object or its text gives
    // one.
    const struct {
        const char* more;
        bool parses, isGift, hasArg;
    } cases[] = {
        {R"("m_Tag": ["gift"])", false},
        {R"("m_CreateTime": "yesterday")", false},
        {R"("m_CreateTime": "2024-01-01", "m_Body": "text")", false},
        {R"("m_CreateTime": "2024-01-01", "m_Tag": ["gift"], "m_Body": {"arg": ""})", true},
        {R"("m_CreateTime": "2024-01-01", "m_Body": {"arg": {"a": 1}, "extra": "{\"Gold\": 1}"})", true,
         false, true},
        {R"("m_CreateTime": "2024-01-01", "m_Tag": ["gift"], "m_Body": {"arg": "{}", "extra": "{\"Gold\": 1}"})",
         true, true, true},
    };
    for (const auto& [more, parses, isGift, hasArg] : cases) {
        ZEmailManager::ZEmailMessage mail;
        EXPECT_EQ(mail.Parse(*JsonOf(R"({"_id": 1, "m_Title": "Hello", )" + std::string(more) + "}")), parses)
            << more;
        EXPECT_EQ(mail.IsGift(), isGift) << more;
        EXPECT_EQ(mail.Arg != nullptr, hasArg) << more;
    }
}

class ReplayTransfer : public OnlineFixture {
protected:
    // Answers its key.
    std::string Upload(std::string_view text) {
        const std::string path = engine::GameFolders().temporary / "recorded.txt";
        ZCore::ZFileHelper::WriteCompressTextToFile(path, text);
        uploaded = ZCore::ZFileHelper::ReadFileAsBase64(path).value();
        const engine::SharedJson key =
            AnswerTo([&](auto done) { replays.UploadReplay("match 7", uploaded, done); });
        return key ? engine::Text(*key) : "";
    }
    bool Plays(const std::string& key) {
        std::optional<bool> plays;
        replays.DownloadAndPlay(key, {this, [&](bool result) { plays = result; }});
        player.WaitUntil([&] { return plays.has_value(); });
        // No answer at all counts as not played.
        return plays.value_or(false);
    }

    ZArenaReplayManager& replays = The<ZArenaReplayManager>();
    std::string uploaded;
};

TEST_F(ReplayTransfer, AReplayGoesUpAndComesDownTheSame) {
    std::string text;
    // The products wrap at 100'003, which gives long, irregular text: 12 yields 95'028 and 13
    // yields 2'944. The largest product is about 792 million and still fits an int.
    for (int number = 0; number < 100'000; ++number) text += engine::ToText(number * 7919 % 100'003);
    const std::string key = Upload(text);
    // The download runs under another account, so the key alone must be enough to get the replay.
    LogIn(player, "Mai");
    const engine::SharedJson downloaded = AnswerTo([&](auto done) { replays.DownloadReplay(key, done); });
    ASSERT_TRUE(downloaded);
    // Compared inside EXPECT_TRUE so that a failure doesn't print both long texts.
    EXPECT_TRUE(engine::Text(*downloaded) == uploaded);
}

TEST_F(ReplayTransfer, TheRecorderHandsOnTheServersKeyButWaitsOnlySoLongForIt) {
    CReplayManager& recorder = *CReplayManager::Instance();
    std::vector<std::string> keys;
    // Records an empty match and updates the recorder until its file exists. Each update passes 0
    // seconds, so none of the time allowed for the upload is used up here.
    const auto recordAndSend = [&] {
        recorder.Init();
        recorder.OnMatchStart();
        recorder.Stop(true, "match7", {this, [&](const std::string& key) { keys.push_back(key); }});
        EXPECT_TRUE(AdvanceUntil([&] {
            recorder.UpdateReplayRecorder(0);
            return std::filesystem::exists(CReplayManager::FilePath());
        }));
    };
    recordAndSend();
    // A single step of 30 uses up the waiting time before the server's answer is taken in, so the
    // callback gets an empty key.
    recorder.UpdateReplayRecorder(30);
    EXPECT_THAT(keys, testing::ElementsAre(""));

    recordAndSend();
    // This time the recorder's clock stands still, and the real key arrives.
    player.WaitUntil([&] { return keys.size() == 2; });
    ASSERT_EQ(keys.size(), 2u);
    EXPECT_EQ(keys.back(), recorder.GetLastReplayUploadKey());
    const engine::SharedJson file = AnswerTo([&](auto done) { replays.DownloadReplay(keys.back(), done); });
    ASSERT_TRUE(file);
    EXPECT_EQ(engine::Text(*file), ZCore::ZFileHelper::ReadFileAsBase64(CReplayManager::FilePath()));
}

TEST_F(ReplayTransfer, OnlyARealReplayIsPlayed) {
    AllowErrors("eplay");
    EXPECT_FALSE(Plays("no such key"));
    EXPECT_FALSE(Plays(Upload("no replay")));
    EXPECT_TRUE(Plays(Upload(R"([{"h": 1, "d": [0]}])")));
    EXPECT_TRUE(CDataManager::Instance()->ReplayViewerInfo);
}

class Cards : public OnlineFixture {
protected:
    // The IDs of the cards that it gets; `asked` are those that the server was asked for.
    std::vector<std::string> Query(const std::vector<std::string>& ids) {
        std::optional<std::vector<std::string>> got;
        cards.QueryUserVCards(ids, {this, [&](const ZVCardManager::Found<ZUserVCard>& found) {
                                        got.emplace();
                                        for (const auto& card : found.cards) got->push_back(card->_ID);
                                        asked = found.invalidIDs;
                                    }});
        player.WaitUntil([&] { return got.has_value(); });
        // Throws if no answer came, so a lost callback can't pass for an empty result.
        return got.value();
    }

    ZVCardManager& cards = The<ZVCardManager>();
    std::vector<std::string> asked;
};

TEST_F(Cards, TheServerIsAskedOnlyForThoseThatAreMissingOrExpired) {
    // The server doesn't know "nobody", and the result simply leaves it out.
    EXPECT_THAT(Query({"r1", "nobody", ID()}), ElementsAre("r1", ID()));
    EXPECT_EQ(cards.GetExistedUserVCard(ID())->Name, Profile().Name());
    // Cards already at hand come before fetched ones, whatever the order of the request.
    EXPECT_THAT(Query({"r2", "r1"}), ElementsAre("r1", "r2"));
    EXPECT_THAT(asked, ElementsAre("r2"));

    // The expiry time itself still counts as valid; one millisecond later the card is asked for
    // again.
    const int64_t end = cards.GetExistedUserVCard(ID())->ExpireTime;
    ZTimeManager::SyncOnlineTime(end);
    EXPECT_THAT(Query({ID()}), ElementsAre(ID()));
    EXPECT_THAT(asked, IsEmpty());
    ZTimeManager::SyncOnlineTime(end + 1);
    // Time alone removes no card. "r1" can still be read here and is gone only after the next
    // query, although that query names another ID.
    EXPECT_TRUE(cards.GetExistedUserVCard("r1"));
    EXPECT_THAT(Query({ID()}), ElementsAre(ID()));
    EXPECT_THAT(asked, ElementsAre(ID()));
    EXPECT_FALSE(cards.GetExistedUserVCard("r1"));  // it lay on the way
}

TEST_F(Cards, PlayersAreOnlineByTheServerAndBotsByPlan) {
    // The player's own ID is planned as a bot too, so that the server's answer has something to
    // overrule.
    for (const std::string& id : {ID(), std::string("gb_1")}) {
        const auto bot = std::make_shared<ZUserOnlineVCard>(id, ZUserOnlineVCard::OnlineNow);
        bot->SetOffline(1000);
        cards.CacheBotOnlineVCards(bot);
    }
    const int64_t leaves = cards.GetExistedUserOnlineVCard("gb_1")->TargetOfflineTime;
    ASSERT_TRUE(AnswerTo([&](auto done) { cards.QueryUserOnlineVCards(std::vector{ID()}, done); }));
    // The wait outlasts both plans. The bot has left at its planned time, while the player, whom
    // the server reported, is still online.
    player.Wait(2);
    EXPECT_EQ(cards.GetExistedUserOnlineVCard(ID())->LastActiveTime, ZUserOnlineVCard::OnlineNow);
    EXPECT_EQ(cards.GetExistedUserOnlineVCard("gb_1")->LastActiveTime, leaves);
}

}  // namespace
