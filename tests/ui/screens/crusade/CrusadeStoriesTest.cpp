// The errands of the crusade, as they are played.
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "devserver/DevServer.h"
#include "devserver/game/player/Player.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Image.h"
#include "match/CMatchManager.h"
#include "match/IMatchMode.h"
#include "model/crusade/CrusadeRows.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZServerManager.h"
#include "support/Sight.h"
#include "support/StorySteps.h"
#include "support/TestLog.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"

namespace {

// Everybody has a level of his own, by which he is tapped. Two of the heroes fight from afar.
const Profile Traveller =
    Profile().Level(15).Hero("h2", 15).Hero("h18", 14).Hero("h3", 13).Hero("p1", 12).Set("Tutorial",
                                                                                         "410000");

// The helpers follow the way of an errand: OpenCamp, a tap on a level, Choose for the party,
// Fight, and SendToSleep to end the battle early. They share the one player, so each starts from
// the screen on which the step before it ended.
class CrusadeStories : public testing::Test {
protected:
    Player& OpenCamp() { return player.Tap("Crusade").WaitFor("Packages").Settle().Wait(1); }
    // Levels serve as names here, which works because no two heroes of the Traveller share one.
    // The question with "Yes" does not come up for every party, so it is answered where it is
    // seen.
    Player& Choose(std::initializer_list<const char*> levels) {
        for (const char* level : levels) player.Tap(std::string("Characters/") + level);
        player.Tap("Selection/Go");
        if (player.Sees("Yes")) player.Tap("Yes");
        return player.WaitFor("Requirement").Settle();
    }
    void Fight() { player.Tap("Fight").WaitUntil(CMatchManager::IsPlaying, 60); }
    // Piece by piece, to save the time of a fight.
    void SendToSleep(bool isOwnSide, const char* result) {
        constexpr float Glance = 0.25f, LongestBattle = 120;
        // The result is looked for before each blow, so nobody is felled once it shows. With 0.25
        // seconds a round this gives up after 480 rounds, and the WaitFor below then has the last
        // word.
        for (float seconds = 0; seconds < LongestBattle && !player.Sees(result); seconds += Glance) {
            if (CMatchManager::IsPlaying()) FellPiece(isOwnSide);
            player.Wait(Glance);
        }
        player.WaitFor(result).Settle();
    }
    // Of the enemies just the current piece is felled. CurrentPieceIndex is read anew at each
    // call, so the next piece falls in a later round of SendToSleep. The own side has one list for
    // the whole battle.
    static void FellPiece(bool isOwnSide) {
        CEntityManager* field = CEntityManager::Instance();
        const int piece = CMatchManager::Mode()->CurrentPieceIndex;
        for (CCharacter* one : isOwnSide ? field->OwnerCharacters : *field->GetEnemies(piece, false))
            one->SetHealth(0);
    }
    bool IsUsable(std::string_view button) const { return !player.Find(button)->Get<CUxButton>()->IsGray(); }
    // Hours since Monday's midnight. He comes back then.
    void ReturnAt(int hour) {
        // Day 0 of the clock is a Thursday, three days after a Monday, so adding three days makes
        // the remainder count from Monday's midnight.
        constexpr int64_t Week = 7 * devserver::Day, UntilMonday = 3 * devserver::Day;
        const int64_t now = (player.Server().GameWorld().Now() + UntilMonday) % Week;
        ZServerManager::ReturnToStart();
        // Adding a week keeps the wait from being negative when the hour is already past. At
        // Wednesday 00:00, which is hour 48, ReturnAt(1) waits 1 - 48 + 168 = 121 hours. The
        // division turns milliseconds into the seconds that Pass takes.
        player.clock.Pass(static_cast<float>((hour * devserver::Hour - now + Week) % Week) / 1000);
        player.Settle().LogIn();
    }

    Player player{Traveller};
};

TEST_F(CrusadeStories, TheTollRoadPaysInCampCoins) {
    OpenCamp().Picture("Camp");
    // At the start the first level alone can be played.
    EXPECT_TRUE(IsUsable("Level_0") && !IsUsable("Level_1") && !IsUsable("Level_2"));
    player.Tap("Level 15").WaitFor("Requirement").Settle().Picture("Errand").Tap("Fight").Settle();
    Choose({"15", "14", "13"}).Picture("Party");
    // These are read before the fight, because the victory changes all three.
    const int coins = Me().MGold(), points = Me().TrainingPoint(), gold = Me().Gold();
    Fight();
    player.Wait(6).Picture("Road");
    SendToSleep(/*isOwnSide=*/false, "PopupCrusadeVictory");
    player.Picture("Won");
    EXPECT_EQ(player.Reads("Info"), "Level 15 +6 +2000 +30 +10");
    player.Tap("Quit").WaitFor("Packages").Settle();
    // The same 30, 10 and 2000 that the victory popup announced must have reached the profile.
    EXPECT_EQ(Me().MGold(), coins + 30);
    EXPECT_EQ(Me().TrainingPoint(), points + 10);
    EXPECT_EQ(Me().Gold(), gold + 2000);
    ExpectAgreement(player);
    player.Tap("Tabs/Rule").Settle().Picture("Rules").Tap("Tabs/Shop").Settle().Picture("Stall");
    EXPECT_EQ(player.Screen(), "ShopPanel");
    player.Tap("HUDBack").Settle().Tap("HUDBack").Settle();
    EXPECT_EQ(player.Screen(), "MainMenuPanel");
}

TEST_F(CrusadeStories, AnErrandShowsWhatItBringsAndHowRareItsGemsAre) {
    // This is a reference into the loaded table, so the prizes are replaced in place. It has to
    // happen before the camp is opened and shows them.
    auto& prizes = CDataManager::Instance()->GetCrusadePackageInfo(1)->ListLevelInfo.front()->RewardAvatars;
    prizes = {"ava_Gold", "ava_gem_fire?4"};
    OpenCamp().Tap("Level 15").WaitFor("Requirement").Settle().Picture("Prizes");
    const auto pictureOf = [this](const char* part) {
        return player.Find(part)->Get<engine::Image>()->GetSprite()->Name();
    };
    EXPECT_FALSE(player.Sees("Item_0/Border") || player.Sees("Item_2"));
    // A prize may carry a number after a question mark: "ava_gem_fire?4" takes its picture from
    // the part before the mark and its border, RareGem4, from the number. Gold has no such number
    // and no border.
    EXPECT_EQ(pictureOf("Item_1/Border"), "RareGem4");
    EXPECT_EQ(pictureOf("Item_1/Image"), "ava_gem_fire");
}

TEST_F(CrusadeStories, WhatIsMissingForAnErrandIsSoldAtItsGate) {
    OnServer(player, [](devserver::Player& account) {
        // Paying the whole balance leaves exactly nothing, whatever the account began with.
        for (const char* price : {"CrusadeTicket", "Energy"}) account.Pay(price, account.Balance(price));
        // As many gems as the account's VIP row allows are added, so the box is full whatever it
        // held before.
        for (int gem = account.VipRow()["MaxGem"].Number(); gem > 0; --gem) account.AddGem("gem_ice", 1);
    });
    ZServerManager::ReturnToStart();
    player.Settle().LogIn();
    OpenCamp().Tap("Level 15").WaitFor("Requirement").Settle().Tap("Change").Settle();
    Choose({"15", "14", "13"});
    // The gate asks for one thing at a time, the ticket before the energy, and after each purchase
    // he is still at the errand and has to tap Fight again.
    for (const char* sold : {"Ticket", "Energy"}) {
        player.Tap("Fight").Settle().Picture(sold).Tap("Buy").Settle().Wait(1);
        EXPECT_EQ(player.Screen(), "CrusadeNodeInfoPanel");
    }
    // Unlike the other two, a full gem box does not have to be put right: "Yes" goes on to the
    // battle.
    EXPECT_EQ(player.Tap("Fight").Reads("Title"), "YOUR GEM BOX IS FULL");
    player.Tap("Yes").WaitUntil(CMatchManager::IsPlaying, 60);
}

TEST_F(CrusadeStories, TheHerbHuntWantsTwoWhoFightFromAfar) {
    ReturnAt(1);
    OpenCamp();
    // The packages all bear the same name, so the second is renamed to make the path "Herbs/Level
    // 15" lead to it alone.
    Sight::Find("CrusadePackage").at(1)->SetName("Herbs");
    player.Tap("Herbs/Level 15").WaitFor("Requirement").Settle();
    EXPECT_FALSE(IsUsable("Fight"));
    player.Tap("Change").Settle();
    Choose({"15", "14"}).Picture("OneFromAfar");
    EXPECT_FALSE(IsUsable("Fight"));
    player.Tap("Change").Settle();
    // Only one more hero is tapped, and yet two fight from afar afterwards: the party chosen
    // before is still in place and 13 joins it.
    Choose({"13"}).Picture("TwoFromAfar");
    EXPECT_TRUE(IsUsable("Fight"));

    // The hunt was open when he came, and is closed for ten minutes when he sets out.
    player.clock.Pass(174 * 60);
    // The error has to be announced before the tap that causes it.
    ExpectError("That errand is closed at this hour.");
    EXPECT_EQ(player.Tap("Fight").Reads("Title"), "TOO LATE");
    player.Picture("Closed").Tap("Close").clock.Pass(10 * 60);
    Fight();
    SendToSleep(/*isOwnSide=*/true, "PopupCrusadeDefeat");
    player.Picture("Lost").Tap("Quit").WaitFor("Requirement").Settle();
    EXPECT_EQ(player.Screen(), "CrusadeNodeInfoPanel");
    // After a defeat the errand is blocked for a time. Tapping Fight then offers to end the rest
    // for diamonds, and the balance read below shows that they were taken.
    EXPECT_TRUE(player.Sees("BlockTime"));
    const int diamonds = Me().Diamond();
    player.Tap("Fight").Picture("Resting").Tap("Yes").Settle();
    EXPECT_FALSE(player.Sees("BlockTime"));
    EXPECT_LT(Me().Diamond(), diamonds);
}

TEST_F(CrusadeStories, TheThawFestivalOpensWithoutATap) {
    // Friday begins four whole days after Monday's midnight, so its noon is hour 108 and he comes
    // back at hour 107.
    constexpr int FridayNoon = 4 * 24 + 12;
    ReturnAt(FridayNoon - 1);
    OpenCamp().Tap("Tabs/Event").Settle().Wait(1);
    // This stops two minutes short of noon, so the countdown must read less than ten minutes. The
    // page is left open from here on, as the opening has to show on it by itself.
    player.clock.Pass(3600 - 120);
    player.Wait(1).Picture("Closed");
    EXPECT_TRUE(player.Reads("CrusadePackage/Time").starts_with("00:0"));
    EXPECT_FALSE(player.CanTap("Level 15"));
    player.clock.Pass(120);
    player.Wait(2).Picture("Open");
    EXPECT_FALSE(player.Sees("Dim"));
    player.Tap("Level 15").WaitFor("Requirement");
}

}  // namespace
