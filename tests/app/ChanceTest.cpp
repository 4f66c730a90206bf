// A few seconds of what scripts/soak does for as long as you like.
#include "battle/rules/CGameUtility.Effects.h"
#include "data/CUserCache.h"
#include "support/Campaigner.h"
#include "support/chance/Monkey.h"
#include "support/chance/RandomTeams.h"
#include "ui/framework/CUxManager.h"

#include <gtest/gtest-spi.h>

namespace {

TEST(Chance, RandomTeamsFightWithoutAFault) {
    RandomTeams teams;
    teams.Fight(7);  // a node, a live match and a brawl
    // Guards against teams that merely stand about: more than 10 skills must have been seen.
    EXPECT_GT(teams.SkillsCast().size(), 10u);
}

TEST(Chance, AMonkeyAlwaysFindsAWayOn) {
    Sightings seen;
    Monkey(2, seen).Play(250);
    EXPECT_GT(seen.screens.size(), 10u);
}

TEST(Chance, AMonkeyTellsOfASpinnerThatNeverStops) {
    Sightings seen;
    Monkey monkey(2, seen);
    monkey.Play(20);
    CUxManager::Instance()->ShowLoading();
    // Asked for no further steps, the monkey must still notice the spinner; the check passes on
    // exactly one failure with this text.
    EXPECT_NONFATAL_FAILURE(monkey.Play(0), "does not come to rest");
}

// What the monkey has found.

TEST(Chance, APopupThatIsClosedWhileItWaitsForItsTurnHoldsUpNoOther) {
    Player player{Profile()};
    CUxManager& screens = *CUxManager::Instance();
    screens.ShowPopup("ItemEquipPopupV2");
    // Closed with no frame in between, so the popup is still waiting for its turn when it goes.
    screens.HideAllPopup();
    EXPECT_EQ(player.Tap("Option").Screen(), "MainMenuPanel+OptionPopup");
}

TEST(Chance, ABattleThatWasLoadedInSilenceFindsItsSounds) {
    Campaigner player({.members = {"h2"}, .level = 8, .node = 20002});
    CUserCache::SetMuteSound(1);
    CCharacter& hero = player.EnterOffline(1).Fighter("h2");
    // The sound comes back only after the fighters are loaded, so one that was passed over while
    // mute must still be found now.
    CUserCache::SetMuteSound(0);
    EXPECT_TRUE(CGameUtility::PlayOwnSoundAt({}, "sfx_smash", hero));
}

}  // namespace
