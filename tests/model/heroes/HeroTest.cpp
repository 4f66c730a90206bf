/*
 * Logs in a small player with one hero, changes the hero through documents or its own methods, and
 * compares the outcome with figures worked out by hand. Many tests meet in the hero's power, which
 * starts at 590 and moves with items, stars, grades, training, gems and skills. Change loads keys
 * straight into the hero, while Receive takes a message for the whole player, with gold and items.
 * DefineAbilities has to run before gem abilities or a CAbility are read, since their figures come
 * from its rows.
 */
#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "model/account/Currencies.h"
#include "model/heroes/ProgressionRows.h"
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterFixedData.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/heroes/ZCharacterStatus.h"
#include "model/skills/CAbility.h"
#include "model/skills/SkillRows.h"
#include "model/skills/ZSkill.h"
#include "support/Documents.h"
#include "support/TestLog.h"
#include "tables/CDataManager.h"

#include <boost/json.hpp>

using testing::ElementsAre;
using Slot = ZCharacter::EItemSlotStatus;

namespace {

// Dorrowin at level 10 with two skills and no items, in the hands of a player of level 13.
ZCharacter& Dorrowin() {
    // Logs in anew at each call, so a loop that calls it starts its cases from the same figures.
    // An item star of -1 is an empty slot, and 0 is a worn item without stars.
    return *LogInWith(R"({"Level": 13, "Gold": 100, "VIP": {"_VIP": 1}, "SkillPoint": {"Quantity": 5},
        "ListHero": [{"_ID": "h2", "Level": 10, "ItemStars": [-1, -1, -1, -1, -1, -1],
                      "Skills": [1, 1, 0, 0, 0], "CheerBonus": [null, null, null, null]}]})")
                .GetHero("h2");
}

void Change(ZCharacter& hero, std::string_view data) { hero.LoadJSON(*JsonOf(data)); }

// Health by 5 percent and 1 a level, health by 100 points, and critical chance.
void DefineAbilities() {
    // An ability gives its Data value plus its level times the LevelData value: 100004 gives 5 + 2
    // × 1 = 7 percent at level 2 and 10 percent at level 5.
    CDataManager::Instance()->ParseSkillConfig(R"([
        {"Skill_ID": 100004, "Skill_FSM": "[S]Extr_100008", "LevelData": [{"ModifyPercent": 1}],
         "Data": [{"level": 1, "DataField": 9, "ModifyPercent": 5}]},
        {"Skill_ID": 100009, "Skill_FSM": "[S]Extr_100000",
         "Data": [{"level": 1, "DataField": 9, "ModifyValue": 100}]},
        {"Skill_ID": 100005, "Skill_FSM": "other", "LevelData": [{"ModifyValue": -0.0625}],
         "Data": [{"level": 1, "DataField": 29, "ModifyValue": 0.09375}]},
        {"Skill_ID": 200001, "Skill_FSM": "other", "Data": [{"level": 1}]}])");
}

}  // namespace

// Power is (health / 10 + attack) × (100 + skills) / 100, where for Dorrowin
//     health = HP × 1.5 for his resistance × 100 / 101
//     attack = (skill power + damage × 1.05 for critical hits) × 1.2 for his fury
//     skills = 2 for a level of the ultimate, 1 for any other
TEST(HeroPower, FollowsItemsStarsAndSkills) {
    ZCharacter& hero = Dorrowin();
    // HP 2400, damage 80, skill power 96: (356.4 + 216) × 1.03
    EXPECT_EQ(hero.Power(), 590);

    // 120 HP more: (374.3 + 216) × 1.03
    Receive(R"({"LiteListHero": [{"_ID": "h2", "ItemStars": [-1, 0], "BonusAttribute": {"HP": 120}}]})");
    EXPECT_EQ(hero.Power(), 608);

    // HP 2820, damage 90, skill power 108: (418.8 + 243) × 1.03
    Receive(R"({"LiteListHero": [{"_ID": "h2", "Star": 2}]})");
    // The star raises the base figures by an eighth but not the item's bonus: 2400 × 1.125 + 120 =
    // 2820.
    EXPECT_EQ(hero.Power(), 682);

    // (418.8 + 243) × 1.05
    std::string error;
    // Index 0 is the ultimate, so one level takes the skills from 2 + 1 = 3 to 4 + 1 = 5 percent.
    // Power must follow without a call to UpdatePower here.
    ASSERT_TRUE(hero.GetSkillByIndex(0)->LevelUp(error));
    EXPECT_EQ(hero.Power(), 695);
}

TEST(HeroPower, CountsEveryBonus) {
    // Grade and quality scale the whole sum: 572.4 × 1.9 / 1.6 × 1.03 = 700. Of the trained damage
    // only fire counts for this hero: (96 + 90 × 1.05) × 1.2 = 228.6, and (356.4 + 228.6) × 1.03 =
    // 603. Cheer bonuses add up whether written as text or as number. In the tablet the percents
    // are taken of the base before points are added, 2400 × 1.1 + 100 = 2740, and the unknown
    // 300000 adds nothing to 3 + 3 × 2 = 9.
    const std::pair<const char*, int> cases[] = {
        {R"({"Grade": 2})", 700},    // strength 1.9 for 1.6
        {R"({"Quality": 2})", 626},  // 1.7
        {R"({"Train": {"Damage_Fire": 10, "Damage_Ice": 500}})", 603},
        {R"({"CheerBonus": [null, {"HP": "100"}, {"HP": 20}]})", 608},
        {R"({"GemTablet": {"_v": 1, "Ability": {"100004": 5, "100009": 1}}})", 642},  // HP 2740
        {R"({"GemTablet": {"_v": 1, "Ability": {"200001": 3, "300000": 9}}})", 624},  // × 1.09
        {R"({"GemTablet": {"Ability": {"200001": 3}}})", 590},                        // no version
        {R"({"Train": {"Chance_Evasion": 101}})", 1},                                 // no number: the least
    };
    DefineAbilities();
    for (const auto& [data, power] : cases) {
        ZCharacter& hero = Dorrowin();
        Change(hero, data);
        hero.UpdatePower(true);
        EXPECT_EQ(hero.Power(), power) << data;
    }
}

TEST(HeroPower, IsWorkedOutOnlyAfterAChange) {
    // Level 10 is what the hero already has, and experience has no part in power, so the third
    // case must stay silent.
    const std::pair<const char*, bool> cases[] = {
        {R"({"Level": 11})", true},
        {R"({"ItemStars": [0]})", true},
        {R"({"Level": 10, "Exp": 5})", false},
        {R"({"ItemStar3": 2})", false},
    };
    for (const auto& [data, isExpected] : cases) {
        ZCharacter& hero = Dorrowin();
        bool isTold = false;
        hero.OnPowerChange.Add(&hero, [&] { isTold = true; });
        Change(hero, data);
        hero.UpdatePower();
        EXPECT_EQ(isTold, isExpected) << data;
    }
}

TEST(Hero, ABadValueCostsOnlyItsKey) {
    ZCharacter& hero = Dorrowin();
    ExpectError("h2, Level");
    Change(hero, R"({"Level": -1, "Star": "3", "Skills": [4, 3], "ItemStars": [0, 1, 2, 3, 4, 5, 6, 7],
                     "GemTablet": {"_v": 1, "Gem": [{"_id": "a"}, {}, {"_id": "b"}, 4, 5, {"_id": "c"}]}})");
    EXPECT_EQ(hero.Level(), 10);
    EXPECT_EQ(hero.Star(), 3);
    EXPECT_THAT(hero.GetSkillLevels(), ElementsAre(4, 3, 0, 0, 0));
    // Six stars are kept, so 6 and 7 are dropped, and an index past the end gives the last slot,
    // whose star is 5.
    EXPECT_EQ(hero.GetStarOfItem(9), 5);
    // The tablet has five places. An entry without an id, or one that is no object, leaves its own
    // place empty, so later gems do not move forward.
    EXPECT_THAT(hero.GemTabletData().ListGemID(), ElementsAre("a", "", "b", "", ""));
    EXPECT_EQ(hero.GemTabletData().GemCount(), 2);
    EXPECT_EQ(hero.GemTabletData().CalculateSlotToEquipGem(), 1);

    ExpectError("h2, GemTablet: Ability");
    Change(hero, R"({"GemTablet": {"_v": 1, "Ability": {"fire": 1}, "Gem": [{"_id": "d"}]}})");
    EXPECT_EQ(hero.GemTabletData().ListGemID().front(), "d");
}

TEST(Hero, ReadsBackWhatItSaves) {
    ZCharacter& hero = Dorrowin();
    Change(hero, R"({"Grade": 2, "ItemStar4": 1, "SkillPassive2": 7, "BonusAttribute": {"HP": 120}})");
    ZCharacterFixedData slot;
    ASSERT_FALSE(slot.LoadJSON({{"Index", 2}, {"Data", hero.SaveJSON()}}));
    // Both powers are brought up to date first, so that a stale one cannot make the documents
    // differ.
    slot.Data->UpdatePower();
    hero.UpdatePower();
    EXPECT_EQ(slot.Data->SaveJSON(), hero.SaveJSON());
    EXPECT_THAT(slot.Data->GetSkillLevels(), ElementsAre(1, 1, 7, 0, 0));
}

TEST(Hero, SortsAndHandsItsSkillsToABattle) {
    ZCharacter guest("h7", 30, 1, 3, 2);
    guest.UpdateSortValue();
    EXPECT_EQ(guest.SortValue(), 20'303'993);

    const ZCharacter pet(*JsonOf(R"({"_ID": "p1", "Skills": [5, 4, 3, 2, 1]})"));
    // For this pet the levels at places 2 and 3 come first, then those at 0 and 1, and the last
    // one stays.
    EXPECT_THAT(pet.GetSkillLevels(), ElementsAre(3, 2, 5, 4, 1));
    EXPECT_EQ(Dorrowin().GetNextSkillByGrade(1)->Info()->_ID(), "10202");
}

TEST(Hero, RisesAsFarAsThePlayersLevel) {
    ZCharacter& hero = Dorrowin();
    // 200 points finish level 10 and 500 finish level 11, which leaves 5 at level 12.
    EXPECT_TRUE(hero.AddExp(200 + 500 + 5));
    EXPECT_EQ(std::pair(hero.Level(), hero.Exp()), std::pair(12, 5));
    EXPECT_GT(hero.Power(), 590);
    // Together with the 5 points already held this is more than an int can hold, so the sum must
    // not wrap. The hero stops at 13, the level of the player.
    EXPECT_TRUE(hero.AddExp(std::numeric_limits<int>::max()));
    EXPECT_EQ(std::pair(hero.Level(), hero.Exp()), std::pair(13, 1100));
    EXPECT_FALSE(hero.AddExp(1));
}

TEST(Hero, WearsSixItemsAndTradesThemForAGrade) {
    ZCharacter& hero = Dorrowin();
    Receive(R"({"ListItem": {"itm_12": 1, "itm_21": 1}})");
    EXPECT_EQ(hero.GetItemSlotStatus(0), Slot::NotReady);
    EXPECT_EQ(hero.GetItemSlotStatus(1), Slot::CanEquip);

    std::vector<bool> answers;
    const engine::Callback<bool> note(&hero, [&](bool isDone) { answers.push_back(isDone); });
    // EquipItem counts slots from 1, GetItemSlotStatus from 0. So 0 and 7 are out of range, and
    // the second 2 finds its slot filled.
    for (const int slot : {0, 2, 2, 7}) hero.EquipItem(slot, note);
    EXPECT_THAT(answers, ElementsAre(false, true, false, false));
    hero.AdditionalData().ReCalculate();
    EXPECT_EQ(hero.GetItemBonus().Get("HP"), 120);
    EXPECT_FALSE(hero.EvolveGrade());

    for (int slot = 1; slot <= 6; ++slot) hero.EquipItem(slot);
    EXPECT_TRUE(hero.EvolveGrade());
    // The same power as for grade 2 without items in the table above: the bonus of the six items
    // is gone with them.
    EXPECT_EQ(hero.Power(), 700);
    hero.UpdateItemSlotStatus();
    EXPECT_EQ(hero.GetItemSlotStatus(0), Slot::CanEquip);
    hero.SetLevel(8);
    hero.UpdateItemSlotStatus();
    EXPECT_EQ(hero.GetItemSlotStatus(0), Slot::NeedLevelUp);
}

TEST(Hero, ShowsARedMarkForWhatCanBeDone) {
    // Ten soul stones pay for a star, and almighty ones fill a gap: 4 + 6 is enough, 4 + 5 is not.
    // At star 3 even 99 stones give no mark for a star, but 30 stones with 100 diamonds give one
    // for quality. The mark for cheering needs both the hero and the player at level 13.
    const struct {
        const char* document;
        bool (ZCharacter::*mark)() const;
        bool isSet;
    } cases[] = {
        {R"({"ListItem": {"itm_13": 1}})", &ZCharacter::IsNotiEquip, true},
        {R"({"ListHero": [{"_ID": "h2", "ItemStars": [0, 0, 0, 0, 0, 0]}]})", &ZCharacter::IsNotiEvolveGrade,
         true},
        {R"({"ListHero": [{"_ID": "h2", "ItemStars": [0, 0, 0, 0, 0, 0], "Grade": 5}]})",
         &ZCharacter::IsNotiEvolveGrade, false},
        {R"({"ListItem": {"sou_h2": 10}})", &ZCharacter::IsNotiEvolveStar, true},
        {R"({"ListItem": {"sou_h2": 4, "sou_almighty": 6}})", &ZCharacter::IsNotiEvolveStar, true},
        {R"({"ListItem": {"sou_h2": 4, "sou_almighty": 5}})", &ZCharacter::IsNotiEvolveStar, false},
        {R"({"ListItem": {"sou_h2": 99}, "ListHero": [{"_ID": "h2", "Star": 3}]})",
         &ZCharacter::IsNotiEvolveStar, false},
        {R"({"Diamond": 100, "ListItem": {"sou_h2": 30}, "ListHero": [{"_ID": "h2", "Star": 3}]})",
         &ZCharacter::IsNotiEvolveQuality, true},
        {R"({"Diamond": 99, "ListItem": {"sou_h2": 30}, "ListHero": [{"_ID": "h2", "Star": 3}]})",
         &ZCharacter::IsNotiEvolveQuality, false},
        {R"({"ListHero": [{"_ID": "h2", "Level": 13}, {"_ID": "h1"}]})", &ZCharacter::IsNotiCheer, true},
        {R"({"ListHero": [{"_ID": "h2", "Level": 12}, {"_ID": "h1"}]})", &ZCharacter::IsNotiCheer, false},
        {R"({"Level": 12, "ListHero": [{"_ID": "h2", "Level": 13}, {"_ID": "h1"}]})",
         &ZCharacter::IsNotiCheer, false},
    };
    for (const auto& [document, mark, isSet] : cases) {
        const ZCharacter& hero = Dorrowin();
        ASSERT_FALSE(hero.IsNoti());
        Receive(document);
        EXPECT_EQ((hero.*mark)(), isSet) << document;
    }

    const ZCharacter& hero = Dorrowin();
    // At 0 the almighty stones no longer fill the gap, so the 4 + 6 that set a mark above now sets
    // none.
    CUserCache::SetAlmighty(0);
    Receive(R"({"ListItem": {"sou_h2": 4, "sou_almighty": 6}})");
    EXPECT_FALSE(hero.IsNoti());
}

TEST(Hero, RemembersTheHeadlinesOfItsTraining) {
    ZCharacter& hero = Dorrowin();
    Change(hero, R"({"Train": {"HP": 120, "Damage_Poison": 7, "Damage_Arcane": 3}})");
    Change(hero, R"({"Train": {"SkillPower_Physical": 9}})");
    Change(hero, R"({"Train": null})");
    // New training replaces the old as a whole, and null leaves it alone. The headlines still hold
    // the first document's figures, and damage is 7, not the sum of 7 and 3.
    EXPECT_EQ(hero.GetTrainingBonus(), StatBonus({{"SkillPower_Physical", 9}}));
    EXPECT_EQ(hero.TrainingData().HP(), 120);
    EXPECT_EQ(hero.TrainingData().Damage(), 7);
}

TEST(Hero, CarriesAtMostFullHealthAndFury) {
    ZCharacterStatus enemy(0, 1, 1);
    enemy.SetValues(1.5f, 0.25f);
    EXPECT_EQ(engine::WriteJson(enemy.SaveJSON()), R"({"Index":0,"HP":1,"Fury":0.25})");
}

TEST(OwnedSkill, CostsGoldAndAPointAndStopsBelowItsHero) {
    CLanguageManager::LoadLanguage(VORN::ELanguage::EN);
    // The skill is used again after the message below, so the message must change the hero in
    // place.
    ZSkill& skill = *Dorrowin().GetSkillByIndex(0);
    const ZUserProfile& player = *ZUserProfile::Instance();
    std::string error;
    EXPECT_EQ(skill.LevelUpPrice(), 60);
    EXPECT_TRUE(skill.LevelUp(error));
    // The first level took 60 of the 100 gold, and the next costs 90. A refusal takes neither gold
    // nor a point.
    EXPECT_FALSE(skill.LevelUp(error));
    EXPECT_EQ(error, "You need 90 gold to raise this skill.");
    EXPECT_EQ(std::tuple(skill.Level(), player.Gold(), player.SkillPoint().Quantity), std::tuple(2, 40, 4));

    Receive(R"({"Gold": 10000, "ListHero": [{"_ID": "h2", "Level": 1}]})");
    EXPECT_FALSE(skill.LevelUp(error));
    EXPECT_EQ(std::pair(int{skill.Level()}, player.Gold()), std::pair(2, 10000));
}

TEST(Ability, TellsWhatThisLevelAndTheNextGive) {
    CLanguageManager::LoadLanguage(VORN::ELanguage::EN);
    DefineAbilities();
    const auto texts = [](uint32_t id, uint16_t level) {
        const CAbility ability(nullptr, id, level);
        return std::vector{ability.Description(), ability.Field(), ability.LeftValue(), ability.RightValue()};
    };
    // The left value is for this level and the right one for the next. For 100005 they are 0.09375
    // - 0.0625 = 0.03125 and 0.09375 - 0.125 = -0.03125.
    EXPECT_THAT(texts(100004, 2), ElementsAre("Health +7%", "Health", "+7%", "+8%"));
    // Shown in percent, halves to the even digit.
    EXPECT_THAT(texts(100005, 1), ElementsAre(testing::_, "Critical chance", "+3.12", "-3.12"));
    EXPECT_THAT(texts(100001, 1), ElementsAre("", "...............", "...", "..."));

    Dorrowin();
    const CAbility ability(ZUserProfile::Instance()->GetHero("h2"), 100004, 1);
    EXPECT_EQ(ability.ConvertPercentValueToValue(VORN::EEntityDataFields::HP, "10"), 240);
}

TEST(HeroRows, ReadTheirListsAndColours) {
    ZCharacterInfo row;
    ASSERT_FALSE(row.LoadJSON(*JsonOf(R"({"Elemental": "fire", "VisibleState": true,
        "ListGradeItem1": "a|b||d", "ListGradeItem2": "e", "ListGradeItem4": "f"})")));
    EXPECT_EQ(row.Element(), VORN::EElemental::Fire);
    EXPECT_FALSE(row.VisibleState());
    // Grades count up to the first gap, so the list of grade 4 is not reached while grade 3 has
    // none.
    EXPECT_EQ(row.GradeMaxLevel(), 2);
    EXPECT_THAT(row.GetGradeItemIDs(1), ElementsAre("a", "b", "", "d"));
    EXPECT_TRUE(row.GetGradeItemIDs(0).empty());
    EXPECT_THAT(ZCharacterInfo().LoadJSON(*JsonOf(R"({"ListGradeItem1": []})")).value().text,
                testing::StartsWith("ListGradeItem1: "));

    ZCharacterStarInfo star;
    ASSERT_FALSE(star.LoadJSON(*JsonOf(R"({"ShaderMask1": "0.5,0.25,1", "ShaderMask2": "1,1"})")));
    EXPECT_EQ(star.ShaderMask1, engine::Color(0.5f, 0.25f, 1, 1));
    // Three parts make an opaque colour, but with two the whole colour stays at zero.
    EXPECT_EQ(star.ShaderMask2, engine::Color(0, 0, 0, 0));
}
