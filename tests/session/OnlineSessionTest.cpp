/*
 * Plays a logged-in client against the development server and checks that what the client holds
 * matches what the server would send afresh. The tests change world, the server's side, behind the
 * client's back; Act then flushes the waiting actions, and the answer brings the changes over.
 * Others look at refusals, a change of player, the clock, and configurations that travel only on
 * demand. The last two take away the token and the server, and expect the player to be able to log
 * in again.
 */
#include "engine/Frame.h"
#include "features/mail/ZEmailManager.h"
#include "model/account/ZCustomerServices.h"
#include "model/account/ZVIP.h"
#include "model/heroes/ZCharacter.h"
#include "model/items/ZItem.h"
#include "model/profile/ProfileRecords.h"
#include "model/tasks/ZTask.h"
#include "session/OnlineActionTypes.h"
#include "session/OnlineFixture.h"
#include "session/ZGameManager.h"
#include "session/ZServerConfig.h"
#include "session/ZTimeManager.h"
#include "session/connection/ZServerConnector.h"
#include "support/servers/RefusingLine.h"

namespace {

using devserver::Day;
using devserver::Hour;
using ZClientV2::ZResponse;

class OnlineSession : public OnlineFixture {
protected:
    // What the player would see of the profile.
    static std::set<std::string> Summary() {
        ZUserProfile& profile = Profile();
        // A set, so two profiles that list the same things in a different order count as equal.
        std::set<std::string> lines{
            engine::Format("{0}: level {1}+{2}, gold {3}, diamonds {4}, energy {5}, VIP {6}", profile.Name(),
                           profile.Level(), profile.Exp(), profile.Gold(), profile.Diamond(),
                           profile.Energy().Quantity(), profile.VIP()._VIP)};
        for (const auto& item : profile.ListItem()) {
            const int quantity = profile.GetQuantityItem(item->_ID);
            // Something used up may remain in a patched profile with a quantity of 0 where a fresh
            // load has no entry; the player sees no difference.
            if (quantity > 0) lines.insert(engine::Format("{0} x{1}", item->_ID, quantity));
        }
        for (const auto& hero : profile.ListHero()) {
            lines.insert(
                engine::Format("{0}: level {1}, power {2}", hero->_ID(), hero->Level(), hero->Power()));
        }
        for (const auto& task : profile.ListTask()) lines.insert("task " + task->_ID);
        return lines;
    }

    void ExpectSameAsAFreshLoad() {
        // Has to be taken before LogIn, which replaces the profile it describes.
        const std::set<std::string> patched = Summary();
        LogIn(player, "Lan");
        EXPECT_EQ(patched, Summary());
    }
};

TEST_F(OnlineSession, PartialProfilesLeaveTheClientEqualToAFreshLoad) {
    const std::set<std::string> atFirst = Summary();
    world.Change(ID(), [](devserver::Player& account) {
        account.AddCharacter("h2");
        account.AddItem("itm_12", 2);
    });
    SendMail({{"Gold", 500}, {"ListItem", "itm_11@2"}});
    SendMail({{"Diamond", 7}, {"ListItem", "itm_11"}});
    // These two only wait in the queue; the Act below sends them together with its own action.
    // Mail 1 brings two itm_11 and mail 2 one more, which makes the 3 expected afterwards.
    ZAccount::Instance()->AddOnlineAction(EOnlineAction::MailGiftRecieve, {{"msgID", "1"}});
    ZAccount::Instance()->AddOnlineAction(EOnlineAction::Tutorial, {{"step", 410000}});
    ASSERT_TRUE(Act(EOnlineAction::MailGiftRecieve, {{"msgID", "2"}}));
    EXPECT_EQ(Profile().GetQuantityItem("itm_11"), 3);

    world.MoveClock(Hour);
    world.Change(ID(), [](devserver::Player& account) {
        // Takes back the two given above, so that the next answer has to carry a loss as well as
        // gains.
        account.TakeItem("itm_12", 2);
        account.Grant({.accountExp = 20});
        account.AddExp("h2", 100);
    });
    ASSERT_TRUE(Act(EOnlineAction::GameResume));
    EXPECT_GT(Profile().GetHero("h2")->Level(), 1);
    // Rules out that the comparison below succeeds on a profile in which nothing ever changed.
    EXPECT_NE(Summary(), atFirst);
    ExpectSameAsAFreshLoad();
}

TEST_F(OnlineSession, TheAnswerAfterARefusalTakesBackWhatTheClientDidAhead) {
    ExpectError("taken already");
    SendMail({{"Gold", 500}});
    // The client gives itself items and spends diamonds of which the server knows nothing; the
    // next accepted answer has to undo both.
    Profile().AddItem("itm_13", 5);
    Profile().AddDiamond(-50);
    ZAccount::Instance()->AddOnlineAction(EOnlineAction::MailGiftRecieve, {{"msgID", "1"}});
    EXPECT_FALSE(Act(EOnlineAction::MailGiftRecieve, {{"msgID", "99"}}));
    EXPECT_EQ(ZAccount::Instance()->LastFlushActionResponse->Error, 400);
    ASSERT_TRUE(Act(EOnlineAction::GameResume));
    // The 500 from mail 1 are included: it was accepted although a later action of the same batch
    // was refused.
    EXPECT_EQ(Profile().Gold(), 10'500);
    ExpectSameAsAFreshLoad();
}

TEST_F(OnlineSession, WhatOnePlayerLeftWaitingDoesNotGoOutForTheNext) {
    // Never flushed for Lan. Mai has no such mail, so if the action went out with hers, the server
    // would refuse it and Act would return false.
    ZAccount::Instance()->AddOnlineAction(EOnlineAction::MailGiftRecieve, {{"msgID", "1"}});
    LogIn(player, "Mai");
    EXPECT_EQ(Profile().ID(), ID());
    EXPECT_TRUE(Act(EOnlineAction::GameResume));
}

TEST_F(OnlineSession, ComingBackFromTheBackgroundSetsTheClock) {
    const int today = ZTimeManager::GetDayNo();
    world.MoveClock(20 * Hour);
    engine::Frame::Pause(true);
    engine::Frame::Pause(false);
    player.Wait(2);
    EXPECT_NEAR(static_cast<double>(ZTimeManager::GetServerTimeNow() - world.Now()), 0, 1000);
    // This counts on a start at least four hours into the game's day; from there 20 hours cross
    // exactly one boundary.
    EXPECT_EQ(ZTimeManager::GetDayNo(), today + 1);
}

TEST_F(OnlineSession, AConfigurationTravelsOnlyWhenItHasChanged) {
    ASSERT_TRUE(ZServerConfig::Instance());
    EXPECT_TRUE(ZServerConfig::Instance()->CheckCrusadePackAvailble(1));
    world.ReplaceSetting("GAME_CONFIG", R"({"GuildWar": {"Generation": 4},
        "CustomerServices": {"email": "help@example.net", "title": "Help", "body": "{0}"},
        "News": [{"_id": "n1", "m_Title": "News", "m_CreateTime": "2023-11-01"}]})");
    The<ZGameManager>().Refresh(false, true);
    player.Wait(1);
    // Still the old value: the refresh does not ask for the configuration as long as no notice
    // says that it changed.
    EXPECT_EQ(ZServerConfig::Instance()->GuildWarGeneration(), 1);

    // The notice marks the configuration as changed. The refresh then fetches it and sets the mark
    // back to 0.
    Profile().Notice().ConfigGame = 1;
    The<ZGameManager>().Refresh(false, true);
    player.Wait(1);
    EXPECT_EQ(ZServerConfig::Instance()->GuildWarGeneration(), 4);
    EXPECT_EQ(Profile().Notice().ConfigGame, 0);
    EXPECT_EQ(ZServerManager::Instance()->CustomerServices().emailAddress, "help@example.net");

    // Dropping the configuration forces the client to build it anew at login. The answer's entry
    // comes without its content "d", so the 4 below can only stem from a copy that the client has
    // kept.
    ZServerConfig::Drop();
    LogIn(player, "Lan");
    const engine::Json& entry =
        ZAccount::Instance()->LastFlushActionResponse->Data->at_pointer("/etc/OnlineConfig/GAME_CONFIG");
    EXPECT_FALSE(engine::Find(entry, "d"));
    EXPECT_EQ(ZServerConfig::Instance()->GuildWarGeneration(), 4);
    EXPECT_EQ(The<ZEmailManager>().ListMessageNews.size(), 1u);
}

TEST_F(OnlineSession, OneBatchServesAllWhoAskedForConfigurations) {
    world.ReplaceSetting("GAME_CONFIG", R"({"a": 1})");
    world.ReplaceSetting("EVENT_CONFIG", R"({"b": 2})");
    std::vector<std::string> got;
    ZServerManager* hub = ZServerManager::Instance();
    const auto noting = [&](std::string who) -> engine::Callback<const ZResponse&> {
        // who is copied because noting has returned long before the answer arrives, while got
        // outlives the wait and is shared by reference.
        return {this, [&, who](const ZResponse& answer) {
                    got.push_back(who + engine::Get<std::string>(*answer.Data, "d"));
                }};
    };
    hub->GetOnlineConfig("EVENT_CONFIG", noting("events "), false);
    hub->GetOnlineConfig("GAME_CONFIG", noting("first "), false);
    hub->GetOnlineConfig("GAME_CONFIG", noting("second "), false);
    // Both configurations go out with this flush. The next one comes before any answer and must
    // not make anybody hear his twice.
    hub->Flush();
    // The lobby does so every few seconds.
    hub->Flush();
    player.Wait(1);
    // Answers are grouped by configuration, not by the order of asking: events asked first and
    // hears last.
    EXPECT_THAT(got, testing::ElementsAre(R"(first {"a":1})", R"(second {"a":1})", R"(events {"b":2})"));
    EXPECT_FALSE(hub->GetOnlineParamater("GAME_CONFIG") || hub->GetOnlineParamater("EVENT_CONFIG"));
}

TEST_F(OnlineSession, AConfigurationThatWasRefusedIsAskedForAgain) {
    world.ReplaceSetting("GAME_CONFIG", R"({"GuildWar": {"Generation": 4}})");
    Profile().Notice().ConfigGame = 1;
    ExpectError("These are no actions.");
    {
        // Requests are refused only while line lives, so the refresh and the wait for its answer
        // both have to stay inside this block.
        const RefusingLine line;
        The<ZGameManager>().Refresh(false, true);
        player.Wait(1);
    }
    // The notice is not set again here: it has to survive the refusal, or this refresh would ask
    // for nothing.
    The<ZGameManager>().Refresh(false, true);
    player.Wait(1);
    EXPECT_EQ(ZServerConfig::Instance()->GuildWarGeneration(), 4);
}

TEST_F(OnlineSession, AnExpiredTokenLeadsBackToTheStart) {
    world.MoveClock(2 * Day);
    ZAccount::Instance()->AddOnlineAction(EOnlineAction::GameResume);
    // With an expired token the callback must not run at all; the dialog takes its place, and
    // closing it logs the player out.
    ZAccount::Instance()->FlushAction({this, [](bool) { ADD_FAILURE(); }});
    EXPECT_EQ(player.WaitFor("Close").Reads("Content"), "Your session has ended. Please log in again.");
    player.Tap("Close");
    EXPECT_FALSE(ZAccount::IsLoggedIn());
    LogIn(player, "Lan");
    EXPECT_TRUE(Act(EOnlineAction::GameResume));
}

TEST_F(OnlineSession, AServerThatGoesAwayLeavesOneDialogAndThePlayerCanGoOn) {
    ExpectError("No answer from");
    // No server is expected to listen on port 1, so each request fails to connect.
    ZClientV2::ZServerConnector::GetInstance()->SetServer("http", "127.0.0.1:1");
    Ux().ShowLoading();
    ZTimeManager::OnResume();  // two requests
    player.Wait(3).Settle();
    EXPECT_THAT(player.Reads("Content"), testing::StartsWith("The server cannot be reached."));
    // One tap has to be enough: a second dialog, from the other failed request, would still show
    // its Content.
    EXPECT_FALSE(player.Tap("Close").Sees("Content"));
    EXPECT_FALSE(ZAccount::IsLoggedIn());
    LogIn(player, "Lan");
    EXPECT_TRUE(Act(EOnlineAction::GameResume));
}

}  // namespace
