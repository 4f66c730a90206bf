// Who taps twice, or still taps for something else, must lose nothing by it.
#include "engine/device/Input.h"
#include "engine/scene/SceneObject.h"
#include "model/assault/ZAssaultV2.h"
#include "model/heroes/ZCharacter.h"
#include "model/profile/ZUserProfile.h"
#include "model/training/ZTraining.h"
#include "support/Sight.h"
#include "support/StorySteps.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"

namespace {

// Goes on at that place, whatever lies there by then.
Player& Drum(Player& player, engine::Vector2 place, float seconds) {
    constexpr float Beat = 0.15f, Pause = 0.1f;
    // Time is counted in beats: 0.7 seconds make five taps, at 0, 0.15, 0.3, 0.45 and 0.6.
    for (float passed = 0; passed < seconds; passed += Beat) Poke(player, place).Wait(Pause);
    return player;
}

Player& DrumOn(Player& player, std::string_view what) {
    // The place is looked up once, before the first tap. Later taps hit whatever has opened there.
    return Drum(player, PlaceOf(player, what), 1.5f).Settle();
}

TEST(QuickFinger, SpendsNothingInTheLottery) {
    Player player(Profile().Level(10).Has("Diamond", 5000).Has("Gold", 50'000).Item("sou_h3"));
    // Kept as the player reads it, and compared at the end, when both ways into the lottery have
    // been tried.
    const std::string purse = player.Reads("Consumables");
    EXPECT_EQ(DrumOn(player, "Lottery").Screen(), "LotteryPanel");
    // The second way: from a soul stone in the inventory to the place where it is found.
    player.Tap("HUDBack").Tap("Inventory").Tap("Stone").Tap("btnFind");
    EXPECT_EQ(DrumOn(player, "Go").Screen(), "LotteryPanel");
    // A tap too many could also use up a free ticket, which the purse would not show.
    EXPECT_TRUE(player.Sees("TicketLottery (0)/OpenFree") && player.Sees("TicketLottery (1)/OpenFree"));
    EXPECT_EQ(player.Tap("HUDBack").PressBack().PressBack().Reads("Consumables"), purse);
}

TEST(QuickFinger, DoesNotLogOutWhoeverChoosesAPicture) {
    Player player{Profile()};
    // The pictures share a template, so one gets a name of its own that Tap can find.
    player.Tap("HUDUser").Tap("ChangeAvatar").Find("Scroll/Grid")->Child(1)->SetName("Wanted");
    DrumOn(player.Tap("Wanted"), "Save");
    // The popup is still open on the main menu: the taps after "Save" hit nothing that leads away.
    EXPECT_EQ(player.Screen(), "MainMenuPanel+AccountPopup");
}

// "Check" becomes "Save", which costs diamonds.
TEST(QuickFinger, DoesNotPayForANameThatItHasOnlyChecked) {
    Player player(Profile().Has("Diamond", 500));
    player.Tap("HUDUser").Tap("ChangeName").Type("BG/Input", "Wick");
    // Five taps at one place. The first checks the name, and the rest fall where "Save" has
    // appeared.
    Drum(player, PlaceOf(player, "Check"), 0.7f).Settle();
    EXPECT_EQ(player.Reads("BG/Confirm"), "Save");
    EXPECT_EQ(Me().Diamond(), 500);
}

// The next one is dearer, or takes the place of what the first has brought.
TEST(QuickFinger, BuysOneAtATime) {
    const Profile owner = Profile()
                              .Level(20)
                              .Item("sou_h2", 30)
                              .Has("Gold", 100'000)
                              .Has("AGold", 5000)
                              .Has("TrainingPoint", 500);
    const struct {
        // The taps that lead from the main menu to the button.
        std::vector<const char*> way;
        const char* button;
        // Reads a number that grows by one with a single purchase. Five drills at a time add five,
        // so that row divides by 5.
        int (*bought)();
    } goods[] = {
        {{"Heroes", "Dorrowin"}, "Add a star", [] { return Me().GetHero("h2")->Star(); }},
        {{"Assault", "Tabs/BG/Upgrade"}, "Grid/Health/Upgrade", [] { return Me().AssaultV2().HPLevel; }},
        {{"Heroes", "Dorrowin", "Training"}, "Train", [] { return ZTraining::Instance()->TrainingExp; }},
        // Five drills at a time.
        {{"Heroes", "Dorrowin", "Training", "Train all day", "AutoTrainingView/btnTrain"},
         "Again",
         [] { return ZTraining::Instance()->TrainingExp / 5; }},
    };
    for (const auto& [way, button, bought] : goods) {
        // A new game for each row, so that one purchase does not bear on the next.
        Player player(owner);
        for (const char* step : way) player.Tap(step);
        const int before = bought();
        // The second tap comes after a pause meant for the answer, when the button may already
        // offer something else.
        DoubleTap(player, button, PauseForAnswer);
        EXPECT_EQ(bought(), before + 1) << button;
    }
}

// A mouse lies on the next button before the answer comes; that is no second tap at the same place.
TEST(QuickFinger, KeepsADrillAtTheFirstTap) {
    Player player(Profile().Level(20).Has("TrainingPoint", 500));
    const engine::Vector2 train = PlaceOf(player.Tap("Heroes").Tap("Dorrowin").Tap("Training"), "Train");
    // Looked up before the drill, so that the mouse can be there ahead of the answer.
    const engine::Vector2 keep = Sight::MiddleOf(*player.Find("Keep it"));
    Poke(player, train);
    // Moves the pointer without pressing it.
    engine::Input::FeedPointer(keep, false);
    player.WaitUntil([] { return ZTraining::Instance()->IsUndecided(); }).Wait(0.3f);
    // The first press at this place must count, though it follows soon after the one on "Train".
    Poke(player, keep).Settle();
    EXPECT_FALSE(ZTraining::Instance()->IsUndecided());
}

TEST(QuickFinger, GoesBackOneStepAtATime) {
    Player player(Profile().Won(20001));
    player.Tap("Campaign").Tap("Node_1");
    // From the node one double tap leads to the map, the next to the main menu. Two steps at once
    // would miss the map.
    for (const char* screen : {"CampaignMapPanel", "MainMenuPanel"})
        EXPECT_EQ(DoubleTap(player, "HUDBack", PauseForAnswer).Screen(), screen);
}

// They open above a finger that taps for an ultimate.
TEST(QuickFinger, LetsResultsBeRead) {
    Player player{Profile()};
    constexpr std::pair<const char*, const char*> Results[] = {
        {"CampaignDefeatPopup", "Quit"}, {"CrusadeVictoryPopup", "Quit"}, {"CrusadeDefeatPopup", "Quit"},
        {"BossResultPopup", "Quit"},     {"ArenaResultPopup", "Quit"},    {"AssaultV2ResultPopup", "Quit"},
        {"RobberyResultPopup", "Quit"},  {"GuildWarResultPopup", "Quit"}, {"CastleResultPopup", "Quit"},
        {"UpAccPopup", "Exit"}};
    for (const auto& [name, button] : Results) {
        CUxManager::Instance()->ShowPopup(name);
        // The button is looked up while the popup is still opening, and seven taps follow within a
        // second.
        Drum(player, Sight::MiddleOf(*player.Wait(0.1f).Find(button)), 1);
        // The popup's name after the plus sign shows that it is still open.
        EXPECT_EQ(player.Screen(), std::string("MainMenuPanel+") + name);
        // Clears the screen, or the next popup would open on top of this one.
        CUxManager::Instance()->HideAllPopup();
        player.Settle();
    }
}

}  // namespace
