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
    EXPECT_EQ(guest.Act("TutorialChoiceHero", {{"choice", "h18"}}), 0);
    EXPECT_EQ(guest.Act("TutorialChoiceHero", {{"choice", "h2"}}), 400);
}

}  // namespace
