/*
 * Tests the rules that hold across the whole server: battles and their rewards, quests, the
 * passing of time, mail, orders, settings, chat and the queue of answers. Most tests play as the
 * guest through requests, with Begin and End around a battle, and use Change or MoveClock to
 * arrange what a client could not. The FrontDesk tests post questions directly, get a ticket for
 * each and collect the answers with it. Several tests rely on which answer carries a piece of
 * news, so the order of their requests matters.
 */
#include "devserver/FrontDesk.h"
#include "devserver/ServerFixture.h"
#include "devserver/chat/ChatRooms.h"
#include "devserver/game/world/Mail.h"
#include "support/TestLog.h"

namespace {

using namespace engine;
using devserver::Day, devserver::Hour, devserver::Player, devserver::Second;

class Server : public ServerFixture {
protected:
    // The step lies between twelve hours back and twelve ahead and stays within the day: at 10:00
    // it is 24 - 10 - 12 = 2 hours forward, at 18:00 it is 6 hours back.
    Server() {
        // At noon, so that no test meets midnight by chance.
        world.MoveClock(Day - world.Now() % Day - 12 * Hour);
        Change([](Player& player) { player.AddCharacter("h2"); });
        // Fetches everything once, so that a list of heroes in a later answer has a cause in the
        // test itself.
        guest.Load();
    }

    int Begin(int node, const std::string& heroes = "h2") {
        const int error =
            guest.Ask("/match", "campaign_begin",
                      {{"nodeId", ToText(node)}, {"selectedHero", heroes}, {"selectedPet", ""}});
        // Overwritten by refused calls too, so End belongs after a Begin that succeeded.
        match = Get<std::string>(guest.data, "_id");
        return error;
    }
    // Takes the guest as an argument, so that a stranger can try to end somebody else's match.
    int End(Guest& who, int stars = 3) {
        return who.Ask("/match", "campaign_end", {{"matchID", match}, {"star", ToText(stars)}});
    }
    // A failed ASSERT leaves this method but not the test that called it.
    void Win(int node, int stars = 3) {
        ASSERT_EQ(Begin(node), 0) << node;
        ASSERT_EQ(End(guest, stars), 0) << node;
    }

    std::string match;
};

TEST_F(Server, AWinPaysOnceAndOpensTheWay) {
    // With this point the 6 from the win lift the account from level 1 to 2, which "1_2_6" reports
    // below.
    Change([](Player& player) { player.profile["Exp"] = 1; });
    EXPECT_EQ(Begin(20002), 400);
    EXPECT_EQ(Begin(20001, "h3"), 400);
    EXPECT_EQ(Begin(20001, "h2,h2"), 400);
    ASSERT_EQ(Begin(20001), 0);
    // The three refused attempts cost no energy: 60 - 6 = 54.
    EXPECT_EQ(guest.Number("Energy/Quantity"), 54);
    // The drops are settled when the battle begins, and the end has to pay exactly these.
    const Json drops = guest.At("PreReward/ListItemID");

    Guest thief(server->Address(), "thief");
    EXPECT_EQ(End(thief), 400);
    ASSERT_EQ(End(guest, 2), 0);
    EXPECT_EQ(guest.At("RewardInfo/ListItemID"), drops);
    EXPECT_EQ(guest.At("RewardInfo/AccountExp"), "1_2_6");
    EXPECT_EQ(guest.At("RewardInfo/ListCharacterExp"), "h2_1_2_60");
    EXPECT_EQ(guest.At("_AccLevelUp"), JsonArray{1});
    EXPECT_EQ(guest.Number("Energy/Quantity"), 54 + 6);
    EXPECT_EQ(guest.At("LiteCampaign/ListNode"), (JsonObject{{"20001", 2}, {"20002", 0}, {"21001", 0}}));
    EXPECT_EQ(guest.At("Tutorial"), nullptr);

    // A repeated report gets the same reward in its answer, but nothing is paid again and its
    // third star is not recorded, hence no LiteCampaign.
    ASSERT_EQ(End(guest, 3), 0);
    EXPECT_EQ(guest.At("RewardInfo/ListItemID"), drops);
    EXPECT_EQ(guest.Number("Gold"), 10'600);
    EXPECT_EQ(guest.Number("Diamond"), 120);
    EXPECT_EQ(guest.At("LiteCampaign"), nullptr);

    // A new match on the same node. The 99 stars are cut to 3, and the diamonds stay at 120.
    Win(20001, 99);
    EXPECT_EQ(guest.Number("Diamond"), 120);
    EXPECT_EQ(guest.Number("LiteCampaign/ListNode/20001"), 3);
    EXPECT_EQ(guest.Number("LiteCampaign/Status/21001/Turn"), 3);
}

TEST_F(Server, WhatTheRulesAllowSinceYesterdayIsOpen) {
    Win(20001, 1);
    Change([](Player& player) {
        // Takes away a node that the win had opened, as if the rule that opens it were newer than
        // the win.
        player.profile["Campaign"].as_object()["ListNode"].as_object().erase("21001");
    });
    world.MoveClock(Day);
    // The new day is applied before the function gets the player, so the node is back already.
    Change([](Player& player) { EXPECT_TRUE(player["Campaign"]["ListNode"]["21001"]); });
}

TEST_F(Server, TheFifthNodeIsFoughtOnce) {
    for (const int node : {20001, 20002, 20003}) Win(node);
    EXPECT_THAT(guest.At("_QuestDone").as_array(), testing::Contains("m1001"));
    Win(20004);
    // Here -1 is kept as the result, and it still opens 20006, but the node cannot be fought
    // again.
    Win(20005, -1);
    EXPECT_EQ(guest.Number("LiteCampaign/HighestNodeID"), 20006);
    EXPECT_EQ(guest.At("LiteCampaign/ListNode/20005"), -1);
    EXPECT_EQ(Begin(20005), 400);
}

TEST_F(Server, AQuestThatOpensCountsABattleThatIsWonAlready) {
    for (const int node : {20001, 20002, 20003, 20004, 20005, 20006}) Win(node);
    const auto claim = [&](const char* quest) { return guest.Act("TaskComplete", {{"taskID", quest}}); };
    EXPECT_EQ(claim("m1001"), 0);
    // The battle for m1002 was won before the quest opened, so it is reported as done at once and
    // not as new.
    EXPECT_EQ(guest.At("_QuestDone"), JsonArray{"m1002"});
    EXPECT_EQ(guest.At("_QuestNew"), nullptr);
    EXPECT_EQ(claim("m1002"), 0);
    EXPECT_EQ(guest.At("_QuestNew"), (JsonArray{"m1003", "d6"}));
    EXPECT_EQ(claim("m1003"), 400);
}

TEST_F(Server, AVeteranLacksNothingThatANewcomerHas) {
    const auto read = [](const char* name) {
        const auto path = GameFolders().content / "Server" / name;
        return ParseJson(ReadFile(path).value(), nullptr, JsonComments::Allow).value().as_object();
    };
    const JsonObject veteran = read("Veteran.json");
    // Compares the names of the fields, not their values.
    for (const auto& [key, value] : read("NewPlayer.json")) EXPECT_TRUE(veteran.contains(key)) << key;
    Change([&](Player& player) {
        for (const Json& hero : veteran.at("ListHero").as_array()) {
            const std::string id = Get<std::string>(hero, "_ID");
            // The fixture's player has h2 already.
            if (!player.Owns(id)) player.AddCharacter(id);
            for (const auto& [key, value] : player.Character(id))
                EXPECT_TRUE(hero.as_object().contains(key)) << id << " " << key;
        }
    });
}

TEST_F(Server, TimeBringsEnergyTicketsAndANewDay) {
    Change([](Player& player) {
        player.Pay("Energy", 60);
        player.Pay("LGTicket", 1);
        player.Tally("shop_exchangeGold");
    });
    EXPECT_EQ(Begin(20001), 412);
    // Eleven minutes bring two points of energy and stay within the same day, so the daily count
    // must survive.
    world.MoveClock(11 * 60 * Second);
    guest.Act("DeviceResume");
    EXPECT_EQ(guest.Number("Energy/Quantity"), 2);
    EXPECT_EQ(guest.Number("_Stat/_daily/shop_exchangeGold"), 1);

    // From 12:11 this leads to 1:11 on the next day. Energy has filled up to 60 and goes no
    // further.
    world.MoveClock(13 * Hour);
    Guest tomorrow(server->Address());
    EXPECT_EQ(tomorrow.Number("Energy/Quantity"), 60);
    EXPECT_EQ(tomorrow.Number("LGTicket"), 1);
    EXPECT_EQ(tomorrow.At("_Stat/_daily/shop_exchangeGold"), nullptr);
    EXPECT_TRUE(tomorrow.data.at("etc").as_object().contains("_DailySignIn"));
}

TEST_F(Server, ARefusalKeepsWhatWentBeforeAndTheNextAnswerTellsEverything) {
    const auto step = [](int number) {
        return JsonObject{{"name", "ActionTutorial"}, {"args", JsonObject{{"step", number}}}};
    };
    // The first action is kept, the unknown second one is refused, and the third must not run:
    // Tutorial stays at 10 and there is no itm_11.
    EXPECT_EQ(guest.ActAll({step(10), JsonObject{{"name", "ActionFly"}}, step(20)}), 400);
    guest.Act("DeviceResume");
    // After a refusal the server tells the whole state again, though no hero has changed, and does
    // so once.
    EXPECT_EQ(guest.At("LiteListHero/0/_ID"), "h2");
    EXPECT_EQ(guest.Number("ListItem/itm_11"), 0);
    guest.Act("DeviceResume");
    EXPECT_EQ(guest.At("LiteListHero"), nullptr);
    guest.Load();
    EXPECT_EQ(guest.Number("Tutorial"), 10);
    EXPECT_EQ(guest.At("_server"), nullptr);
}

TEST_F(Server, AfterAFailureTheNextAnswerTellsEverything) {
    ExpectError("the server failed");
    // SQLite then refuses writes on this connection, so the request fails when it tries to store
    // its result. It has to be switched off again before the next request.
    devserver::Run(world.database, "pragma query_only = on");
    EXPECT_EQ(guest.Act("Tutorial", {{"step", 10}}), 500);
    devserver::Run(world.database, "pragma query_only = off");
    guest.Act("DeviceResume");
    EXPECT_EQ(guest.At("LiteListHero/0/_ID"), "h2");
    guest.Act("DeviceResume");
    EXPECT_EQ(guest.At("LiteListHero"), nullptr);
}

TEST_F(Server, NewsWaitForAnAnswerFromWhichTheGameReadsThem) {
    Guest player(server->Address());  // with a log-in that is young at midnight
    Change([](Player& account) { devserver::Mail(account, {.title = "Hello", .gift = {.accountExp = 7}}); });
    world.MoveClock(12 * Hour);
    Change([](Player&) {});  // somebody else meets the new day first
    // Relies on the letter having been given the id 3.
    const JsonObject claim{{"name", "ActionRecieveGift"}, {"args", JsonObject{{"msgID", "3"}}}};
    // The first claim works and raises the level, the second is refused because the gift is gone.
    // The level-up therefore happens in a request whose answer is a refusal.
    EXPECT_EQ(player.ActAll({claim, claim}), 400);
    ASSERT_EQ(player.Ask("/match", "campaign_begin",
                         {{"nodeId", "20001"}, {"selectedHero", "h2"}, {"selectedPet", ""}}),
              0);
    // An answer from /match does not carry the news, and must not use it up either.
    EXPECT_EQ(player.At("_AccLevelUp"), nullptr);

    player.Act("DeviceResume");
    EXPECT_EQ(player.At("_AccLevelUp"), JsonArray{1});
    EXPECT_EQ(player.Number("_DailySignIn"), 1);
    EXPECT_EQ(player.Number("_notice/conf/EVENT_CONFIG"), 1);
    player.Act("DeviceResume");
    EXPECT_EQ(player.At("_AccLevelUp"), nullptr);
}

TEST_F(Server, AGiftToEverybodyIsTakenOnceAndOnlyUntilItExpires) {
    world.ReplaceSetting("GAME_CONFIG", R"({"Gifts": [{"_id": "old", "m_ExpireTime": "2001-01-01T00:00:00Z"},
                                                      {"_id": "new", "m_ExpireTime": "2999-01-01T00:00:00Z"}]})");
    EXPECT_EQ(guest.Act("RecieveGiftGlobal", {{"msgID", "old"}}), 400);
    // The second attempt fails because the gift was taken, the old one above because its time is
    // over.
    EXPECT_EQ(guest.Act("RecieveGiftGlobal", {{"msgID", "new"}}), 0);
    EXPECT_EQ(guest.Act("RecieveGiftGlobal", {{"msgID", "new"}}), 400);
}

TEST_F(Server, AGiftIsTakenOnceAndOnlyByItsOwner) {
    Change([](Player& player) {
        devserver::Mail(player, {.title = "Hello", .gift = {{{"Gold", 500}}, {"itm_11"}}});
    });
    Guest thief(server->Address(), "thief");
    thief.Ask("/message", "me", {}, "zmessage");
    // The thief has letters of his own, but not this one.
    EXPECT_NE(thief.data.at(0).at("m_Title"), "Hello");
    guest.Ask("/message", "me", {}, "zmessage");
    const JsonObject letter{{"msgID", guest.data.at(0).at("_id")}};
    // The refusal must leave the gift untouched, as the owner takes it right after.
    EXPECT_EQ(thief.Act("RecieveGift", letter), 400);
    EXPECT_EQ(guest.Act("RecieveGift", letter), 0);
    EXPECT_EQ(guest.Act("RecieveGift", letter), 400);
    guest.Load();
    EXPECT_EQ(guest.Number("Gold"), 10'500);
    EXPECT_EQ(guest.Number("ListItem/itm_11"), 1);
}

TEST_F(Server, AnOrderHasAShortName) {
    world.isPlayMoney = true;
    EXPECT_EQ(guest.Buy(std::string(200, 'x')), 0);
    // 200 characters are the longest name that is accepted.
    EXPECT_EQ(guest.Buy(std::string(201, 'x')), 400);
}

TEST_F(Server, AnOrderPaysOnceAndOnlyWhoWasFirst) {
    world.isPlayMoney = true;
    Guest thief(server->Address(), "thief");
    EXPECT_EQ(guest.Buy("order"), 0);
    // The two refusals differ: 4094 tells the buyer that he has used this order himself, 4093 that
    // somebody else has.
    EXPECT_EQ(guest.Buy("order"), 4094);
    EXPECT_EQ(thief.Buy("order"), 4093);
}

TEST_F(Server, AConfigurationTravelsOnlyWhenItHasChanged) {
    guest.Act("GetConfig", {{"key", "GAME_CONFIG"}, {"hash", ""}});
    EXPECT_TRUE(guest.At("OnlineConfig/GAME_CONFIG/d").is_object());
    // Sends back the hash from the first answer, so the content is left out.
    guest.Act("GetConfig", {{"key", "GAME_CONFIG"}, {"hash", guest.At("OnlineConfig/GAME_CONFIG/h")}});
    EXPECT_EQ(guest.At("OnlineConfig/GAME_CONFIG/d"), nullptr);
    // NewPlayer exists among the server's content, but is not given out on request.
    EXPECT_EQ(guest.Act("GetConfig", {{"key", "NewPlayer"}}), 400);
}

TEST_F(Server, RivalsHaveCardsLikeAnybody) {
    guest.Ask("/data", "vcard", {{"listJid", "r60,nobody," + guest.id}});
    // The unknown name is left out without making the whole request fail.
    EXPECT_EQ(guest.data.as_object().size(), 2u);
    EXPECT_EQ(guest.data.at("r60").at("GameData").at("Level"), 30);
}

TEST_F(Server, NobodyDrownsOutTheChatOrTakesAllItsPlaces) {
    devserver::ChatRooms rooms(world);
    int heard = 0;
    const auto enter = [&](const Guest& who) {
        // On the heap, so that a chatter keeps its address while the list of devices grows.
        auto chatter = std::make_unique<devserver::Chatter>(
            *rooms.Identify("/socket.io/?token=" + UrlEncode(who.token)));
        chatter->send = [&](const std::string&) { ++heard; };
        return chatter;
    };
    const Guest other(server->Address(), "other");
    const auto listener = enter(other);
    ASSERT_TRUE(rooms.Enter(*listener));
    std::vector<std::unique_ptr<devserver::Chatter>> devices;
    do {
        devices.push_back(enter(guest));
    } while (rooms.Enter(*devices.back()) && devices.size() < 100);
    // The sixth is the one that was turned away, so one account gets five places; the 100 merely
    // ends the loop if nobody is refused.
    EXPECT_EQ(devices.size(), 6u);

    devserver::Chatter& speaker = **std::prev(devices.end(), 2);  // the last one that came in
    // What comes back to the speaker himself is not counted.
    speaker.send = [](const std::string&) {};
    const auto say = [&](int lines) {
        heard = 0;
        while (lines-- > 0) rooms.Hear(speaker, R"(42["chat message",{"c":"Hear ye"}])");
        return heard;
    };
    // Ten lines get through at once, and three more after three seconds, which is one a second.
    EXPECT_EQ(say(100), 10);
    world.MoveClock(3 * Second);
    EXPECT_EQ(say(100), 3);
}

TEST_F(Server, AFloodOfQuestionsCostsNobodyElseAnAnswer) {
    devserver::FrontDesk desk(world, "");
    const std::string question = "service=zrud_betagm&method=syncTime&token=";
    const auto ticket =
        Get<std::string>(*ParseJson(desk.Post("/data", question + UrlEncode(guest.token)).body), "id");
    // These come without the guest's token and must not push out the answer that is waiting for
    // him.
    for (int i = 0; i < 4200; ++i) desk.Post("/data", question);
    EXPECT_EQ(ParseJson(desk.Post("/check_response", "ids=" + ticket).body)->at(0).at("s"), 200);
    // A ticket named twice in one request is answered once.
    const std::string twice = "ids=" + ticket + "," + ticket;
    EXPECT_EQ(ParseJson(desk.Post("/check_response", twice).body)->as_array().size(), 1u);
}

TEST_F(Server, LongAnswersComeOneAfterTheOther) {
    // Makes each answer so long that two fit into one response and three do not.
    Change([](Player& player) { player.profile["Diary"] = std::string(700'000, 'x'); });
    devserver::FrontDesk desk(world, "");
    const std::string question = "service=zrud_betagm&method=load&token=" + UrlEncode(guest.token);
    std::vector<std::string> tickets;
    for (int i = 0; i < 3; ++i)
        tickets.push_back(Get<std::string>(*ParseJson(desk.Post("/data", question).body), "id"));
    for (const size_t answers : {2u, 1u}) {
        const Json some = *ParseJson(desk.Post("/check_response", "ids=" + Join(tickets, ",")).body);
        EXPECT_EQ(some.as_array().size(), answers);
        // Drops the tickets that were answered, so that the second request asks for the rest.
        for (const Json& answer : some.as_array()) std::erase(tickets, Get<std::string>(answer, "t"));
    }
    EXPECT_TRUE(tickets.empty());
}

TEST_F(Server, AnAnswerIsForgottenWhenNobodyCanWantItAnyMore) {
    devserver::FrontDesk desk(world, "");
    const auto ask = [&] { return Get<std::string>(*ParseJson(desk.Post("/data", "method=x").body), "id"); };
    const auto status = [&](const std::string& ticket) {
        return ParseJson(desk.Post("/check_response", "ids=" + ticket).body)->at(0).at("s");
    };
    const std::string first = ask();
    world.MoveClock(6 * 60 * Second);
    const std::string second = ask();
    world.MoveClock(6 * 60 * Second);
    // Twelve minutes after the first question and six after the second, so an answer is kept for
    // at least six minutes but not for twelve.
    ask();
    EXPECT_EQ(status(first), 404);
    EXPECT_EQ(status(second), 200);
}

}  // namespace
