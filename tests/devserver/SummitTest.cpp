/*
 * Tests an account whose levels, currencies and items already stand near or at their upper ends.
 * The fixture's constructor writes such a profile into the world and then loads the guest, so both
 * sides start from the same state. One test sends upgrades that must be refused and compares the
 * stored profile before and after. The other goes on earning through a purchase, a sale, potions,
 * a battle and a direct grant, and expects the numbers to stay at their limits.
 */
#include "devserver/ServerFixture.h"
#include "support/Profile.h"

namespace {

using devserver::Player, devserver::Data;
using engine::JsonObject;

// An account that has come to the end of everything.
class Summit : public ServerFixture {
protected:
    Summit() {
        Profile top = Profile().Level(Last("UserProfileLevelInfo", "_Level")).Won(20024).Hero("h2", 30);
        for (const char* currency : {"Gold", "Diamond"}) top.Has(currency, Most);
        for (const char* item : {"sou_h2", "sou_almighty", "itm_41", "pot_001_01"}) top.Item(item, 9000);
        Change([&](Player& player) {
            // Applied first, because the lines below need the hero h2 that this profile brings.
            top.ApplyTo(player);
            player.profile["VIP"] = {{"_VIP", Last("VIPInfo", "_VIP")}, {"Exp", Most}};
            player.profile["Training"] = {{"Lv", Last("HeroTrainingLevel", "TrainingLevel")}, {"Exp", Most}};
            devserver::ObjectAt(player.profile, "Mine")["MineLevel"] = Last("MineLevel", "Level");
            JsonObject& hero = player.Character("h2");
            hero["Grade"] = world.OnlyRow("GeneralInfo")["Account"]["LimitGrade"].Number();
            hero["Quality"] = Last("CharacterQualityInfo", "_Quality");
            hero["Star"] = Last("CharacterQualityInfo", "MaxStar");
            hero["Skills"] = {30, 30, 30, 30, 1};
            // The order counts: the test reads the level 14 gem as Gem/0 and feeds it the level 1
            // gem, Gem/1.
            for (const int level : {14, 1}) player.AddGem("gem_fire", level);
        });
        guest.Load();
    }

    // Takes the largest value, so the order of the rows doesn't matter. An empty table gives 0.
    int Last(std::string_view table, std::string_view key) {
        int last = 0;
        for (const Data row : world.Table(table).Items()) last = std::max(last, row[key].Number());
        return last;
    }
    // Leaves out three keys, so that a difference in them alone doesn't fail the comparison.
    JsonObject Stored() {
        JsonObject stored;
        Change([&](Player& player) { stored = player.profile; });
        for (const char* key : {"_server", "Energy", "SkillPoint"}) stored.erase(key);
        return stored;
    }

    // Adding even 1 to this in an int would overflow.
    static constexpr int Most = std::numeric_limits<int>::max();
};

TEST_F(Summit, NothingGoesHigherAndNothingIsPaidForTrying) {
    const std::string gem = devserver::Data(guest.At("Gem/0/_id")).Text();
    const std::string fed = devserver::Data(guest.At("Gem/1/_id")).Text();
    // Each row holds an action, its arguments and the error it must get. Skill level 31, for
    // example, is one above the stored 30.
    const std::tuple<const char*, JsonObject, int> wishes[] = {
        {"HeroEvolution", {{"heroID", "h2"}, {"nextGrade", 6}}, 400},
        {"HeroEvolutionStar", {{"heroID", "h2"}, {"useAlmi", "1"}}, 400},
        {"HeroEvolutionQuality", {{"heroID", "h2"}, {"useAlmi", "1"}}, 400},
        {"HeroSkillUp", {{"heroID", "h2"}, {"skillIndex", 0}, {"newLevel", 31}}, 400},
        {"HeroTrainingLevelUp", {}, 4104},
        {"HeroUpgradeGem", {{"gemID", gem}, {"feedID", fed}}, 4115},
        {"MineUpgrade", {}, 400},
    };
    // Read from the server and not from the guest, so that a refused action that still took its
    // price would show.
    const JsonObject before = Stored();
    for (const auto& [action, arguments, error] : wishes)
        EXPECT_EQ(guest.Act(action, arguments), error) << action;
    EXPECT_EQ(Stored(), before);
}

TEST_F(Summit, WhatHeGoesOnToEarnOverflowsNothing) {
    world.isPlayMoney = true;
    EXPECT_EQ(guest.Buy("one more"), 0);
    EXPECT_EQ(guest.Act("SelItem", {{"itemID", "itm_41"}, {"quantity", 9}}), 0);
    EXPECT_EQ(guest.Act("ExpPotion", {{"data", R"({"pot_001_01|h2": 50})"}}), 0);
    EXPECT_EQ(guest.Ask("/match", "campaign_begin",
                        {{"nodeId", "20024"}, {"selectedHero", "h2"}, {"selectedPet", ""}}),
              0);
    const std::string match = engine::Get<std::string>(guest.data, "_id");
    EXPECT_EQ(guest.Ask("/match", "campaign_end", {{"matchID", match}, {"star", "3"}}), 0);
    // Adds the largest possible experience to what the account and its hero already have.
    Change([](Player& player) {
        player.Grant({.accountExp = Most, .heroExp = Most}, std::vector<std::string>{"h2"});
    });

    // The guest hasn't heard of a change made directly in the world until it loads again.
    guest.Load();
    EXPECT_EQ(guest.Number("Gold"), Most);
    EXPECT_EQ(guest.Number("Diamond"), Most);
    EXPECT_EQ(guest.Number("Level"), Last("UserProfileLevelInfo", "_Level"));
    EXPECT_EQ(guest.Number("VIP/_VIP"), Last("VIPInfo", "_VIP"));
    EXPECT_EQ(guest.Number("VIP/Exp"), Most);
    EXPECT_EQ(guest.Number("ListHero/0/Level"), 30);
}

}  // namespace
