/*
 * Sends requests for guilds, the arena leaderboard and castles, and checks both what goes out and
 * what the caller is told. In the guild tests a Note is handed over as completion, and its outcome
 * lands in answers, which RunUntil waits for. Prepare queues the server's replies beforehand, one
 * call for each batch and in the order of the batches. Sent reads the last posted form back. The
 * castle test works with the clock instead and asks which castles are due for an update.
 */
#include "features/ZArenaLeaderboard.h"
#include "features/ZCastleManager.h"
#include "features/ZGuildManager.h"
#include "model/castle/ZCastleOwner.h"
#include "session/OnlineActionTypes.h"
#include "session/SessionFixture.h"
#include "session/connection/ZResponse.h"
#include "support/OfflineAccount.h"

#include <boost/json.hpp>

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using ZClientV2::ZResponse;

class FeatureRequests : public SessionFixture {
protected:
    static constexpr int Accepted = 0, Full = 4090, Lost = ZResponse::NoAnswer;

    FeatureRequests() { Login("Lan"); }

    ZGuildManager::Completion Note(std::string name) {
        // A null answer is noted as NoAnswer, the same value as Lost, so a request that got
        // nothing can be compared in one list with accepted and refused ones.
        return {this, [this, name](const ZResponse* answer) {
                    answers.emplace_back(answer ? answer->Error : ZResponse::NoAnswer, name);
                }};
    }
    // The outcome of the next batch.
    void Prepare(int outcome) {
        const std::string envelope = engine::WriteJson({{"err", outcome}, {"reason", "full"}});
        engine::JsonArray checked;
        checked.push_back({{"s", 200}, {"t", "t"}, {"r", envelope}});
        server.Next("/profile", {.body = outcome == Lost ? "nonsense" : R"({"id": "t", "rt": 0})"});
        // A lost batch ends at its unreadable ticket and does not ask for the response. A reply
        // queued here all the same would be left over for the next batch.
        if (outcome != Lost) server.Next("/check_response", {.body = engine::WriteJson(checked)});
    }
    // The name and the arguments of the action that was just sent, without its time.
    std::string Sent() {
        EXPECT_TRUE(RunUntil([&] { return !answers.empty(); }));
        // Emptied so that the next Sent waits for its own answer and not for this one.
        answers.clear();
        const std::string form = server.Forms("/profile").back();
        // Both brackets belong to the cut, hence the 2: in [{"a":1}] the end is found at 7, and 7
        // + 2 - 0 takes all nine characters.
        const size_t begin = form.find("[{"), end = form.rfind("}]");
        engine::Json action = JsonOf(form.substr(begin, end + 2 - begin))->at(0);
        // stable_erase keeps the other arguments in their order, which the comparison as text
        // depends on.
        action.at("args").as_object().stable_erase("_time");
        return engine::Text(action.at("name")) + engine::WriteJson(action.at("args"));
    }

    ZGuildManager guilds;
};

TEST_F(FeatureRequests, AGuildsKeepTheKindsOfTheirArguments) {
    guilds.SuggestGuild(true, Note(""));
    EXPECT_EQ(Sent(), R"(ActionGuildSuggest{"isTut":1})");
    guilds.SearchGuild(false, "Wi", Note(""));
    EXPECT_EQ(Sent(), R"(ActionGuildSearch{"isRandom":false,"regex":"Wi","token":"token of Lan"})");
    guilds.GuildHistoryV2(1, 1'700'000'000'000, Note(""));
    EXPECT_EQ(Sent(), R"(ActionGuildHistoryV2{"fromTime":1,"toTime":1700000000000})");
    guilds.GuildDonateItem("q1", {{"itm_11", 2}}, Note(""));
    EXPECT_EQ(Sent(), R"(ActionGuildDonateItem{"taskID":"q1","donateItems":"{\"itm_11\":2}"})");
    guilds.GuildBossMatchMissionStart(std::vector<std::string>{"h1", "h2"}, Note(""));
    EXPECT_EQ(Sent(), R"(ActionGuildBossMatchStart{"heroes":"h1|h2"})");
}

// Whatever those hear that are under way with it, and also when its own never comes.
TEST_F(FeatureRequests, EachHearsItsOwnAnswer) {
    ExpectError("full");
    ExpectError("is no ticket");
    for (const auto& [poll, application] : {std::pair(Accepted, Full), {Full, Accepted}, {Accepted, Lost}}) {
        answers.clear();
        // Two outcomes are queued, so the application must travel in a second batch: were it to
        // join the poll's, it would hear the poll's outcome.
        Prepare(poll);
        Prepare(application);
        guilds.GetGuild(Note("poll"));
        guilds.JoinGuild("g1", "", Note("application"));
        ASSERT_TRUE(RunUntil([&] { return answers.size() == 2; }));
        EXPECT_THAT(answers, ElementsAre(std::pair(poll, "poll"), std::pair(application, "application")));
    }
}

TEST_F(FeatureRequests, AGuildHearsNoRefusalOfWhatHasWaited) {
    ExpectError("full");
    Prepare(Full);
    Prepare(Accepted);
    // This action already waits when the guild's request comes. It goes out first and takes the
    // 4090, and the application gets the acceptance of the second batch.
    ZAccount::Instance()->AddOnlineAction(EOnlineAction::ChacacrerSkillLevelUp);
    guilds.JoinGuild("g1", "", Note("application"));
    ASSERT_TRUE(RunUntil([&] { return !answers.empty(); }));
    EXPECT_THAT(answers, ElementsAre(std::pair(Accepted, "application")));
}

TEST_F(FeatureRequests, ALeaguesBoardComesWholeOrNotAtAll) {
    ZArenaLeaderboard boards;
    const auto boardFor = [&](const char* envelope) {
        server.SetResult("/data", envelope);
        // The outer optional tells whether an answer has come at all, the pointer inside whether
        // it brought a board.
        std::optional<std::shared_ptr<const ZArenaLeaderboard::LeaderboardInfo>> board;
        boards.QueryArena2Leaderboard({this, [&](const auto& answer) { board = answer; }});
        EXPECT_TRUE(RunUntil([&] { return board.has_value(); }));
        return board.value_or(nullptr);
    };
    // The bare 3 is no entry and is passed over, which leaves a size of 1. The score is sent as
    // text and arrives as the number 50.
    const auto board = boardFor(R"({"err": 0, "data": {"usrID": "u7", "around": [],
        "top": [3, {"member": "r1", "rank": 1, "score": "50", "avatar": null}]}})");
    ASSERT_TRUE(board);
    EXPECT_EQ(std::pair(board->Top.size(), board->Top.at(0).Score), std::pair(1ul, 50));
    EXPECT_THAT(server.Forms("/data").back(), HasSubstr("get_assault_lb"));
    EXPECT_FALSE(boardFor(R"({"err": 400})"));
    ExpectError("top is missing");
    EXPECT_FALSE(boardFor(R"({"err": 0, "data": {"usrID": "u7"}})"));
}

using CastleCache = OfflineAccount;

TEST_F(CastleCache, AnOwnerIsFreshForAQuarterOfAnHourOrUntilTheCastleFalls) {
    ZCastleManager& castles = *ZCastleManager::Instance();
    Receive(R"({"Castle": {"22016": {}}})");
    castles.SetCastleOwnerEndTime(22008, 5);
    EXPECT_THAT(castles.GetCastleIDsNeedUpdateLayout(1), ElementsAre(22008));
    EXPECT_THAT(castles.GetCastleIDsNeedUpdateLayout(ZCastleManager::OwnCastles), ElementsAre(22016));

    const std::shared_ptr<ZCastleOwner> owner = castles.GetCastleOwners(1).at(0);
    EXPECT_FALSE(owner->Profile);
    // A quarter of an hour is 900,000 ms. The limit itself still counts as fresh, and one
    // millisecond more makes the castle due again.
    SetTime(Now + 900'000);
    EXPECT_THAT(castles.GetCastleIDsNeedUpdateLayout(1), IsEmpty());
    SetTime(Now + 900'001);
    EXPECT_THAT(castles.GetCastleIDsNeedUpdateLayout(1), ElementsAre(22008));

    // The data goes into the owner that was handed out before, so pointers held elsewhere see the
    // new profile. It also makes the castle fresh again.
    castles.SetCastleOwnerData(22008, JsonOf(R"({"Name": "s1:Bo"})").get());
    EXPECT_EQ(owner->Profile->Name(), "Bo");
    EXPECT_THAT(castles.GetCastleIDsNeedUpdateLayout(1), IsEmpty());
    castles.SetCastleOwnerUpdateTime(22008, 0);
    EXPECT_THAT(castles.GetCastleIDsNeedUpdateLayout(1), ElementsAre(22008));
}

}  // namespace
