/*
 * Tests what heroes may be given and what it costs. Each test builds a player from a Profile,
 * adjusts single values with Set, sends the actions and compares the stored player through Stored.
 * Refusals must leave all of that untouched, and accepted actions must take exactly their price.
 */
#include "devserver/ServerFixture.h"
#include "support/Profile.h"

namespace {

using engine::JsonObject;

class HeroActions : public ServerFixture {
protected:
    void Give(const Profile& profile) {
        Change([&](devserver::Player& player) { profile.ApplyTo(player); });
    }
    // Writes a value of one character past all the rules, and so has to follow Give, which brings
    // the character in.
    void Set(const std::string& id, const char* key, int value) {
        Change([&](devserver::Player& player) { player.Character(id)[key] = value; });
    }
    // Copies the lists and balances that a hero action could spend or alter, so an earlier result
    // stays as it was while the player changes.
    JsonObject Stored() {
        JsonObject stored;
        Change([&](devserver::Player& player) {
            for (const char* key : {"Gold", "Diamond", "ListItem", "ListHero", "ListPet"})
                stored[key] = player.profile[key];
        });
        return stored;
    }
};

// One player is prepared so that each wish fails by a single condition where possible: nine stones
// of h1 where ten are needed, 99 diamonds where the quality costs one more, and a hero below the
// level that an item or skill asks for.
TEST_F(HeroActions, RefuseWhatThePlayerHasNotEarned) {
    Profile profile = Profile().Level(13).Hero("h2", 13).Hero("h5").Hero("h3", 13).Hero("p1", 13);
    profile.Item("sou_h1", 9)
        .Item("sou_h5", 10)
        .Item("sou_h20", 10)
        .Item("sou_h2", 9)
        .Item("sou_almighty", 30);
    Give(profile.Item("itm_21").Has("Diamond", 99));
    // With all its stars, h3 can gain no further one, and its step in quality gets as far as the
    // price.
    Set("h3", "Star", 3);
    Set("h5", "Grade", 2);
    // Each pair is an action and its arguments. Skills rise one level at a time, so asking for
    // level 3 of skill 0 is refused where 2 would come next.
    const std::pair<const char*, JsonObject> wishes[] = {
        {"HeroSummon", {{"charID", "h1"}}},   // a stone short
        {"HeroSummon", {{"charID", "h5"}}},   // owned
        {"HeroSummon", {{"charID", "h20"}}},  // never owned
        {"HeroUnSummon", {{"charID", "p1"}}},
        {"HeroUnSummon", {{"charID", "h3"}}},
        {"HeroEquipItem", {{"heroID", "h2"}, {"itemIndex", 1}}},  // not in the bag
        {"HeroEquipItem", {{"heroID", "h5"}, {"itemIndex", 1}}},  // too young
        {"HeroEquipItem", {{"heroID", "p1"}, {"itemIndex", 1}}},
        {"HeroEquipItem", {{"heroID", "h2"}, {"itemIndex", 7}}},
        {"HeroEvolution", {{"heroID", "h2"}, {"nextGrade", 2}}},
        {"HeroEvolutionStar", {{"heroID", "h2"}, {"useAlmi", "0"}}},
        {"HeroEvolutionStar", {{"heroID", "h3"}, {"useAlmi", "1"}}},     // all the stars of its quality
        {"HeroEvolutionQuality", {{"heroID", "h2"}, {"useAlmi", "1"}}},  // not all of them
        {"HeroEvolutionQuality", {{"heroID", "h3"}, {"useAlmi", "1"}}},  // a diamond short
        {"HeroSkillUp", {{"heroID", "h2"}, {"skillIndex", 2}, {"newLevel", 1}}},  // opens at grade 2
        {"HeroSkillUp", {{"heroID", "h2"}, {"skillIndex", 4}, {"newLevel", 2}}},  // he has none
        {"HeroSkillUp", {{"heroID", "h2"}, {"skillIndex", 0}, {"newLevel", 3}}},
        {"HeroSkillUp", {{"heroID", "h5"}, {"skillIndex", 0}, {"newLevel", 2}}},  // beyond her level
        {"HeroEquipCheer", {{"heroID", "h2"}, {"itemIndex", 1}}},                 // h1 is not owned
        {"HeroEquipCheer", {{"heroID", "h2"}, {"itemIndex", 2}}},                 // from level 17
    };
    const JsonObject before = Stored();
    for (const auto& [action, arguments] : wishes) {
        EXPECT_EQ(guest.Act(action, arguments), 400) << action << arguments;
    }
    // Compared once after all the wishes, so a refusal that had already taken a part of its price
    // would show here.
    EXPECT_EQ(Stored(), before);
}

TEST_F(HeroActions, CheeringIsPaidOnceAndGrowsWithTheStars) {
    // Index 1 of the cheering belongs to h1, so both heroes are needed. The stones are for the
    // star that h1 gains afterwards.
    Give(Profile().Level(13).Hero("h2", 13).Hero("h1").Item("sou_h1", 4).Item("sou_almighty", 9));
    const JsonObject cheer{{"heroID", "h2"}, {"itemIndex", 1}};
    EXPECT_EQ(guest.Act("HeroEquipCheer", cheer), 0);
    EXPECT_EQ(guest.Act("HeroEquipCheer", cheer), 400);
    // The star takes ten stones: the four of h1 itself first and then six of the nine almighty
    // ones, which leaves none and three.
    EXPECT_EQ(guest.Act("HeroEvolutionStar", {{"heroID", "h1"}, {"useAlmi", "1"}}), 0);

    const engine::Json stored = Stored();
    EXPECT_EQ(stored.at("Gold"), 8000);
    EXPECT_EQ(stored.at_pointer("/ListItem/sou_h1"), 0);
    EXPECT_EQ(stored.at_pointer("/ListItem/sou_almighty"), 3);
    // Read after h1 gained its star, although the cheering was paid for before: the bonus of h2
    // follows. The text is compared, so the order of the keys counts as well.
    EXPECT_EQ(engine::WriteJson(stored.at_pointer("/ListHero/0/CheerBonus/0")),
              R"({"Damage_Fire":3,"Chance_Critical":0.01,"HP":40})");
}

}  // namespace
