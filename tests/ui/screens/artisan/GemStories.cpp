// Evenings at the artisan's bench, as they are played.
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "data/CUserCache.h"
#include "devserver/actions/Actions.h"
#include "engine/scene/SceneObject.h"
#include "model/gems/ZArtisan.h"
#include "model/gems/ZGem.h"
#include "model/gems/ZRecipe.h"
#include "model/heroes/HeroBonuses.h"
#include "model/heroes/ZCharacter.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZServerManager.h"
#include "support/Campaigner.h"
#include "support/StorySteps.h"
#include "support/TestLog.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"

namespace {

using testing::HasSubstr;
using Account = devserver::Player;

// The action runs on the server directly, past the client and its checks. A client that is already
// logged in hears nothing of it, so the stories log in again before they look at the screen.
void Act(Account& own, const char* action, const engine::JsonObject& arguments) {
    const engine::Json values = arguments;
    devserver::AllActions().at(action).run(own, devserver::Data(values));
}

// In place of all gems that he had.
void GiveGems(Account& own, std::initializer_list<int> levels, int gold) {
    // The list is emptied first, so the new gems stand in it in the order of their levels, and the
    // first is number 0.
    own.profile["Gem"] = engine::JsonArray();
    for (const int level : levels) own.AddGem("gem_fire", level);
    Profile().Has("Gold", gold).ApplyTo(own);
}

// Three fires, a lightning and an arcane: what the Smith's Tablet wants.
Profile Collector() {
    // The stories reckon with these sums: 500 diamonds before a removal is paid for, and 90000
    // gold before anything is sold.
    return Profile().Level(20).Has("Gold", 90000).Has("Diamond", 500).With([](Account& own) {
        // There are four fires though the tablet wants three. The spare one is left for the moment
        // when all five sockets are taken.
        for (const char* gem :
             {"gem_fire", "gem_fire", "gem_fire", "gem_fire", "gem_lightning", "gem_arcane"})
            own.AddGem(gem, 1);
        own.AddItem("rcp_1");
        own.AddItem("rcp_3");
    });
}

// The Smith's Tablet, with gems of the highest level.
void Adorn(Account& own, const std::string& hero) {
    // A new item is added at the end of its list, so back() right after AddItem or AddGem finds
    // the ID of the one just made. Nothing else may be added in between.
    own.AddItem("rcp_1");
    Act(own, "HeroEquipTablet", {{"heroID", hero}, {"tabletID", own["Tablet"].Items().back()["_id"].Text()}});
    int socket = 0;
    // The order matters, as the sockets are filled from 0 to 4 in turn. On the bench they are S1
    // to S5, and S6 is the tablet itself.
    for (const char* gem : {"gem_fire", "gem_fire", "gem_fire", "gem_lightning", "gem_arcane"}) {
        own.AddGem(gem, 14);
        const std::string id = own["Gem"].Items().back()["_id"].Text();
        Act(own, "HeroEquipGem", {{"heroID", hero}, {"gemID", id}, {"index", socket++}});
    }
}

// Most stories change the account on the server, come back tomorrow and then work at the bench,
// with ExpectAgreement comparing both sides after a step.
class GemStories : public testing::Test {
protected:
    GemStories() { OpenBench(); }

    void OpenBench() {
        // The bench shows the hero who is selected, so he is set before the panel opens.
        CUserCache::SetSelectedHero("h2");
        ShowPanel("ArtisanPanel");
        player.Settle();
    }
    // After a restart, client and server agree too.
    void ComeBackTomorrow() {
        ZServerManager::ReturnToStart();
        ExpectAgreement(player.Settle().LogIn());
        OpenBench();
    }

    // This is what the client believes that h2 wears. It is read anew at each call, as a log in
    // replaces the profile.
    const CGemTabletData& Worn() const { return Me().GetHero("h2")->GemTabletData(); }
    // The filter leaves gems of one element in the box, so the small gem that is tapped is of the
    // right kind.
    void SetIn(const char* element) {
        player.Tap(engine::Format("Filter/{0}", element)).Settle();
        player.Tap("Scroll/GemSmall").Settle().Tap("btnEquip").Settle();
    }

    // The gems are exchanged behind the client's back, and the new log in lets it see them.
    void HasGems(std::initializer_list<int> levels, int gold = 90000) {
        OnServer(player, [&](Account& own) { GiveGems(own, levels, gold); });
        ComeBackTomorrow();
    }
    // By their levels: one that shall grow, and one that it is fed.
    void Pick(int grown, int fed) {
        player.Tap("Filter/Fire").Settle().Tap(engine::Format("Scroll/Lv.{0}", grown)).Settle();
        player.Tap("btnUpgrade").Settle().Tap(engine::Format("Scroll/Lv.{0}", fed)).Settle();
    }

    Player player{Collector()};
};

TEST_F(GemStories, ATabletWakesWhenTheRightGemsStandAroundIt) {
    player.Picture("Bench").Tap("Scroll/RecipeSmall").Settle().Picture("Tablet").Tap("btnEquip").Settle();
    // Setting in a tablet asks for a yes first; the gems below go in without one.
    player.Picture("Warning").Tap("Yes").Settle();
    EXPECT_FALSE(Worn().RecipeID().empty());
    ExpectAgreement(player);
    for (const char* element : {"Fire", "Fire", "Fire", "Lightning", "Arcane"}) {
        SetIn(element);
        // Both sides are compared after each gem, so a difference shows at the step that made it.
        ExpectAgreement(player);
    }
    player.Picture("Awake").Tap("What it gives").Settle().Picture("Gains");
    EXPECT_THAT(player.Reads("TableDetailView"), HasSubstr("Damage +3%"));
    EXPECT_THAT(player.Reads("TableDetailView"), HasSubstr("Critical chance +3%"));
    // The button opens the sheet and closes it again on the next tap.
    player.Tap("btnDetail").Settle();
    EXPECT_FALSE(player.Sees("TableDetailView/Sheet"));

    ComeBackTomorrow();
    EXPECT_EQ(Worn().GemCount(), 5);
    // The filter outlasts the restart. The one arcane gem is in its socket, so the box has nothing
    // to show.
    EXPECT_TRUE(player.Sees("ItemView/Nothing")) << "he was looking at Arcane gems";
    // This is the fourth fire, the sixth gem in all, and there is no socket left for it.
    player.Tap("Filter/Fire").Settle().Tap("Scroll/GemSmall").Settle().Tap("btnEquip").Settle();
    EXPECT_EQ(player.Reads("Content"), "All five sockets are taken.");
}

TEST_F(GemStories, WithoutOneOfItsGemsTheTabletSleeps) {
    OnServer(player, [](Account& own) { Adorn(own, "h2"); });
    ComeBackTomorrow();
    EXPECT_THAT(player.Tap("btnDetail").Settle().Reads("TableDetailView"), HasSubstr("Critical chance"));
    // S1 holds one of the three fires that the tablet wants. Without it the critical chance, which
    // the tablet adds, must vanish from the sheet.
    player.Tap("btnDetail").Settle().Tap("Tablet/S1").Settle().Picture("Gem").Tap("btnRemove").Settle();
    // This way of taking out a gem costs 70 diamonds, so 430 remain.
    EXPECT_EQ(Me().Diamond(), 500 - 70);
    ExpectAgreement(player);
    EXPECT_THAT(player.Tap("btnDetail").Settle().Reads("TableDetailView"), Not(HasSubstr("Critical chance")));

    // The free way costs no diamonds but asks for a yes. After both removals three of the five
    // gems are left.
    player.Tap("btnDetail")
        .Settle()
        .Tap("Tablet/S2")
        .Settle()
        .Tap("btnRemoveFree")
        .Settle()
        .Tap("Yes")
        .Settle();
    EXPECT_EQ(Worn().GemCount(), 3);
    ExpectAgreement(player);
    ShowPanel("InventoryPanel");
    player.Settle().Tap("Gem").Tap("btnSell").Tap("Confirm").Settle();
    EXPECT_GT(Me().Gold(), 90000);
    ComeBackTomorrow();
}

TEST_F(GemStories, ATabletThatIsTakenOutSleepsInTheBox) {
    OnServer(player, [](Account& own) { Adorn(own, "h2"); });
    ComeBackTomorrow();
    // The ID is copied when the function is made, because the hero no longer names a tablet once
    // it is taken out. The item itself is looked up at each call.
    const auto level = [&, id = Worn().RecipeID()] {
        return std::dynamic_pointer_cast<ZRecipe>(Me().GetItem(id))->Level;
    };
    EXPECT_EQ(level(), 14);
    player.Tap("Tablet/S6").Settle().Picture("Worn").Tap("btnRemove").Settle();
    EXPECT_TRUE(Worn().RecipeID().empty());
    // A tablet costs 20 diamonds to take out, so 480 remain.
    EXPECT_EQ(Me().Diamond(), 500 - 20);
    // Its level comes from the gems around it: 14 among gems of level 14, and 1 in the box.
    EXPECT_EQ(level(), 1);
    ComeBackTomorrow();
}

TEST_F(GemStories, NobodyTakesOffWhatAnotherWears) {
    OnServer(player, [](Account& own) {
        // The second hero gets level 19, by which his portrait is tapped below.
        Profile().Hero("h3", 19).ApplyTo(own);
        for (const char* hero : {"h2", "h3"}) Adorn(own, hero);
    });
    ComeBackTomorrow();
    player.Tap("Tablet/S6").Settle().Tap("Next, please").Settle().Tap("Frame/19").Tap("Confirm").Settle();
    EXPECT_FALSE(player.Sees("btnRemoveFree")) << "It would destroy Pellowin's tablet in place of this one.";
}

TEST_F(GemStories, ARubyShowsOnTheHerosOwnPage) {
    const auto damage = [&] { return OpenHero(player).Tap("Stats").Settle().Reads("Attribute"); };
    EXPECT_THAT(damage(), HasSubstr("Damage: 53\n"));
    const int power = Me().GetHero("h2")->Power();
    OnServer(player, [](Account& own) {
        own.AddGem("gem_fire", 14);
        // The gem goes into a socket without a tablet, so the gain is the ruby's own.
        Act(own, "HeroEquipGem",
            {{"heroID", "h2"}, {"gemID", own["Gem"].Items().back()["_id"].Text()}, {"index", 0}});
    });
    ComeBackTomorrow();
    // The base of 53 is still shown, and the gem's share of 7 stands beside it instead of being
    // added in.
    EXPECT_THAT(damage(), HasSubstr("Damage: 53(+7)\n"));
    EXPECT_GT(Me().GetHero("h2")->Power(), power);
}

TEST_F(GemStories, WhomATabletDoesNotFitIsToldWhy) {
    OnServer(player, [](Account& own) {
        // Both tablets of the Collector are taken away, so that the one in the box can only be
        // rcp_3.
        own.profile["Tablet"] = engine::JsonArray();
        own.AddItem("rcp_3");
        // This hero has two stars, and the same tablet that h2 is refused fits him.
        Profile().Hero("h3", 19).With(Grown("h3", "Star", 2)).ApplyTo(own);
    });
    ComeBackTomorrow();
    player.Tap("Scroll/RecipeSmall").Settle().Picture("NotHis").Tap("btnEquip").Settle();
    EXPECT_THAT(player.Reads("Content"), HasSubstr("What is grey is missing"));
    player.Tap("Cancel").Tap("Next, please").Settle().Tap("Frame/19").Tap("Confirm").Settle();
    player.Picture("His").Tap("btnEquip").Settle().Tap("Yes").Settle();
    EXPECT_FALSE(Me().GetHero("h3")->GemTabletData().RecipeID().empty());
    ComeBackTomorrow();
}

TEST_F(GemStories, AFullBoxIsMarkedAndSaysWhatToDo) {
    EXPECT_FALSE(player.Sees("Notifull"));
    OnServer(player, [](Account& own) {
        // The count begins at 6, the gems that the Collector already has, and ends when the box
        // holds as many as his VIP row allows.
        for (int count = 6; count < own.VipRow()["MaxGem"].Number(); ++count) own.AddGem("gem_ice", 1);
    });
    ComeBackTomorrow();
    player.Picture("Full").Tap("Notifull").Settle();
    EXPECT_THAT(player.Reads("Content"), HasSubstr("full"));
}

TEST_F(GemStories, AGemThatFailedGrowsMoreEasily) {
    HasGems({13, 1, 14, 3, 4});
    // A gem of level 1 gives one of level 13 no chance at all, so the failure below is certain and
    // needs no luck.
    Pick(13, 1);
    EXPECT_EQ(player.Picture("Fed").Reads("SuccessRate"), "Chance: 0%");
    EXPECT_TRUE(player.Sees("Stat_05/Lock"));
    player.Tap("btnUpGrade").Settle().Picture("Lost").Tap("Close").Settle();
    ExpectAgreement(player);
    // The gem that failed is still chosen and only its food is picked again. Food of level 14
    // makes success certain, and the text also shows the 10% that the failure has earned.
    EXPECT_EQ(player.Tap("Scroll/Lv.14").Settle().Reads("SuccessRate"),
              "Chance: 100%\t( +10% from failures )");
    player.Picture("Easier").Tap("btnUpGrade").Settle().Picture("Grown").Tap("Close").Settle();
    EXPECT_EQ(player.Reads("Pick/Level"), "Lv.14");
    // The fifth gain was locked at 13 and opens at 14.
    EXPECT_FALSE(player.Picture("Highest").Sees("Stat_05/Lock"));

    ComeBackTomorrow();
    // Growing from 3 to 4 opens the second gain in the same way.
    Pick(3, 4);
    EXPECT_TRUE(player.Sees("Stat_02/Lock"));
    player.Tap("btnUpGrade").Settle().Tap("Close").Settle();
    EXPECT_FALSE(player.Sees("Stat_02/Lock"));
    ComeBackTomorrow();
}

TEST_F(GemStories, WithTooLittleGoldTheFireStaysCold) {
    HasGems({1, 1}, 499);
    player.Tap("Filter/Fire").Settle().Tap("Scroll/GemSmall").Settle().Tap("btnUpgrade").Settle();
    // The client lets the fire be lit, and the refusal comes from the server, so the error is
    // expected beforehand.
    ExpectError("You cannot pay for that.");
    player.Tap("Scroll/GemSmall").Settle().Tap("btnUpGrade").Settle();
    EXPECT_EQ(player.Reads("Title"), "NOT ENOUGH");
    ExpectAgreement(player);
}

TEST_F(GemStories, TheFireKeepsTheChanceThatItShows) {
    constexpr int Tries = 1000;
    HasGems({13, 13});
    Pick(13, 13);
    EXPECT_EQ(player.Reads("SuccessRate"), "Chance: 91%");
    int successes = 0;
    OnServer(player, [&](Account& own) {
        for (int i = 0; i < Tries; ++i) {
            // Every try gets new gems and new gold. Otherwise a failure would raise the chance of
            // the next try, and the gold would run out.
            GiveGems(own, {13, 13}, 6500);
            const std::vector<devserver::Data> gems = own["Gem"].Items();
            // The first gem grows and the second is its food. They are of one level, so which is
            // which does not change the chance.
            Act(own, "HeroUpgradeGem", {{"gemID", gems[0]["_id"].Text()}, {"feedID", gems[1]["_id"].Text()}});
            successes += engine::Get<bool>(own.happenings, "GemUpgradeRes");
        }
    });
    // Over 1000 tries at 91% the share scatters by about 0.9 points, as the root of 0.91 * 0.09 /
    // 1000 is 0.009. A margin of 5 is more than five times that, so luck alone hardly ever fails
    // it.
    EXPECT_NEAR(100.0 * successes / Tries, 91, 5);
}

const std::vector<std::string> Heroes = {"h2", "h3", "h4", "h5", "h18"};

// The change is the only thing that differs between the two parties that are compared, so any gain
// must come from it.
Party FiveHeroes(const Profile::Change& change) {
    return {.members = Heroes, .level = 20, .node = 20003, .change = change};
}

// By hero, how he begins a battle, which is then fought to its end: what gems raise, and his critical chance.
using Figures = std::map<std::string, std::vector<float>>;
Figures Fight(Campaigner& player) {
    using enum VORN::EEntityDataFields;
    // The figures are taken right after entering, before a blow or a skill can change them.
    player.EnterOffline(1);
    Figures figures;
    for (const std::string& hero : Heroes) {
        CCharacterData& stats = *player.Fighter(hero).GetCharacterData();
        // Damage comes first and the critical chance last, and the comparison below relies on the
        // chance being at the back.
        figures[hero] = {static_cast<float>(stats.GetDamage(stats.GetElemental()))};
        for (const auto field : {HP, AttackSpeed, ResistancePower, SkillPower_Physical, Chance_Critical})
            figures[hero].push_back(*stats.GetAttribute(field));
    }
    player.FightToTheEnd();
    return figures;
}

TEST(GemStory, FiveHeroesInFullTabletsGainWhatTheBenchPromises) {
    Figures before;
    {
        // The first campaign has its own block, so that its player is gone before the second one
        // starts.
        Campaigner player(FiveHeroes(nullptr));
        before = Fight(player);
    }
    Campaigner player(FiveHeroes([](Account& own) {
        for (const std::string& hero : Heroes) Adorn(own, hero);
    }));
    CUserCache::SetSelectedHero("h2");
    ShowPanel("ArtisanPanel");
    const std::string sheet =
        player.Settle().Tap("btnDetail").Settle().Picture("Gains").Reads("TableDetailView");
    // The sheet is read first, and the same numbers, 70% and 16%, are then asked of the fighters
    // in the battle.
    for (const char* promise : {"Damage +70%", "Health +70%", "Attack speed +70%", "Resistance +70%",
                                "Skill power +70%", "Critical chance +16%"})
        EXPECT_THAT(sheet, HasSubstr(promise));

    const Figures after = Fight(player);
    for (const std::string& hero : Heroes) {
        std::vector<float> promised = before.at(hero);
        // A gain of 70% makes 100 into 170. The last figure is multiplied along with the rest, but
        // the next line replaces it.
        for (float& figure : promised) figure *= 1.7f;
        // The critical chance is added to and not multiplied: 0.05 becomes 0.21. It is therefore
        // reckoned from the old figure.
        promised.back() = before.at(hero).back() + 0.16f;
        // Half a point leaves room for figures that are rounded to whole numbers.
        EXPECT_THAT(after.at(hero), testing::Pointwise(testing::FloatNear(0.5f), promised)) << hero;
        // Half a point would let almost any chance pass, as a chance lies between 0 and 1, so it
        // is compared again much more closely.
        EXPECT_NEAR(after.at(hero).back(), promised.back(), 0.001f) << hero;
    }
}

}  // namespace
