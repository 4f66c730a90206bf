/*
 * Checks how match data read from JSON fills the two teams, by flattening a match into one line of
 * text after successive loads into the same object.
 */
#include "app/Registration.h"
#include "engine/Json.h"
#include "match/ZMultiMatchInfo.h"
#include "model/heroes/ZCharacter.h"

namespace {

std::string Describe(const ZMultiMatchInfo& match) {
    std::string text = match.MatchID;
    for (const auto* team : {&match.ListCharacterTeamA(), &match.ListCharacterTeamB()}) {
        text += "|";
        for (const auto& hero : *team) text += hero->_ID() + " ";
    }
    return text;
}

TEST(ZMultiMatchInfo, ATeamThatIsNotNamedIsThatOfTheOther) {
    RegisterGame();
    ZMultiMatchInfo match(*engine::ParseShared("{}"));
    EXPECT_EQ(Describe(match), "||");
    match.LoadJSON(*engine::ParseShared(R"({"0": [{"_ID": "h2"}, {"_ID": "h3"}], "_mid": 17})"));
    EXPECT_EQ(Describe(match), "17|h2 h3 |h2 h3 ");
    // Team B shares the hero of team A here, rather than holding one of its own.
    EXPECT_EQ(match.ListCharacterTeamA().front(), match.ListCharacterTeamB().front());
    // No _mid comes with this load, so 17 stays from the one before.
    match.LoadJSON(*engine::ParseShared(R"({"0": [{"_ID": "h5"}], "1": [{"_ID": "h6"}], "IsServer": true})"));
    EXPECT_EQ(Describe(match), "17|h5 |h6 ");
    EXPECT_FALSE(match.IsServer);
}

}  // namespace
