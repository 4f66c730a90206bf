// The Lantern Cup, as it is played.
#include "devserver/DevServer.h"
#include "devserver/game/modes/Bouts.h"
#include "devserver/game/modes/Cup.h"
#include "devserver/game/player/Player.h"
#include "devserver/game/world/World.h"
#include "engine/device/Input.h"
#include "engine/scene/SceneObject.h"
#include "features/ZTournamentManager.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "model/tournament/ZTournament.h"
#include "session/OnlineActionTypes.h"
#include "session/ZAccount.h"
#include "session/ZServerManager.h"
#include "support/StorySteps.h"
#include "support/TestLog.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"

#include <thread>

namespace {

using namespace testing;

// In seconds, as the player's clock counts. The server's own devserver::Minute is used where its
// time is reckoned.
constexpr double Minute = 60;

// Nine heroes make three teams of three. Their levels fall from 12 for h2 to 4 for h8, so each
// level names one hero, and the stories can tap or look for a portrait by its number.
Profile Contender() {
    Profile profile = Profile().Level(12);
    int level = 12;
    for (const char* hero : {"h2", "h18", "h3", "h5", "h1", "h4", "h6", "h7", "h8"})
        profile.Hero(hero, level--);
    return profile;
}

// Two clocks are at work in these stories: clock.Pass leaps over minutes of the cup, while Wait
// lets the client run and ask for news. A leap is therefore followed by a wait before the screen
// is read.
class TournamentStories : public testing::Test {
protected:
    // Into the cup, as far as it has come after so many minutes.
    void Enter(int minutes = 0) {
        player.clock.Pass(minutes * Minute);
        player.Tap("PK").Settle().Wait(1);
        // While a cup is announced its tab is already open, and the tap is needed only in the
        // other case.
        if (!player.Sees("Tournament/Notice")) player.Tap("Tabs/Tournament").Wait(1);
    }
    void EnterWhenItIsOver() {
        Enter(30);
        // After the leap of thirty minutes the client is given nine waits of ten seconds to catch
        // up with the end.
        for (int round = 0; round < 9; ++round) player.Wait(10);
        EXPECT_THAT(player.Picture("Over").Reads("Notice"), HasSubstr("This cup is over"));
    }
    // One cup is forgotten, and the next opens in ten minutes.
    void WashTheDoor() {
        // The whole record of the cup is replaced, so state, teams and rounds are gone and only a
        // number and the next opening remain. The client is not told; it must find out by asking.
        // Stories that want the next cup pass eleven minutes, one more than the ten set here.
        OnServer(player, [](devserver::Player& account) {
            const int64_t next = account.world.Now() + 10 * devserver::Minute;
            devserver::CupOf(account) = {{"number", 1}, {"next", next}};
        });
    }
    // One entry for each team, its heroes joined by bars, as in "h5|h3|h4".
    static const std::vector<std::string>& Teams() { return ZTournament::Instance()->General.MyCurrentTeam; }
    // It is there once it has something to say.
    std::string Notice(float seconds = 1) {
        // A hidden notice gives an empty text instead of a failed read. With 0 seconds it can be
        // asked again and again inside WaitUntil.
        return player.Wait(seconds).Sees("Notice") ? player.Reads("Notice") : "";
    }

    Player player{Contender()};
};

TEST_F(TournamentStories, TheCupIsAnnouncedAndItsTeamsStayAsTheyWereChosen) {
    Enter();
    EXPECT_THAT(Notice(), HasSubstr("The cup begins in"));
    EXPECT_THAT(player.Picture("Pairs").Reads("Matchs"), HasSubstr("Player 1"));
    // The team that is edited holds the levels 12, 6 and 5, that is h2, h6 and h7. Level 11 is
    // h18, who stands in another team.
    player.Tap("Tournament/Team").Tap("Team/Edit").Picture("Edit").Tap("ArenaV1TournamentTeam/Edit").Settle();

    // Whoever stands in another team is not offered.
    EXPECT_THAT(player.Reads("Characters"), AllOf(HasSubstr("12"), Not(HasSubstr("11"))));
    // The tap on a chosen hero takes him out again. Level 6 is h6, and so the second team is later
    // expected as "h2|h7".
    player.Tap("Selection/6").Tap("Go").Tap("Yes").Settle();
    player.Tap("Team/Swap").Tap("SwapFrom").Picture("Swap").Tap("SwapTo").Settle();
    EXPECT_THAT(Teams(), ElementsAre("h5|h3|h4", "h2|h7", "h1|h18|h8"));
    // Only the client's copy is changed, to hold a fighter whom the player does not own. The log
    // in below must bring back the teams as the server has them.
    ZTournament::Instance()->General.MyCurrentTeam.front() = "p1|h3|h4";
    player.Tap("Team/Edit").Picture("Released");
    EXPECT_TRUE(player.Find("ArenaV1TournamentTeam//Grid")->Children().front()->IsActive())
        << "A pet that he no longer has keeps its place.";
    ZServerManager::ReturnToStart();
    player.Settle().LogIn().Wait(20);
    EXPECT_THAT(Teams(), ElementsAre("h5|h3|h4", "h2|h7", "h1|h18|h8"));
}

TEST_F(TournamentStories, TheNamesAreChalkedUpUntilTheyAreThere) {
    bool isEmpty = false, saysNothing = false;
    // The flags are gathered on every frame and never cleared, since a tab that is blank for a
    // single frame would slip past a check made afterwards. It is set before Enter, so that the
    // first frames count too.
    player.onFrame = [&] {
        if (!player.Sees("TabTournament/Tournament")) return;
        // One of the two must be seen at any time: the sign that the names are awaited, or the
        // names themselves.
        isEmpty |= !player.Sees("Tournament/Waiting") && !player.Sees("Matchs/Detail");
        saysNothing |= player.Sees("Tournament/Notice") && player.Reads("Tournament/Notice").empty();
    };
    Enter();
    player.WaitUntil([&] { return player.Sees("Matchs/Detail"); });
    EXPECT_FALSE(isEmpty);
    EXPECT_FALSE(saysNothing);
}

// What is refused takes all with it that was asked later.
TEST_F(TournamentStories, ATabWhoseFirstQuestionWasRefusedAsksAgain) {
    // This action is queued before the tab is opened, so the server refuses it first, and the
    // tab's own question falls with it.
    ZAccount::Instance()->AddOnlineAction(EOnlineAction::MineUpgrade, {});
    ExpectError("You have too few stars for that.");
    Enter();
    // The notice and the pairs are awaited separately, because the tab must ask again for both.
    player.WaitUntil([&] { return Notice(0).find("The cup begins in") != std::string::npos; });
    player.WaitUntil([&] { return player.Sees("Matchs/Player 1"); });
}

// Without a referee a die decides, but the battles are listed all the same.
TEST_F(TournamentStories, TheRoundsAreFoughtAndTheirBattlesListed) {
    Enter(10);
    EXPECT_THAT(Notice(), HasSubstr("Round 1 begins in"));
    // Ten minutes bring the countdown to the first round, and two more bring the round itself.
    player.clock.Pass(2 * Minute);
    EXPECT_THAT(player.Wait(3).Reads("Notice"), HasSubstr("Round 1 is being fought"));
    // While a round is fought the teams can no longer be changed.
    EXPECT_TRUE(player.Find("Tournament/Team")->Get<CUxButton>()->IsGray());
    player.clock.Pass(Minute);
    player.Wait(40);
    EXPECT_THAT(player.Reads("Notice"), HasSubstr("Round 2"));
    player.Tap("Round 1").Wait(2).Tap("Detail").Settle();
    EXPECT_THAT(player.Reads("Battles"), HasSubstr("Battle 2"));
    // A battle that was decided by a die has a result but no recording to show.
    EXPECT_EQ(player.Tap("Replay").Reads("Title"), "NOBODY REMEMBERS");
}

TEST_F(TournamentStories, HisOwnBattleIsWatchedAndLeadsBackToTheCup) {
    // He has to be there before the round begins, because its battles are recorded only as they
    // are fought.
    EmployReferee(player);
    Enter(10);
    player.clock.Pass(3 * Minute);
    player.Wait(40);
    player.Tap("Round 1").Wait(2).Tap("Detail").Settle().Tap("Replay");
    WaitForReplay(player);
    player.Wait(6).Picture("Watched").Tap("Pause").Tap("PopupPause/Quit").Settle();
    // The replay was started from the cup, so leaving it must show the rounds again and not the
    // single bouts.
    EXPECT_TRUE(player.Sees("Tournament/Rounds"));
}

TEST_F(TournamentStories, ThePrizeIsFetchedFromTheMail) {
    EnterWhenItIsOver();
    player.Tap("HUDBack").Tap("Mail").Settle().Tap("LeftBar/Tournament").Settle().Picture("Letters");
    const int gold = Me().Gold();
    player.Tap("From the Lantern Cup").Settle().Picture("Prize").Tap("Gift/Button").Settle();
    EXPECT_EQ(player.Picture("Reward").Screen(), "MailBoxPanel+RewardPopup");
    // The prize is at least 800, and a better place may bring more, so the sum is only bounded
    // from below.
    EXPECT_GE(Me().Gold(), gold + 800);
    player.Tap("Confirm").Settle();
    // Once its gift is taken the letter is gone, so it cannot be opened for a second prize.
    EXPECT_THAT(player.Reads("PanelMail"), Not(HasSubstr("From the Lantern Cup")));
}

TEST_F(TournamentStories, TheNextCupHasItsOwnPlayersAndMatches) {
    EnterWhenItIsOver();
    // The ID is copied now, because the tournament it is read from will be replaced by the next
    // one.
    const std::string first = ZTournament::Instance()->MainTour->ID;
    player.Tap("HUDBack");
    // He only looks on, until the lobby hears of the next one.
    const auto& overview = ZTournament::Instance()->General;
    // His own tour is empty while he only looks on, so neither that nor the old ID ends the loop.
    // The twenty steps bound it, should no news come.
    for (int step = 0; step < 20 && (overview.MyTourID == first || overview.MyTourID.empty()); ++step) {
        player.clock.Pass(5 * Minute);
        player.Wait(30);
        // Chat brings the news, and takes real time.
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
    }
    Enter();
    // The overview may already name the next cup while the main tour is still the old one, so this
    // is awaited by itself.
    player.WaitUntil([&] { return ZTournament::Instance()->MainTour->ID != first; });
    const std::string next = ZTournament::Instance()->MainTour->ID;
    const ZTournament::Matches* matches = ZTournament::Instance()->GetMatchesByRound(1);
    // Matches may not have been drawn yet, and that is allowed. If there are some, their IDs must
    // begin with that of the new cup, or they were left over from the old one.
    EXPECT_TRUE(!matches || matches->empty() || matches->front()->_ID.starts_with(next));

    player.Tap("HUDBack").Tap("Mail").Settle().Tap("LeftBar/Tournament").Settle().Picture("Invitation");
    const std::string letters = player.Reads("PanelMail"), invitation = "The Lantern Cup";
    // The first and the last place are the same when the invitation stands there no more than
    // once.
    EXPECT_EQ(letters.find(invitation), letters.rfind(invitation)) << letters;
}

TEST_F(TournamentStories, WhoLookedInBetweenTwoCupsFindsTheNext) {
    // The cup is washed away before the tab is ever opened, so there is no earlier round that the
    // client could show.
    WashTheDoor();
    Enter();
    EXPECT_TRUE(player.Wait(6).Picture("Washed").Sees("Tournament/Washed"));
    EXPECT_FALSE(player.Sees("Tournament/Waiting"));
    EXPECT_EQ(Notice(), "");
    EXPECT_FALSE(player.Sees("Tournament/Rounds") || player.Sees("Tournament/Matchs"));
    player.Tap("HUDBack").Settle();
    // The next cup was set ten minutes ahead, so eleven take the clock past its opening.
    player.clock.Pass(11 * Minute);
    ZTournamentManager::RemindUpdateTournamentGeneral();  // as the chat does
    player.WaitUntil([] { return !ZTournament::Instance()->General.MyTourID.empty(); });
    Enter();
    EXPECT_THAT(Notice(), HasSubstr("The cup begins in"));
}

// The tab asks which cup is on, and then for its players.
TEST_F(TournamentStories, ACupThatIsForgottenBetweenTwoQuestionsIsNotAwaited) {
    ExpectError("This cup is over.");
    const auto comeAsItIsForgotten = [this] {
        // The tab is pressed and released by hand, because the moment between its two questions
        // has to be caught and a settled tap would pass it by.
        Press(player, "Tabs/Tournament");
        engine::Input::FeedPointer(engine::Input::PointerPosition(), false);
        ZTournament::GeneralInfo& overview = ZTournament::Instance()->General;
        // The overview is emptied after the press, so a main tour in it can only be the fresh
        // answer to the first question. The cup is forgotten right then, and the second question
        // finds it gone.
        overview = {};
        player.WaitUntil([&] { return overview.MainTourInfo != nullptr; });
        WashTheDoor();
        EXPECT_THAT(Notice(), Not(HasSubstr("begins")));
        player.WaitFor("Tournament/Washed", 10);
    };
    OnServer(player, [](devserver::Player& account) { devserver::CupOf(account)["state"] = "END"; });
    // An announced cup would open by itself with PK. The story waits until the lobby no longer
    // counts it, so that the tab is still there to be pressed.
    player.WaitUntil([] { return Me().Notice().Tournament == 0; }).Tap("PK").Settle();
    comeAsItIsForgotten();

    // He has seen the next one.
    player.Tap("Tabs/Single");
    player.clock.Pass(11 * Minute);
    player.Tap("Tabs/Tournament");
    EXPECT_THAT(Notice(), HasSubstr("The cup begins in"));
    player.clock.Pass(12 * Minute);
    // This time he has seen a round being fought before the cup is forgotten, so there is old
    // state that must not be shown.
    player.WaitUntil([this] { return Notice(0).find("is being fought") != std::string::npos; });
    player.Tap("Tabs/Single");
    comeAsItIsForgotten();
}

TEST_F(TournamentStories, WhoComesBackMuchLaterDoesNotFindTheOldRound) {
    // Twelve minutes lead into the first round, so its matches are on the screen before he leaves.
    Enter(12);
    EXPECT_THAT(Notice(), HasSubstr("is being fought"));
    player.Tap("HUDBack").Settle();
    WashTheDoor();
    Enter();
    EXPECT_TRUE(player.Sees("Tournament/Washed"));
    // The round he saw earlier belongs to a cup that is gone, and none of its pairs may linger.
    EXPECT_FALSE(player.Sees("Matchs/Detail"));
}

}  // namespace
