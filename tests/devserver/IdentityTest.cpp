/*
 * Checks which hero, name and avatar a player may take, and how others are found by name. The
 * first test sends refused choices before an accepted one. The second writes names and levels
 * directly into the stored players, since what matters there is the search.
 */
#include "devserver/ServerFixture.h"

namespace {

using Identity = ServerFixture;

TEST_F(Identity, IsOnlyWhatThePlayerMayHave) {
    const std::pair<std::string, engine::JsonObject> refused[] = {
        {"TutorialChoiceHero", {{"choice", "h1"}}}, {"SetName", {{"name", "abc"}}},
        {"SetName", {{"name", "s2:Lan"}}},          {"SetName", {{"name", "     "}}},
        {"SetName", {{"name", "A BASTARD"}}},       {"SetAvatar", {{"avatarID", 3}}},
        {"SetAvatar", {{"avatarID", 999}}},         {"SetAvatarFrame", {{"frameID", 1}}},
    };
    for (const auto& [action, arguments] : refused) EXPECT_EQ(guest.Act(action, arguments), 400) << arguments;
    // The choice can be made once, so the request after this one is refused, though it names
    // another hero.
    EXPECT_EQ(guest.Act("TutorialChoiceHero", {{"choice", "h18"}}), 0);
    EXPECT_EQ(guest.Act("TutorialChoiceHero", {{"choice", "h2"}}), 400);
}

TEST_F(Identity, OthersAreFoundByTheNameThatTheyShow) {
    Guest other(server->Address(), "other");
    // Stores the name in the full form that the server keeps, past the checks of SetName, while
    // the search below is given the name as shown.
    const auto rename = [&](const std::string& who, const char* name, int level) {
        world.Change(who, [&](devserver::Player& player) {
            player.profile["Name"] = devserver::FullName(name);
            player.profile["Level"] = level;
        });
    };
    rename(guest.id, "Lan", 10);
    rename(other.id, "Old Hoa", 9);
    // The search ignores case: "lan" meets the player's own "Lan", and "OLD HOA" later finds "Old
    // Hoa".
    EXPECT_EQ(guest.Act("TranslateName", {{"name", "lan"}}), 409) << "oneself";
    // Finding nobody is no error. At level 9 she is left out of the answer, and at 10 she appears.
    EXPECT_EQ(guest.Act("TranslateName", {{"name", "Old Hoa"}}), 0);
    EXPECT_TRUE(guest.At("_translate").is_null()) << "a beginner";
    rename(other.id, "Old Hoa", 10);
    world.Change(other.id, [](devserver::Player& player) {
        for (const char* id : {"h2", "p1"}) player.AddCharacter(id);
    });
    EXPECT_EQ(guest.Act("TranslateName", {{"name", "OLD HOA"}}), 0);
    EXPECT_EQ(guest.At("_translate/_id"), engine::Json(other.id));
    // In place of a team, the characters she owns are joined by an underscore, in the order in
    // which they were added.
    EXPECT_EQ(guest.At("_translate/Arena/ListDefenseCharacterID"), "h2_p1") << "she has never set a team";
}

}  // namespace
