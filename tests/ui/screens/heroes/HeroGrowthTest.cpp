/*
 * Plays the growth of heroes and pets by tapping through the screens, and compares what the screen
 * reads, what the client's profile holds and what the account on the server holds. A story
 * describes its starting account as a Profile, hands it to a Player or Campaigner, and goes on
 * from the hero's page or the collection. The client may keep finished steps back and send them
 * together, so the moment at which the account is looked into matters. OnServer reads or changes
 * the account directly, while ExpectAgreement compares both sides. Some stories carry the result
 * into a battle, and EveryMode sets up its fights without a screen.
 */
#include "app/Registration.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/skills/CSkillComponentData.h"
#include "data/CLanguageManager.h"
#include "devserver/game/player/Player.h"
#include "engine/Frame.h"
#include "engine/device/Input.h"
#include "engine/scene/Animator.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/CanvasGroup.h"
#include "model/account/Currencies.h"
#include "model/heroes/ZCharacter.h"
#include "model/profile/ZUserProfile.h"
#include "model/skills/SkillRows.h"
#include "model/skills/ZSkill.h"
#include "referee/Unattended.h"
#include "session/OnlineActionTypes.h"
#include "session/ZAccount.h"
#include "support/Campaigner.h"
#include "support/Documents.h"
#include "support/Sight.h"
#include "support/StorySteps.h"
#include "support/TestLog.h"
#include "tables/CDataManager.h"
#include "ui/screens/common/ChosenCharacter.h"
#include "ui/screens/heroes/HeroNumbers.h"

namespace {

using testing::AllOf;
using testing::Contains;
using testing::HasSubstr;
using testing::IsSupersetOf;
using testing::Not;
using testing::StartsWith;
using Account = devserver::Player;

// Adds one each of itm_11 to itm_16, a piece for each of the six slots. It takes the account
// itself, so it can be given to Profile::With or called from within OnServer.
void AddFirstGear(Account& account) {
    for (int slot = 1; slot <= 6; ++slot) account.AddItem("itm_1" + engine::ToText(slot));
}

// Reads the first skill of h2 from the server's account, not from the client, and so shows what
// has really been sent. The hero must be there and have a skill.
int StoredSkillLevel(Player& player) {
    int level = 0;
    OnServer(player, [&](Account& account) {
        level = devserver::Data(account.Character("h2")["Skills"]).Items()[0].Number();
    });
    return level;
}

// A label that cannot be read counts as 0, which appears as a fall in a series of powers that
// should rise.
int Power(Player& player) { return engine::ParseNumber<int>(player.Reads("POWER")).value_or(0); }

// Gives -1 if the fighter does not carry the skill at all. That is different from 0, which means a
// skill that is in its slot but has not been opened. Slots may be empty and are passed over.
int LevelInBattle(const CCharacter& fighter, uint32_t skillID) {
    for (const auto& slot : fighter.SkillComponentDataList) {
        if (slot && slot->SkillID == skillID) return slot->GetSkillLevel();
    }
    return -1;
}

std::vector<std::string> Listed() {
    std::vector<std::string> names;
    for (const engine::SceneObject* name : Sight::Find("Characters/Name"))
        names.push_back(Sight::TextOf(*name));
    return names;
}

TEST(Growth, AtHomePellowinCallsTheWeatherAsHePoses) {
    Player player(Profile().Level(10).Hero("h3", 9));
    OpenHero(player, "Pellowin").Wait(1);
    // Looked up while it is still inactive and then held, so that the wait below watches the same
    // object come alive.
    const engine::SceneObject& weather = *engine::Scene::Find("HeroInfoPanel//Weather");
    EXPECT_FALSE(weather.IsActive());
    player.Tap("ButtonCharacter")
        .WaitUntil([&] { return weather.IsActive(); }, 1)
        .Wait(0.3f)
        .Picture("Weather");
}

TEST(Growth, ClientAndServerAgreeAtEveryStepOfAnEvening) {
    Profile profile = Profile().Level(9).Hero("h2", 8).Won(20003).Item("sou_h13", 10).Item("sou_h2", 10);
    // The tasks are brought up to date before the win is counted. The Journal's Claim further down
    // needs a finished task.
    const auto winThirdNode = [](Account& account) {
        account.UpdateTasks();
        account.Count("campaign_win", {"20003"});
    };
    Player player(profile.Item("itm_11", 5).Item("pot_001_01", 2).With(AddFirstGear).With(winThirdNode));
    // Both sides are compared after each visit rather than once at the end, so a difference points
    // to the step that made it.
    ExpectAgreement(WatchReveal(player.Tap("Lottery").Tap("OpenFree")).Tap("BG/Confirm").Tap("HUDBack"));
    ExpectAgreement(player.Tap("Journal").Tap("Claim").Tap("Confirm").Tap("HUDBack"));
    ExpectAgreement(player.Tap("Inventory").Tap("itm_11").Tap("btnSell").Tap("Confirm"));
    ExpectAgreement(OpenCollection(player).Tap("Tallowen").Tap("Yes"));

    player.Tap("Dorrowin").Tap("EquipAll").Tap("Yes");
    ExpectAgreement(player.Tap("Promote").WaitFor("NewGrade").Tap("Confirm"));
    ExpectAgreement(player.Tap("ExpBar/Add").Tap("Scroll/h2").Tap("Exit"));
    ExpectAgreement(player.Tap("Item_0").Tap("FindBtn").Tap("Craft"));
    ExpectAgreement(player.Tap("EquipBtn").Tap("Add a star").WaitFor("NewStar").Tap("Confirm"));
    ExpectAgreement(player.Tap("Skills").Tap("Skill_0/Enable").PressBack());
    ExpectAgreement(player.Tap("TabPet").Tap("Characters/Name").Tap("Yes"));
    // Dorrowin was there from the start, Tallowen was called with soul stones, and the third came
    // from the free lottery.
    EXPECT_EQ(ZUserProfile::Instance()->ListHero().size(), 3u);
    EXPECT_EQ(ZUserProfile::Instance()->ListPet().size(), 1u);
}

TEST(Growth, SoulStonesSummonAHero) {
    // Ten stones are enough to call h13, nine are one too few for h1.
    Player player(Profile().Level(5).Hero("h3", 5).Item("sou_h13", 10).Item("sou_h1", 9));
    OpenCollection(player);
    // Tallowen stands first although he does not have her yet, because she can be summoned. The
    // heroes he owns follow.
    EXPECT_EQ(Listed(), (std::vector<std::string>{"Tallowen", "Pellowin", "Dorrowin"}));
    player.Tap("CheckBox").Picture("all");
    EXPECT_EQ(Listed().size(), CDataManager::Instance()->FilterHeroInfoByRole("").size());
    player.Tap("Supporter").Tap("Tallowen").Tap("Yes").Picture("summoned");
    EXPECT_EQ(ZUserProfile::Instance()->GetQuantityItem("sou_h13"), 0);

    EXPECT_EQ(player.Tap("Tallowen").Reads("Character's Name"), "Tallowen +1");
    player.PressBack();
    // The role chosen before the summoning still filters the list after he has been on a hero's
    // page. More supporters than these four may appear, but Dorrowin may not.
    EXPECT_THAT(Listed(),
                AllOf(IsSupersetOf({"Tallowen", "Marrowen", "Vespry", "Dewlyn"}), Not(Contains("Dorrowin"))));
}

TEST(Growth, WhatTheScreenPromisesHoldsInTheNextBattle) {
    Campaigner player({.members = {"h2"}, .level = 10});
    OnServer(player, [](Account& account) {
        AddFirstGear(account);
        account.AddItem("itm_22");
        account.AddItem("sou_almighty", 12);
    });
    // The gear was put into the account behind the client's back. Sending this action at once lets
    // the client learn of it before the hero's page is opened.
    ZAccount::Instance()->AddOnlineAction(EOnlineAction::GameResume);
    ZAccount::Instance()->FlushAction(nullptr);
    // Collects the power after each improvement. The numbers themselves are not fixed; it is their
    // order that is checked below.
    std::vector<int> powers{Power(OpenHero(player))};
    EXPECT_THAT(player.Tap("Stats").Reads("Attribute"), HasSubstr("Health: 2400"));

    EXPECT_THAT(player.Tap("Equipment").Tap("Promote").Reads("Content"), HasSubstr("all six"));
    powers.push_back(Power(player.Tap("Close").Tap("EquipAll").Tap("Yes").Picture("equipped")));
    EXPECT_THAT(player.Reads("GradePromise"), HasSubstr("Health +450, Damage +15, Skill power +18"));
    // Looks in the middle of the effect, 0.6 seconds after the tap, since the light is gone when
    // the popup has come.
    const auto* light = player.Tap("Promote").Wait(0.6f).Picture("promotion").Find("Game_FXPromote/Light");
    ASSERT_TRUE(light);
    EXPECT_EQ(light->Get<engine::CanvasGroup>()->opacity, 1) << "his gains rise in full light";
    player.WaitFor("A new skill!").Tap("Confirm");
    EXPECT_EQ(player.Reads("Character's Name"), "Dorrowin +2");
    powers.push_back(Power(player));
    powers.push_back(Power(player.Tap("EquipAll").Tap("Yes")));

    EXPECT_THAT(player.Reads("StarPromise"), HasSubstr("Health +300, Damage +10, Skill power +12"));
    player.Tap("Add a star").WaitFor("A new star!");
    // Health was 2400. The promotion promised 450, and 120 more have come with the gear since,
    // which makes 2970. The promised 300 for the star then give 3270.
    EXPECT_EQ(player.Reads("Old/Stat2"), "2970");
    EXPECT_EQ(player.Reads("New/Stat2"), "3270");
    powers.push_back(Power(player.Tap("Confirm")));
    powers.push_back(Power(player.Tap("Skills").Tap("Skill_2/Enable").Picture("skills")));
    // Finds the first neighbouring pair in which the former power is not smaller than the latter.
    // Reaching the end means that each step made him strictly stronger; standing still would fail
    // too.
    EXPECT_EQ(std::ranges::adjacent_find(powers, std::greater_equal()), powers.end())
        << testing::PrintToString(powers);
    EXPECT_THAT(player.Tap("Stats").Picture("stats").Reads("Attribute"), HasSubstr("Health: 3270"));

    player.PressBack();
    const CCharacter& fighter = player.Enter().Fighter("h2");
    // The same sum as on the screen, now asked of the fighter: 2400 + 450 + 120 + 300 = 3270.
    // Damage and skill power follow the promises in the same way, to 105 and 126.
    EXPECT_FLOAT_EQ(fighter.GetCharacterData()->GetHP(), 2400 + 450 + 120 + 300);
    EXPECT_EQ(fighter.GetCharacterData()->GetDamage(VORN::EElemental::Fire), 80 + 15 + 10);
    EXPECT_FLOAT_EQ(fighter.GetCharacterData()->GetSkillPower(), 96 + 18 + 12);
    // One tap has raised this skill from 1 to 2. The next one is carried into battle but still
    // closed, hence 0 and not -1.
    EXPECT_EQ(LevelInBattle(fighter, 10202), 2);
    EXPECT_EQ(LevelInBattle(fighter, 10203), 0);
}

// With some of everything that makes a hero stronger. He attacks himself.
constexpr std::string_view Veteran = R"({"Name": "s1:Ada", "Level": 20, "Tutorial": 410000,
    "ListHero": [{"_ID": "h2", "Level": 20, "Star": 2, "Grade": 2, "Quality": 2,
                  "BonusAttribute": {"HP": 120}, "Train": {"HP": 70, "Damage_Fire": 9},
                  "CheerBonus": [{"HP": 35, "Damage_Fire": 3}],
                  "GemTablet": {"_v": 1, "Ability": {"100004": 5}}}],
    "Arena": {"ListDefenseCharacterID": "h2"}, "Rob": {"ListDefenseCharacterID": "h2"},
    "Assault": {"BaseLevel": 1, "TowerLevel": 1, "Defends": [["h2"]]},
    "Castle": {"22008": {"Begin": 1, "Defends": [["h2"], [], []]}}})";

// The pair holds a mode and the node to fight at, with 0 for the modes that are given none.
class EveryMode : public testing::TestWithParam<std::pair<VORN::EGameMode, int>> {};

TEST_P(EveryMode, FightsWithWhatTheScreenPromises) {
    const auto& [mode, nodeID] = GetParam();
    // Serves as attacker and defender at once. The defender is passed as a plain pointer, so this
    // object has to outlive the fight.
    const engine::SharedJson ada = JsonOf(Veteran);
    RegisterGame();
    ASSERT_TRUE(Unattended::Begin({.mode = mode,
                                   .seed = 1,
                                   .attacker = *ada,
                                   .defender = ada.get(),
                                   .party = {"h2"},
                                   .nodeID = nodeID}));
    // Gems begin to work with the fight, which a duel announces first.
    for (int step = 0; step < 160; ++step) engine::Frame::Advance(Unattended::StepSeconds);

    // Gives the hero from whom the page would work out its numbers. Both sides come from the same
    // profile, so his values must hold for an h2 on either side.
    ZCharacter& hero = *CDataManager::Instance()->FakeProfileA->GetCharacter("h2");
    for (const CCharacter* fighter : CEntityManager::Instance()->Characters) {
        // Passes over others on the field, such as the opponents of a campaign.
        if (fighter->Name() != "h2") continue;
        for (const auto stat : {VORN::EEntityDataFields::HP, VORN::EEntityDataFields::Damage_Fire,
                                VORN::EEntityDataFields::SkillPower_Physical}) {
            // Base is the value before additions and must match exactly; total may be exceeded,
            // but not missed. The factor 0.9999 leaves room for rounding in the sums.
            const auto [base, total] = HeroNumbers::StatOf(hero, stat, hero.Star(), hero.Quality());
            EXPECT_FLOAT_EQ(fighter->GetBaseStat(stat), base) << engine::EnumName(stat);
            // A castle lends its defenders and their rivals a strength of its own.
            EXPECT_GE(fighter->GetStat(stat), total * 0.9999f) << engine::EnumName(stat);
        }
    }
}

// Each mode becomes a test of its own and takes its name from the enum. GoogleTest wants these
// names to be unique, so a mode can stand here once; a second node for the same mode would need
// another way of naming.
INSTANTIATE_TEST_SUITE_P(
    Growth, EveryMode,
    testing::Values(std::pair(VORN::EGameMode::Campaign, 20001), std::pair(VORN::EGameMode::Crusade, 50101),
                    std::pair(VORN::EGameMode::ArenaV1_Attack, 0), std::pair(VORN::EGameMode::Robbery, 0),
                    std::pair(VORN::EGameMode::AssaultV2, 0), std::pair(VORN::EGameMode::GuildWar, 0),
                    std::pair(VORN::EGameMode::Castle, 22008), std::pair(VORN::EGameMode::Boss, 30001)),
    [](const auto& test) { return engine::EnumName(test.param.first); });

TEST(Growth, APetsRaisedSkillGoesIntoBattle) {
    Campaigner player({.members = {"h2", "p2"}, .level = 10});
    // Going left from the first hero leads round to the end of the row, where the pet stands.
    OpenHero(player).Tap("Left").Tap("Skills");
    const std::string before = player.Reads("Skill_0/Summary");
    EXPECT_NE(player.Tap("Skill_0/Enable").Tap("Skill_0/Enable").Reads("Skill_0/Summary"), before);
    player.PressBack();
    // Two taps have raised the skill from 1 to 3, and the pet must fight with that level.
    EXPECT_EQ(LevelInBattle(player.Enter().Fighter("p2"), 20200), 3);
}

TEST(Growth, EquipAllCraftsWhatIsMissingAndLeavesWhatIsTooFine) {
    // What the account can make of this: itm_21 is there ready-made, itm_12 is there four times as
    // material for the second slot, and itm_13 twice, which is not enough for the third.
    Profile profile = Profile().Level(9).Hero("h2", 9).Hero("h3", 8).Item("itm_21", 2).Item("itm_12", 4);
    Player player(profile.Item("itm_13", 2).With(Grown("h2", "Grade", 2)).With(Grown("h3", "Grade", 2)));
    OpenHero(player, "Pellowin");
    // Pellowin has the same grade but level 8, one below Dorrowin. The first piece is too fine for
    // that level, so nothing can be put on.
    EXPECT_TRUE(player.Sees("Item_0/NeedupLV") && player.Sees("EquipAllDis"));
    player.Tap("Right").Tap("EquipAll").Tap("Yes").PressBack();

    OnServer(player, [](Account& account) {
        // A slot shows -1 while it is empty and the stars of its piece once it is filled. Here the
        // first two are filled with pieces of no stars.
        EXPECT_EQ(engine::WriteJson(account.Character("h2")["ItemStars"]), "[0,0,-1,-1,-1,-1]");
        EXPECT_EQ(account.Quantity("itm_21"), 1);
        // Three of the four were used up by the piece that was crafted for the second slot.
        EXPECT_EQ(account.Quantity("itm_12"), 1);
    });
}

TEST(Growth, SkillsGoToTheServerByTensAndWithTheLastPoint) {
    Player player(Profile().Level(20).Hero("h2", 20).Has("SkillPoint", 12));
    OpenHero(player).Tap("Skills");
    EXPECT_EQ(player.Reads("Skill_2/txtUnLockCondition"), "Opens at grade 2");
    for (int tap = 1; tap <= 12; ++tap) {
        player.Tap("Skill_0/Enable");
        // The skill starts at level 1. Taps 1 to 9 stay with the client, so the server still says
        // 1; the tenth sends all ten and makes it 11. Tap 11 waits again, and tap 12 spends the
        // last point, which sends the rest and makes it 13.
        EXPECT_EQ(StoredSkillLevel(player), tap == 12 ? 13 : tap >= 10 ? 11 : 1) << tap;
    }
    EXPECT_EQ(player.Reads("Coin"), "7300");
    EXPECT_THAT(player.Reads("Remain"), HasSubstr("0/50 (00:"));
    // Points grow back with time: 61 seconds have brought two, so one takes about half a minute.
    EXPECT_THAT(player.Wait(61).Reads("Remain"), HasSubstr("2/50"));
}

// All of that waits to be sent together with more.
TEST(Growth, WhatWasDoneAtAHeroIsKeptWhenTheGameIsClosedThere) {
    Player player(Profile().Level(9).Hero("h2", 8).Item("pot_001_01", 3).With(AddFirstGear));
    OpenHero(player).Tap("EquipAll").Tap("Yes").Tap("Skills").Tap("Skill_0/Enable");
    player.Tap("Equipment").Tap("ExpBar/Add").Tap("Scroll/h2").Tap("Scroll/h2");
    // Closes the game while the hero's page is still open, so leaving the page cannot be what
    // sends the steps.
    player.Restart();
    EXPECT_EQ(StoredSkillLevel(player), 2);
    OnServer(player, [](Account& account) {
        EXPECT_EQ(engine::WriteJson(account.Character("h2")["ItemStars"]), "[0,0,0,0,0,0]");
        // Two of the three potions were given to the hero, one is left.
        EXPECT_EQ(account.Quantity("pot_001_01"), 1);
    });
    ExpectAgreement(player);
}

TEST(Growth, ASkillTellsItsNextLevelAndWhatItLacks) {
    // Without a point the first tap offers to buy some. The 60 gold then pay for one raise, so the
    // second of the two taps below must fail for want of gold.
    Player player(Profile().Level(10).Hero("h2", 10).Has("SkillPoint", 0).Has("Gold", 60));
    OpenHero(player).Tap("Skills").Tap("Skill_0/Enable").Tap("Buy").Wait(1);
    EXPECT_THAT(player.Reads("Remain"), Not(StartsWith("0/")));
    EXPECT_THAT(player.Tap("Skill_0/Enable").Tap("Skill_0/Enable").Reads("Content"), HasSubstr("gold"));

    // The description shows while the finger rests on the skill, so this is a press that is held
    // and not a tap. It must name the present value and the next one, 208% and 212%.
    Press(player.Tap("Close"), "Skill_0/Summary").Picture("held");
    EXPECT_THAT(player.Reads("Skill_0/Summary"), HasSubstr("208%"));
    EXPECT_THAT(player.Reads("Skill_0/SkillDescription"), HasSubstr("212%"));
}

TEST(Growth, ATabThatIsStillLockedIsNotTaken) {
    // A plain Profile is still below level 7, at which skills open.
    Player player{Profile()};
    OpenHero(player).Tap("Skills").Tap("Close");
    EXPECT_TRUE(player.Sees("Board_Equip"));
    // The tab that is taken would not answer.
    EXPECT_EQ(player.Tap("Skills").Screen(), "HeroInfoPanel+Dialog1ButtonPopup");
}

TEST(Growth, NothingLiesBeyondTheLastGradeStarAndQuality) {
    Profile profile = Profile().Level(30).Hero("h2", 30).With(Grown("h2", "Grade", 5));
    Player player(profile.With(Grown("h2", "Star", 7)).With(Grown("h2", "Quality", 5)));
    OpenHero(player).Picture("finished");
    // At the end of each of the three ways, the sparkle that invites him must be gone and the
    // button must be in its disabled form.
    for (const char* step : {"Grade", "Star", "Quality"}) {
        EXPECT_FALSE(player.Sees(engine::Format("FXEvolve{0}", step))) << step;
        EXPECT_TRUE(player.Sees(engine::Format("Evolve{0}Dis", step))) << step;
    }
    EXPECT_THAT(player.Reads("Board_Equip"), Not(HasSubstr("+")));
}

// The second tap arrives before the first has been answered. What counts is the stock at the end:
// one star and one summoning cost ten stones each, so 30 become 20 and 20 become 10.
TEST(Growth, ADoubleTapTakesOneStep) {
    Player player(Profile().Item("sou_h2", 30).Item("sou_h13", 20).With(AddFirstGear));
    DoubleTap(OpenCollection(player).Tap("Tallowen"), "Yes");
    DoubleTap(player.Tap("Dorrowin").Tap("EquipAll"), "Yes");
    // No dialog may lie over the page: the second tap must not ask for a promotion that is already
    // under way.
    EXPECT_EQ(DoubleTap(player, "Promote").Screen(), "HeroInfoPanel");
    DoubleTap(player.WaitFor("NewGrade").Tap("Confirm"), "Add a star").WaitFor("NewStar").Tap("Confirm");
    EXPECT_EQ(player.Screen(), "HeroInfoPanel");
    EXPECT_EQ(ZUserProfile::Instance()->GetQuantityItem("sou_h2"), 20);
    EXPECT_EQ(ZUserProfile::Instance()->GetQuantityItem("sou_h13"), 10);
    ExpectAgreement(player);
}

TEST(Growth, AFinerQualityMakesRoomForAStar) {
    Profile profile = Profile().Item("sou_h2", 20).Item("sou_almighty", 15);
    Player player(profile.With(Grown("h2", "Star", 3)));
    EXPECT_EQ(OpenHero(player).Reads("SoulBar/Text"), "All stars won");
    // The 20 stones of his own are filled up with almighty ones, of which only the 10 that are
    // missing are taken. Without the tick in the box his own 20 are not enough.
    EXPECT_EQ(player.Tap("Refine").Reads("Type1/Text"), "(20+10) / 30");
    EXPECT_EQ(player.Tap("Type1/BoxCheck").Reads("Type1/Text"), "20 / 30");
    EXPECT_THAT(player.Tap("Board/EvolveQuality").Reads("Content"), HasSubstr("You lack"));

    player.Tap("Close").Tap("Refine").Tap("Board/EvolveQuality").WaitFor("Refined!").Tap("Confirm");
    // The refining took all 20 of his own and 10 of the 15 almighty stones, so 5 are left. The
    // next star, which the finer quality has made possible, asks for 40.
    EXPECT_EQ(player.Picture("refined").Reads("SoulBar/Text"), "(0+5) / 40");
    EXPECT_EQ(ZUserProfile::Instance()->Diamond(), 0);
    EXPECT_THAT(player.Tap("Add a star").Reads("Content"), HasSubstr("Fill the bar"));
}

TEST(Growth, FriendsCheerAndFatesAreShown) {
    Player player(Profile().Level(13).Hero("h2", 13).Hero("h1").Hero("h5"));
    // Taken before anyone cheers, as the measure for the comparison below.
    const int power = Power(OpenHero(player));
    EXPECT_TRUE(player.Sees("CHEER/Notification"));
    // The third place does not open anything yet, and the second names the level it needs. The
    // first can be filled.
    EXPECT_EQ(player.Tap("CHEER").Tap("Hero3").Picture("cheer").Screen(), "HeroInfoPanel");
    EXPECT_EQ(player.Tap("Hero2").Reads("Required"), "Your hero must reach level 17 first.");
    player.Tap("ConfirmBtn").Tap("Hero1").Tap("EquipBtn").Picture("cheered");
    EXPECT_GT(Power(player), power);
    EXPECT_EQ(player.Reads("Coin"), "8000");
    EXPECT_FALSE(player.Sees("CHEER/Notification"));

    EXPECT_EQ(player.Tap("FATE").Picture("fate").Reads("GridTeam/TitleName"), "The Hearth Circle");
    EXPECT_TRUE(Press(player, "GridTeam/0").Picture("members").Sees("PopupFate"));
}

TEST(Growth, TheScreenStepsThroughHeroesThenPetsAndReleasesOne) {
    Profile profile = Profile().Level(13).Hero("h2", 2).Hero("h3").Hero("p1", 10).Hero("p2");
    Player player(profile.With(Grown("p1", "Star", 3)));
    OpenHero(player).Tap("CHEER");
    // Heroes and pets form one row that closes to a ring. Going left from Dorrowin, who is first,
    // leads to the last pet.
    EXPECT_EQ(player.Tap("Left").Picture("pet").Reads("Character's Name"), "Smoulet");
    EXPECT_TRUE(player.Sees("Board_Equip") && !player.Sees("CHEER"));
    // Smoulet is below three stars and level 10 and cannot be released. Pottle, one further to the
    // left, was given both.
    EXPECT_THAT(player.Tap("UnSummon").Reads("Content"), HasSubstr("3 stars and level 10"));

    EXPECT_THAT(player.Tap("Close").Tap("Left").Tap("UnSummon").Reads("Content"),
                AllOf(HasSubstr("20 almighty"), HasSubstr("Let Pottle go home")));
    // The page has lost the pet it was showing and has to fall back on someone who is still there.
    EXPECT_EQ(player.Tap("Yes").Tap("Close").Reads("Character's Name"), "Dorrowin +1");
    EXPECT_EQ(ZUserProfile::Instance()->GetQuantityItem("sou_almighty"), 20);
    EXPECT_FALSE(ZUserProfile::Instance()->GetPet("p1"));
}

TEST(Growth, APetsPageShowsTheSamePetAfterANewHeroHasCome) {
    Player player(Profile().Level(13).Hero("p1").Hero("p2"));
    // The name is remembered because the lottery brings a new hero, who moves the pets along in
    // the row. A page that kept only a position would come back to someone else.
    const std::string pet = OpenHero(player).Tap("Left").Reads("Character's Name");
    WatchReveal(player.Tap("HUDMenu").Tap("Lottery").Tap("OpenFree")).Tap("BG/Confirm").Tap("HUDBack");
    EXPECT_EQ(player.Screen(), "HeroInfoPanel");
    EXPECT_EQ(player.Reads("Character's Name"), pet);
}

TEST(Growth, TheFigureShowsOffAndTurnsBack) {
    Player player{Profile()};
    EXPECT_EQ(OpenHero(player).Tap("Skills").Reads("Content"),
              "From level 7 you can raise your heroes' skills.");
    const engine::SceneObject& holder = *engine::Scene::Find("HeroInfoPanel//Model");
    // Looks for the animator below the holder with each call, so it tells the state of the figure
    // that stands there now.
    const auto state = [&] { return holder.GetBelow<engine::Animator>()->State(); };
    player.Tap("Close").Tap("ButtonCharacter");
    const std::string first = state();
    EXPECT_THAT(first, HasSubstr("Relax"));
    // He must be back at rest first. The next tap then has to bring a different pose from the
    // first one.
    player.WaitUntil([&] { return state() == "Idle"; }).Tap("ButtonCharacter");
    EXPECT_NE(state(), first);

    player.Drag("ButtonCharacter", {200, 0});
    EXPECT_NE(holder.LocalRotation(), engine::Quaternion());
    player.WaitUntil([&] { return holder.LocalRotation() == engine::Quaternion(); });
}

TEST(Growth, ClientAndServerAgreeAfterARefusalAndARestart) {
    {
        // This player ends with the block. The one created below starts without a profile and
        // finds the account as it was left, like a game that is opened again.
        Player player(Profile().Level(10).Hero("h2", 10).Item("sou_h2", 10).With(AddFirstGear));
        OpenHero(player).Tap("Skills").Tap("Skill_0/Enable").Tap("Equipment").Tap("EquipAll").Tap("Yes");
        // The server has the first item, but not the second.
        OnServer(player, [](Account& account) { account.TakeItem("itm_12"); });
        ExpectError("You do not have that.");
        EXPECT_THAT(player.Tap("Promote").Reads("Content"), HasSubstr("did not work"));
        player.Tap("Close").Tap("Add a star").WaitFor("A new star!").Tap("Confirm");

        EXPECT_EQ(player.Reads("Character's Name"), "Dorrowin +1");
        // Only the refused piece has gone back; the third, sent in the same go, is still worn.
        EXPECT_TRUE(player.Sees("Item_2/OK") && !player.Sees("Item_1/OK"));
        ExpectAgreement(player);
    }
    Player player;
    // After the start the game may be at the main menu or may ask him to log in, and both are
    // fine.
    player.WaitUntil([&] { return player.Sees("MainMenuPanel") || player.Sees("TypeGuest"); });
    if (player.Sees("TypeGuest")) player.LogIn();
    ExpectAgreement(player);
    EXPECT_EQ(player.Settle().Reads("Coin"), "9940");
}

TEST(Growth, EveryBoardSpeaksEveryLanguageOnASquarerScreen) {
    Player player(Profile().Level(20).Hero("h2", 13).Hero("h1").Hero("h3", 20).With(AddFirstGear));
    // A screen of 4 to 3, on which the boards have less width to spread out than on a long one.
    engine::Input::FeedScreen({2048, 1536}, 0);
    // English comes last, so the language that stays loaded is the one the other stories read.
    for (const VORN::ELanguage language : {VORN::ELanguage::VI, VORN::ELanguage::CN, VORN::ELanguage::EN}) {
        CLanguageManager::LoadLanguage(language);
        OpenHero(player, CLanguageManager::LoadKey("_h2_name"));
        for (const char* tab : {"SKILL", "ATTRIBUTE", "STORY", "CHEER", "FATE", "EQUIP"}) {
            const std::string words =
                player.Tap(tab).Picture(engine::EnumName(language) + tab).Reads("HeroInfoPanel");
            // Traces of a text that was not found or not filled in: pieces of keys, the mark for a
            // missing text, and the brace of a placeholder such as {0}.
            for (const char* fault : {"_ch_", "txt", "[missing]", "{"})
                EXPECT_THAT(words, Not(HasSubstr(fault)));
        }
        player.PressBack().PressBack();
    }
}

// Gives the account each character that the table marks as visible and lifts it to the given
// level. The level is captured by value, since the step is stored in the profile and may run after
// this function has returned.
Profile Everybody(int level) {
    Profile profile = Profile().Level(level);
    return profile.With([level](Account& account) {
        for (const devserver::Data row : account.world.Table("CharacterInfo").Items()) {
            const std::string id = row["_ID"].Text();
            if (row["VisibleState"].Number() != 1) continue;
            // Whoever is owned already is taken as he is, so that he is not added a second time.
            engine::JsonObject& character =
                account.Owns(id) ? account.Character(id) : account.AddCharacter(id);
            character["Level"] = level;
        }
    });
}

// With VORN_PICTURES this leaves everybody's skills and story.
TEST(Growth, EveryLevelOfEverySkillShowsInItsDescription) {
    constexpr int Level = 30;
    Player player(Everybody(Level));
    OpenHero(player);
    const ZUserProfile& profile = *ZUserProfile::Instance();
    // The number is taken once, before the first step. Going right that many times visits each
    // hero and pet in the row.
    for (size_t count = profile.ListHero().size() + profile.ListPet().size(); count > 0; --count) {
        const std::shared_ptr<ZCharacter> character = GetChosenChar();
        for (const char* tab : {"STORY", "SKILL"}) {
            const std::string words = player.Tap(tab).Picture(character->_ID() + tab).Reads("HeroInfoPanel");
            // An underscore or a brace betrays a raw key or an empty placeholder. Three digits
            // after a point or comma, as in 12.345, betray a number that was not rounded.
            EXPECT_THAT(words, Not(testing::ContainsRegex("[_{]|[.,][0-9]{3}"))) << character->_ID();
        }
        for (const auto& skill : character->ListSkill()) {
            // Compares each level with the next, from 1 and 2 up to 29 and 30. A skill without
            // Info has nothing to describe and is skipped.
            for (int level = 1; skill->Info() && level < Level; ++level) {
                EXPECT_NE(HeroNumbers::DescribeSkill(*skill->Info(), level, 1),
                          HeroNumbers::DescribeSkill(*skill->Info(), level + 1, 1));
            }
        }
        player.Wheel("Scrollbar", -20).Picture(character->_ID() + "MORE").Tap("Right");
    }
}

}  // namespace
