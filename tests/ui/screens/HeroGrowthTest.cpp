/*
 * Plays through the hero screens with a simulated player and checks what they cost, promise and
 * store. A Profile or Campaigner describes the account, a Player brings up a client on it, and
 * OpenCollection and OpenHero walk to the screen under test. Results are then compared in up to
 * three places: the words on the screen, the client's ZUserProfile, and the account on the
 * development server, which OnServer reaches. Client and server hold separate copies, so a change
 * made through OnServer can leave the client behind, and some tests are built on that gap.
 */
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "data/CLanguageManager.h"
#include "devserver/DevServer.h"
#include "devserver/game/Player.h"
#include "engine/device/Input.h"
#include "engine/scene/Animator.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Rectangle.h"
#include "model/account/Currencies.h"
#include "model/heroes/ZCharacter.h"
#include "model/items/ZItem.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZAccount.h"
#include "support/Campaigner.h"
#include "support/Sight.h"
#include "support/TestLog.h"

namespace {

using testing::HasSubstr;
using Account = devserver::Player;

// The lambda copies id, key and value, because the change is run after this call has returned and
// its arguments are gone.
Profile::Change Grown(std::string id, std::string key, int value) {
    return [=](Account& account) { account.Character(id)[key] = value; };
}

// Gives itm_11 to itm_16, one for each of the six slots. The parts on the screen count from 0, so
// itm_12 belongs to Item_1.
void AddFirstGear(Account& account) {
    for (int slot = 1; slot <= 6; ++slot) account.AddItem("itm_1" + engine::ToText(slot));
}

void OnServer(Player& player, const Profile::Change& change) {
    player.Server().GameWorld().Change(ZUserProfile::Instance()->ID(), change);
}

// Uses a change merely to read. The lambda writes to a local by reference and the local is
// returned straight afterwards, so Change must have run it before it returns.
int StoredSkillLevel(Player& player) {
    int level = 0;
    OnServer(player, [&](Account& account) {
        level = devserver::Data(account.Character("h2")["Skills"]).Items()[0].Number();
    });
    return level;
}

// HUDMenu is tapped only when the dock's button is out of reach, so this works whether the dock is
// open or not.
Player& OpenCollection(Player& player) {
    if (!player.CanTap("Dock/Heroes")) player.Tap("HUDMenu");
    return player.Tap("Dock/Heroes");
}

// The hero is tapped by the name on the screen, so a test in another language has to pass the
// translated name.
Player& OpenHero(Player& player, std::string_view name = "Dorrowin") {
    return OpenCollection(player).Tap(name);
}

// Text that is no number becomes 0, so a reading that goes missing after a good one breaks the
// rising order that the tests ask for.
int Power(Player& player) { return engine::ParseNumber<int>(player.Reads("POWER")).value_or(0); }

std::vector<std::string> Listed() {
    std::vector<std::string> names;
    for (const engine::SceneObject* name : Sight::Find("Characters/Name"))
        names.push_back(Sight::TextOf(*name));
    return names;
}

// All that these screens change, as the client has it.
std::string Belongings() {
    const ZUserProfile& profile = *ZUserProfile::Instance();
    // The set sorts the lines, so two clients that hold the same things in a different order still
    // give the same text.
    std::set<std::string> lines;
    for (const auto& item : profile.ListItem()) {
        // An item that is used up may stay listed with a quantity of 0, and must compare equal to
        // one that is not listed at all.
        if (item->Quantity != 0) lines.insert(engine::Format("{0} x{1}", item->_ID, item->Quantity));
    }
    for (const auto& hero : profile.ListHero()) {
        engine::JsonObject record = hero->SaveJSON();
        // The bonus is taken out of the record and written below from GetItemBonus, without its
        // zero entries, so a stat with 0 points equals a stat that is absent.
        record.erase("BonusAttribute");
        lines.insert(engine::WriteJson(record));
        for (const auto& [stat, points] : hero->GetItemBonus()) {
            if (points != 0) lines.insert(engine::Format("{0} {1} {2}", hero->_ID(), stat, points));
        }
    }
    lines.insert(engine::Format("{0} gold, {1} diamonds", profile.Gold(), profile.Diamond()));
    return engine::Join(std::vector(lines.begin(), lines.end()), "\n");
}

TEST(Growth, SoulStonesSummonAHero) {
    // Ten stones are enough to summon and nine are not: h13 is listed before the owned heroes as
    // Tallowen, while h1 with its nine stones is left out.
    Player player(Profile().Level(5).Hero("h3", 5).Item("sou_h13", 10).Item("sou_h1", 9));
    OpenCollection(player);
    EXPECT_EQ(Listed(), (std::vector<std::string>{"Tallowen", "Pellowin", "Dorrowin"}));
    player.Tap("CheckBox").Picture("all");
    EXPECT_EQ(Listed().size(), 16u);
    player.Tap("Supporter").Tap("Tallowen").Tap("Yes").Picture("summoned");
    EXPECT_EQ(ZUserProfile::Instance()->GetQuantityItem("sou_h13"), 0);

    EXPECT_EQ(player.Tap("Tallowen").Reads("Character's Name"), "Tallowen +1");
    player.PressBack();
    // The check box and the Supporter filter are still set after the visit to the hero, so four
    // names come back instead of the two or three owned ones.
    EXPECT_EQ(Listed(), (std::vector<std::string>{"Tallowen", "Marrowen", "Vespry", "Dewlyn"}));
}

TEST(Growth, WhatTheScreenPromisesHoldsInTheNextBattle) {
    Campaigner player({.members = {"h2"}, .level = 10});
    OnServer(player, [](Account& account) {
        AddFirstGear(account);
        account.AddItem("itm_22");
        account.AddItem("sou_almighty", 12);
    });
    // The gear was added on the server's side alone, so a resume is sent before the screens are
    // opened, to let the client catch up.
    ZAccount::Instance()->AddOnlineAction(EOnlineAction::GameResume);
    ZAccount::Instance()->FlushAction(nullptr);
    // Power is noted after each step of growth: at the start, with gear, promoted, with gear
    // again, with a star, and with a better skill.
    std::vector<int> powers{Power(OpenHero(player))};
    EXPECT_THAT(player.Tap("Stats").Reads("Attribute"), HasSubstr("Health: 2400"));

    // With empty slots the promotion is refused and names its condition; the same button works
    // further down, once EquipAll has filled them.
    EXPECT_THAT(player.Tap("Gear").Tap("Promote").Reads("Content"), HasSubstr("all six"));
    powers.push_back(Power(player.Tap("Close").Tap("EquipAll").Tap("Yes").Picture("equipped")));
    EXPECT_THAT(player.Reads("GradePromise"), HasSubstr("Health +450, Damage +15, Skill power +18"));
    player.Tap("Promote").Wait(0.6f).Picture("promotion").WaitFor("A new skill is learnt").Tap("Confirm");
    EXPECT_EQ(player.Reads("Character's Name"), "Dorrowin +2");
    powers.push_back(Power(player));
    powers.push_back(Power(player.Tap("EquipAll").Tap("Yes")));

    EXPECT_THAT(player.Reads("StarPromise"), HasSubstr("Health +300, Damage +10, Skill power +12"));
    player.Tap("Add a star").WaitFor("A new star!");
    // 2970 is 2400 at the start, 450 promised by the grade and 120 that neither promise mentions.
    // The star adds its promised 300, which makes 3270.
    EXPECT_EQ(player.Reads("Old/Stat2"), "2970");
    EXPECT_EQ(player.Reads("New/Stat2"), "3270");
    powers.push_back(Power(player.Tap("Confirm")));
    powers.push_back(Power(player.Tap("Skills").Tap("Skill_2/Enable").Picture("skills")));
    // adjacent_find looks for a neighbouring pair whose first value is greater than or equal to
    // the second. Finding none proves that power rose strictly at each step; an unchanged value
    // fails too.
    EXPECT_EQ(std::ranges::adjacent_find(powers, std::greater_equal()), powers.end())
        << testing::PrintToString(powers);
    EXPECT_THAT(player.Tap("Stats").Picture("stats").Reads("Attribute"), HasSubstr("Health: 3270"));

    player.PressBack();
    const CCharacter& fighter = player.Enter().Fighter("h2");
    // The same sums are asked of the fighter in the battle, so the screen and the battle cannot
    // drift apart unnoticed.
    EXPECT_FLOAT_EQ(fighter.GetCharacterData()->GetHP(), 2400 + 450 + 120 + 300);
    EXPECT_EQ(fighter.GetCharacterData()->GetDamage(VORN::EElemental::Fire), 80 + 15 + 10);
    EXPECT_FLOAT_EQ(fighter.GetCharacterData()->GetSkillPower(), 96 + 18 + 12);
    // Skills count from 0: the third entry is Skill_2, raised to 2 by the single tap above.
    EXPECT_EQ(ZUserProfile::Instance()->GetHero("h2")->GetSkillLevels(),
              (std::vector<uint16_t>{1, 1, 2, 0, 1}));
}

TEST(Growth, EquipAllCraftsWhatIsMissingAndLeavesWhatIsTooFine) {
    Profile profile = Profile().Level(9).Hero("h2", 9).Hero("h3", 8).Item("itm_21", 2).Item("itm_12", 4);
    Player player(profile.Item("itm_13", 2).With(Grown("h2", "Grade", 2)).With(Grown("h3", "Grade", 2)));
    OpenHero(player, "Pellowin");
    // At level 8 the first item is still too fine for h3, so EquipAll is disabled. One step to the
    // right stands h2, whose level 9 is enough.
    EXPECT_TRUE(player.Sees("Item_0/NeedupLV") && player.Sees("EquipAllDis"));
    player.Tap("Right").Tap("EquipAll").Tap("Yes").PressBack();

    OnServer(player, [](Account& account) {
        // The first slot took one of the two itm_21. No item for the second slot was given, so it
        // was crafted, which took three of the four itm_12. The slots at -1 stay empty.
        EXPECT_EQ(engine::WriteJson(account.Character("h2")["ItemStars"]), "[0,0,-1,-1,-1,-1]");
        EXPECT_EQ(account.Quantity("itm_21"), 1);
        EXPECT_EQ(account.Quantity("itm_12"), 1);
    });
}

TEST(Growth, SkillsGoToTheServerByTensAndWithTheLastPoint) {
    Player player(Profile().Level(20).Hero("h2", 20).Has("SkillPoint", 12));
    OpenHero(player).Tap("Skills");
    EXPECT_EQ(player.Reads("Skill_2/txtUnLockCondition"), "Opens at grade 2");
    for (int tap = 1; tap <= 12; ++tap) {
        player.Tap("Skill_0/Enable");
        // Taps are gathered on the client. The server still has level 1 after nine taps, 1 + 10 =
        // 11 after the tenth, and 13 after the twelfth, which spends the last point and so sends
        // the remaining two early.
        EXPECT_EQ(StoredSkillLevel(player), tap == 12 ? 13 : tap >= 10 ? 11 : 1) << tap;
    }
    EXPECT_EQ(player.Reads("Coin"), "7,300");
    EXPECT_THAT(player.Reads("Remain"), HasSubstr("0/50 (00:"));
    // The tab stays open during the wait, so the two regained points must appear without a new
    // visit.
    EXPECT_THAT(player.Wait(61).Reads("Remain"), HasSubstr("2/50"));
}

TEST(Growth, AFinerQualityMakesRoomForAStar) {
    Profile profile = Profile().Item("sou_h2", 20).Item("sou_almighty", 15);
    Player player(profile.With(Grown("h2", "Star", 3)));
    EXPECT_EQ(OpenHero(player).Reads("SoulBar/Text"), "All stars won");
    // The hero's own 20 stones count first and almighty ones fill the gap of 10. Unticking the box
    // takes them out again, and then 20 of 30 is too little.
    EXPECT_EQ(player.Tap("Refine").Reads("Type1/Text"), "(20+10) / 30");
    EXPECT_EQ(player.Tap("Type1/BoxCheck").Reads("Type1/Text"), "20 / 30");
    EXPECT_THAT(player.Tap("Board/EvolveQuality").Reads("Content"), HasSubstr("You lack"));

    // Opening the board anew ticks the box again, so the refining goes through without another tap
    // on it.
    player.Tap("Close").Tap("Refine").Tap("Board/EvolveQuality").WaitFor("Refined!").Tap("Confirm");
    // Refining used all 20 own stones and 10 of the 15 almighty ones, so 5 are left towards the 40
    // of the next star.
    EXPECT_EQ(player.Picture("refined").Reads("SoulBar/Text"), "(0+5) / 40");
    EXPECT_EQ(ZUserProfile::Instance()->Diamond(), 0);
    EXPECT_THAT(player.Tap("Add a star").Reads("Content"), HasSubstr("Fill the bar"));
}

TEST(Growth, FriendsCheerAndFatesAreShown) {
    Player player(Profile().Level(13).Hero("h2", 13).Hero("h1").Hero("h5"));
    const int power = Power(OpenHero(player));
    EXPECT_TRUE(player.Sees("CHEER/Notification"));
    EXPECT_EQ(player.Tap("CHEER").Tap("Hero3").Picture("cheer").Screen(), "HeroInfoPanel");
    // The hero is at level 13, so the second place, which opens at 17, explains itself instead of
    // taking a friend.
    EXPECT_EQ(player.Tap("Hero2").Reads("Required"), "Your hero must reach level 17 first.");
    player.Tap("ConfirmBtn").Tap("Hero1").Tap("EquipBtn").Picture("cheered");
    EXPECT_GT(Power(player), power);
    EXPECT_EQ(player.Reads("Coin"), "8,000");
    EXPECT_FALSE(player.Sees("CHEER/Notification"));

    EXPECT_EQ(player.Tap("FATE").Picture("fate").Reads("GridTeam/TitleName"), "The Hearth Guild");
    // One pointer event is fed by hand in place of a Tap, and the popup is looked for 0.2 seconds
    // later with no other event in between.
    engine::Input::FeedPointer(player.Find("GridTeam/0")->Rect()->OnCanvas().Center(), true);
    EXPECT_TRUE(player.Wait(0.2f).Picture("members").Sees("PopupFate"));
}

TEST(Growth, TheScreenStepsThroughHeroesThenPetsAndReleasesOne) {
    Profile profile = Profile().Level(13).Hero("h2", 2).Hero("h3").Hero("p1", 10).Hero("p2");
    Player player(profile.With(Grown("p1", "Star", 3)));
    OpenHero(player).Tap("CHEER");
    // Going left from the first hero wraps round to the last pet. Pets have no CHEER tab, so the
    // screen must fall back to the gear board.
    EXPECT_EQ(player.Tap("Left").Picture("pet").Reads("Character's Name"), "Smoulet");
    EXPECT_TRUE(player.Sees("Board_Equip") && !player.Sees("CHEER"));
    EXPECT_THAT(player.Tap("UnSummon").Reads("Content"), HasSubstr("3 stars and level 10"));

    // p2 falls short of the conditions; one step further left is p1, which has exactly 3 stars and
    // level 10 and may be released.
    EXPECT_THAT(player.Tap("Close").Tap("Left").Tap("UnSummon").Reads("Content"), HasSubstr("20 almighty"));
    EXPECT_EQ(player.Tap("Yes").Tap("Close").Reads("Character's Name"), "Dorrowin +1");
    EXPECT_EQ(ZUserProfile::Instance()->GetQuantityItem("sou_almighty"), 20);
    EXPECT_FALSE(ZUserProfile::Instance()->GetPet("p1"));
}

TEST(Growth, TheFigureShowsOffAndTurnsBack) {
    Player player{Profile()};
    EXPECT_EQ(OpenHero(player).Tap("Skills").Reads("Content"), "Skills open at level 7.");
    const engine::SceneObject& holder = *engine::Scene::Find("HeroInfoPanel//Model");
    // The animator is looked up again at each call, so the state is always the current one.
    const auto state = [&] { return holder.GetBelow<engine::Animator>()->State(); };
    player.Tap("Close").Tap("ButtonCharacter");
    const std::string first = state();
    EXPECT_THAT(first, HasSubstr("Relax"));
    player.WaitUntil([&] { return state() == "Idle"; }).Tap("ButtonCharacter");
    EXPECT_NE(state(), first);

    player.Drag("ButtonCharacter", {200, 0});
    EXPECT_NE(holder.LocalRotation(), engine::Quaternion());
    // This wait is itself the check that the figure turns back; no expectation follows it.
    player.WaitUntil([&] { return holder.LocalRotation() == engine::Quaternion(); });
}

TEST(Growth, ClientAndServerAgreeAfterARefusalAndARestart) {
    std::string belongings;
    {
        Player player(Profile().Level(10).Hero("h2", 10).Item("sou_h2", 10).With(AddFirstGear));
        OpenHero(player).Tap("Skills").Tap("Skill_0/Enable").Tap("Gear").Tap("EquipAll").Tap("Yes");
        // The server has the first item, but not the second.
        OnServer(player, [](Account& account) { account.TakeItem("itm_12"); });
        // Announced before the tap that provokes it. The client still believes in all six items
        // and lets the promotion go to the server, which refuses it.
        ExpectError("You do not have that.");
        EXPECT_THAT(player.Tap("Promote").Reads("Content"), HasSubstr("did not work"));
        player.Tap("Close").Tap("Add a star").WaitFor("A new star!").Tap("Confirm");

        EXPECT_EQ(player.Reads("Character's Name"), "Dorrowin +1");
        // After the refusal the client has taken over the server's view: the lost second item is
        // gone from its slot, the third is still worn.
        EXPECT_TRUE(player.Sees("Item_2/OK") && !player.Sees("Item_1/OK"));
        belongings = Belongings();
    }
    Player player;
    player.WaitUntil([&] { return player.Sees("MainMenuPanel") || player.Sees("TypeGuest"); });
    if (player.Sees("TypeGuest")) player.LogIn();
    EXPECT_EQ(Belongings(), belongings);
    EXPECT_THAT(belongings, HasSubstr("9940 gold"));
}

TEST(Growth, EveryBoardSpeaksEveryLanguageOnASquarerScreen) {
    Player player(Profile().Level(20).Hero("h2", 13).Hero("h1").Hero("h3", 20).With(AddFirstGear));
    engine::Input::FeedScreen({2048, 1536}, 0);
    // The language is set through a static call and outlives the loop's steps; English comes last,
    // so it is the one left behind.
    for (const VORN::ELanguage language : {VORN::ELanguage::VI, VORN::ELanguage::CN, VORN::ELanguage::EN}) {
        CLanguageManager::LoadLanguage(language);
        OpenHero(player, CLanguageManager::LoadKey("_h2_name"));
        for (const char* tab : {"SKILL", "ATTRIBUTE", "STORY", "CHEER", "FATE", "EQUIP"}) {
            const std::string words =
                player.Tap(tab).Picture(engine::EnumName(language) + tab).Reads("HeroInfoPanel");
            // Each of these is a trace of untranslated text: a piece of a raw key, the mark for a
            // missing one, or a placeholder that was never filled in.
            for (const char* fault : {"_ch_", "txt", "[missing]", "{"})
                EXPECT_THAT(words, Not(HasSubstr(fault)));
        }
        // Two steps back, out of the hero and out of the collection, let OpenHero start afresh in
        // the next language.
        player.PressBack().PressBack();
    }
}

}  // namespace
