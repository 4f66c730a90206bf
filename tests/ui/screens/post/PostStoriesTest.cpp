// The post, as letters are read, gifts are fetched and neighbours talk.
#include "data/CLanguageManager.h"
#include "devserver/DevServer.h"
#include "devserver/game/world/Boards.h"
#include "devserver/game/world/Mail.h"
#include "devserver/game/world/World.h"
#include "engine/device/Device.h"
#include "engine/device/Http.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/InputField.h"
#include "features/chat/SocketIOClient.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/audio/CAudioManager.h"
#include "session/ZServerManager.h"
#include "support/LogIn.h"
#include "support/Player.h"
#include "support/servers/PlainClient.h"
#include "ui/framework/Screens.h"
#include "ui/screens/post/CMailDetailPopup.h"
#include "ui/screens/post/LeaderboardRows.h"

namespace {

using namespace testing;

constexpr double Day = 24 * 3600;

// Each test gets a new player of level 12 whose account holds, besides the letters found there
// anyway, one for the guild's pigeonhole with 70 gold.
class PostStories : public testing::Test {
protected:
    void OpenMail() {
        player.Tap("Mail").Settle();
        // A failed ASSERT leaves only this helper; the test that called it goes on.
        ASSERT_EQ(player.Screen(), "MailBoxPanel");
    }
    std::string Letters() { return player.Reads("PanelMail"); }
    // The server's Rivals setting lists under Talk the language keys of what neighbours may say.
    // Each is turned into words by CLanguageManager and looked for in the chat, and any one of
    // them is enough.
    bool HasRivalSpoken() {
        const std::string talk = player.Reads("PopupChat/Grid");
        bool hasSpoken = false;
        player.Server().GameWorld().Change(Me().ID(), [&](devserver::Player& own) {
            for (const devserver::Data line : own.world.Setting("Rivals")["Talk"].Items())
                hasSpoken =
                    hasSpoken || talk.find(CLanguageManager::LoadKey(line.Text())) != std::string::npos;
        });
        return hasSpoken;
    }

    Player player{Profile().Level(12).With([](devserver::Player& own) {
        devserver::Mail(own, {.title = "From the hall", .tags = {"guild"}, .gift = {{{"Gold", 70}}}});
    })};
};

TEST_F(PostStories, ANewcomerFetchesHisWelcomeGift) {
    player.WaitFor("Mail/Notification").Picture("Badge");
    OpenMail();
    EXPECT_TRUE(player.Picture("Letters").Sees("Reward/Noti"));
    EXPECT_THAT(Letters(), Not(HasSubstr("01/11/2023"))) << "older than his account";
    const int gold = Me().Gold();
    player.Tap("Welcome to the valley").Settle().Picture("Gift").Tap("Gift/Button").Settle();
    EXPECT_EQ(player.Screen(), "MailBoxPanel+RewardPopup");
    EXPECT_THAT(player.Picture("Reward").Reads("PopupReward"), HasSubstr("x 1500"));
    EXPECT_EQ(Me().Gold(), gold + 1500);
    player.Tap("Confirm").Settle();
    // Once its gift is fetched, the letter itself leaves the list.
    EXPECT_THAT(Letters(), Not(HasSubstr("Welcome to the valley")));
}

TEST_F(PostStories, ClaimAllEmptiesOnePigeonholeAndTheNewsIsReadOnce) {
    OpenMail();
    const int gold = Me().Gold();
    // Claims what lies in the open pigeonhole only: 1500 and 2000 are added, while the guild
    // letter keeps its 70. A letter without a gift stays in the list.
    player.Tap("ClaimAll").Settle().Picture("Claimed");
    EXPECT_TRUE(CAudioManager::Instance()->FindSfxObjectByName("sfx_reward"));
    player.Tap("Close").Settle();
    EXPECT_EQ(Me().Gold(), gold + 1500 + 2000);
    EXPECT_THAT(Letters(), AllOf(HasSubstr("How the post works"), Not(HasSubstr("Lantern money"))));
    EXPECT_THAT(player.Tap("LeftBar/Guild").Settle().Reads("PanelMail"), HasSubstr("From the hall"));

    // The mark on the other pigeonhole goes out by opening it, with no letter read yet.
    EXPECT_TRUE(player.Sees("System/Noti"));
    player.Tap("LeftBar/System").Settle().Picture("Village");
    EXPECT_FALSE(player.Sees("System/Noti"));
    player.Tap("The Valley Almanac").Settle().Picture("Almanac").Tap("ButtonLearn").Settle();
    EXPECT_EQ(player.Screen(), "MailBoxPanel");
    const auto& calls = engine::DeviceRecorder::Instance()->calls;
    const auto page = std::ranges::find(calls, "ShowWebViewPopup", &engine::DeviceRecorder::Asked::method);
    // The recorder lists what the game asked of the device. The call must be found before its
    // arguments may be touched, hence the ASSERT.
    ASSERT_NE(page, calls.end());
    EXPECT_THAT(std::get<std::string>(page->arguments.front()),
                StartsWith(player.Server().Address() + "/pages/almanac.html?"));
}

TEST_F(PostStories, ALetterThatArrivesMeanwhileIsThereAfterARefresh) {
    OpenMail();
    // The letter is put in on the server while the list is open, so Refresh has to fetch it.
    player.Server().GameWorld().Change(
        Me().ID(), [](devserver::Player& own) { devserver::Mail(own, {.title = "From the ferry"}); });
    EXPECT_THAT(player.Tap("LeftBar/Refresh").Settle().Reads("PanelMail"), HasSubstr("From the ferry"));
}

TEST_F(PostStories, GemsLieThereUntilTheBoxHasRoom) {
    player.Server().GameWorld().Change(Me().ID(), [](devserver::Player& own) {
        // As many gems as the box may hold, so not one more fits.
        own.AddItem("gem_fire", own.VipRow()["MaxGem"].Number());
        devserver::Mail(own, {.title = "From the mine", .gift = {.items = {"gem_ice"}}});
    });
    OpenMail();
    player.Tap("From the mine").Settle().Tap("Gift/Button").Settle().Picture("Full");
    EXPECT_EQ(player.Screen(), "MailBoxPanel+Dialog1ButtonPopup");
    // A single refusal does not stop the rest: ClaimAll takes the welcome gift, leaves the gem
    // where it is and says that something remained.
    player.Tap("Close").Settle().PressBack().Settle().Tap("ClaimAll").Settle();
    EXPECT_EQ(player.Reads("Content"), "Not every reward could be claimed.");
    player.Tap("Close").Settle();
    EXPECT_THAT(Letters(), AllOf(HasSubstr("From the mine"), Not(HasSubstr("Welcome to the valley"))));
}

TEST_F(PostStories, AnUnclaimedGiftOutlivesALetter) {
    OpenMail();
    EXPECT_THAT(player.Reads("Scroll/CoolDown"), HasSubstr("6 days"));
    // The first countdown shown said 6 days, so eight days are past it. The plain letter is gone,
    // the one with a gift still to fetch remains.
    player.clock.Pass(8 * Day);
    ZServerManager::ReturnToStart();
    player.Settle().LogIn();
    OpenMail();
    EXPECT_THAT(Letters(), AllOf(HasSubstr("Welcome to the valley"), Not(HasSubstr("How the post works"))));
}

TEST_F(PostStories, ALetterCanLeadToTheCup) {
    OpenMail();
    const auto popup = ShowPopup<CMailDetailPopup>("MailDetail");
    popup->SetData(std::make_shared<Letters::Letter>(), /*isTournamentParticipant=*/true);
    player.Settle();
    // The popup is given an empty letter, so the button that leads to the cup is shown by hand.
    engine::Need(popup->ParentPanel.Get(), "//ButtonSetup").Show();
    player.Tap("ButtonSetup").Settle();
    EXPECT_EQ(player.Screen(), "ArenaV1Panel");
}

// Somebody else on the server, who has no screen.
class Neighbour {
public:
    // mSocket needs the token of mGuest, and members are built in the order of their declaration,
    // so mGuest must stay declared before it. The constructor then waits until the chat has sent
    // her something.
    explicit Neighbour(Player& player)
        : mPlayer(player),
          mGuest(player.Server().Address(), "Mai"),
          mSocket(ChatAddress(player) + "&token=" + engine::UrlEncode(mGuest.token), {}) {
        AwaitNetwork(mPlayer, [this] { return !Listen().empty(); });
    }
    void Say(const std::string& text) {
        mSocket.Emit("chat message", {{"c", text}});
        // Her own socket is emptied while waiting, and the line counts as said when it is on the
        // player's screen.
        AwaitNetwork(mPlayer, [&] {
            Listen();
            return mPlayer.Sees(text);
        });
    }
    // Ten draws for diamonds: the last one gives a hero.
    void DrawHeroes() {
        // The diamonds are given on the server first, so that the draw can be paid; 0 is the
        // answer expected from it.
        mPlayer.Server().GameWorld().Change(mGuest.id,
                                            [](devserver::Player& own) { own.Receive("Diamond", 5000); });
        EXPECT_EQ(mGuest.Act("Lottery", {{"shopID", 112}}), 0);
    }
    // All that she has heard, in one piece.
    const std::string& Listen() {
        // Pump hands over the events that have come in; they are added to mHeard, so a word heard
        // earlier is still found by a later call.
        for (const SocketIOClient::Event& event : mSocket.Pump())
            mHeard += event.name + (event.argument ? engine::Text(*event.argument) : "");
        return mHeard;
    }

private:
    Player& mPlayer;
    Guest mGuest;
    SocketIOClient mSocket;
    std::string mHeard;
};

TEST_F(PostStories, TwoPlayersTalkAndTheValleyJoinsIn) {
    Neighbour mai(player);
    player.Tap("ChatBox").WaitFor("You have joined the chat.");
    mai.Say("<b>Good morning");
    EXPECT_TRUE(player.Sees("User/<b>Good morning"));

    // Empties when a line is sent, which makes it the sign of whether Send was accepted.
    const auto field = [&] { return player.Find("PopupChat/ChatBox")->Get<engine::InputField>()->Text(); };
    player.Type("PopupChat/ChatBox", "!test").Tap("Send");
    EXPECT_EQ(field(), "!test") << "A command is not said aloud";
    player.Type("PopupChat/ChatBox", "Hello, Mai").Tap("Send");
    EXPECT_EQ(field(), "");
    AwaitNetwork(player, [&] { return player.Sees("Me/Hello, Mai"); });
    AwaitNetwork(player, [&] { return mai.Listen().find("Hello, Mai") != std::string::npos; });
    // This proves something only because the line sent after the command has already reached her.
    EXPECT_EQ(mai.Listen().find("!test"), std::string::npos);
    player.Picture("Talk");

    player.Type("PopupChat/ChatBox", "And another thing").Tap("Send");
    EXPECT_TRUE(player.Sees("Dialog1Button")) << "Nobody may talk without a pause";
    // The refused line is still in the field, so after five seconds Send alone is enough.
    player.Tap("Close").Wait(5).Tap("Send");
    EXPECT_EQ(field(), "");

    mai.DrawHeroes();
    AwaitNetwork(player, [&] {
        return player.Reads("PopupChat/Grid").find("Player 2 has summoned") != std::string::npos;
    });
    // Five minutes are enough for one of the server's own rivals to say something.
    player.clock.Pass(5 * 60);
    AwaitNetwork(player, [&] { return HasRivalSpoken(); });
    player.Picture("Valley");
}

using LeaderboardStories = PostStories;

TEST_F(LeaderboardStories, EveryBoardIsDrawnWithHisOwnPlace) {
    player.Tap("Leaderboard/Rank_0").Settle();
    EXPECT_EQ(player.Screen(), "MainMenuPanel+LeaderboardPopup");
    EXPECT_THAT(player.Reads("MyRank"), HasSubstr("Player 1"));
    for (const char* tab : {"AccountLevel", "Assault", "CastleDaily", "CastleTotal", "BossFight",
                            "GuildBossFight", "Guild", "GuildWar"}) {
        player.Tap(std::string("Tabs/") + tab).Settle().Picture(tab);
        // A board fills one of two lists, and an empty one says so with Nobody; any of the three
        // will do.
        EXPECT_TRUE(player.Sees("Scroll/Rank") || player.Sees("Scroll_2/Rank") || player.Sees("Nobody"))
            << tab;
    }
    player.Tap("Panel/Exit").Settle();
    EXPECT_TRUE(player.CanTap("Campaign"));
}

TEST_F(LeaderboardStories, ARowShowsThePlayersCardFromWhichHeIsChallenged) {
    player.Tap("Leaderboard/Rank_0").Settle();
    // The name from the first row is kept, to be found again on the card and in the fight, so the
    // same player is carried through both steps.
    const std::string name = player.Reads("Scroll/NameBox");
    player.Tap("Scroll/BG").Settle().Picture("Card");
    EXPECT_EQ(player.Screen(), "MainMenuPanel+UserProfilePopup");
    EXPECT_EQ(player.Reads("Info/Name"), name);
    player.Tap("PopupUserProfile/PK").Settle().Picture("Fight");
    EXPECT_EQ(player.Screen(), "MainMenuPanel+ArenaV1FightPopup");
    EXPECT_THAT(player.Reads("BG/Right"), HasSubstr(name));
}

TEST_F(LeaderboardStories, TheBossBoardsTellWhatARankEarns) {
    player.Server().GameWorld().Change(Me().ID(), [](devserver::Player& own) {
        using namespace devserver;
        SetScore(own.world, ZLeaderboard::GetLeaderboardBossFightID(), own.id, 12'345);
        // Somebody with more points, so that the player is not alone on the board.
        SetScore(own.world, ZLeaderboard::GetLeaderboardBossFightID(), -1, 54'321);
        SetScore(own.world, ZLeaderboard::GetLeaderboardGuildBossFightID(), 1, 90'000);
    });
    player.Tap("Leaderboard/Rank_0").Settle().Tap("Tabs/BossFight").Settle().Picture("Boss");
    EXPECT_THAT(player.Reads("MyRank_2"), HasSubstr("12,345"));
    player.Tap("Scroll_2/BG").Settle().Picture("Prize");
    EXPECT_THAT(player.Reads("Rewards"), HasSubstr("x 100"));
    player.Tap("PopupLeaderboardPersonalReward/Exit").Settle();
    player.Tap("Tabs/GuildBossFight").Settle().Tap("Scroll_2/BG").Settle().Picture("Guild prize");
    EXPECT_THAT(player.Reads("Rewards"), HasSubstr("4-10"));
    player.Tap("PopupLeaderboardGuildReward/Exit").Settle().Tap("Tabs/BossFight").Settle();
    // Called on the row itself, since a tap on its background opens the prizes instead of the
    // fight.
    player.Find("Scroll_2/LeaderboardItem2")->Get<CUxLeaderboardItem2>()->OnClickProfile();
    player.Settle();
    EXPECT_EQ(player.Screen(), "MainMenuPanel+ArenaV1FightPopup");
}

}  // namespace
