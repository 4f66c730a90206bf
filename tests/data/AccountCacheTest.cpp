/*
 * Stores values for a logged-in player through the cache's free functions and reads them back
 * through the matching getters. HubSlots says who is playing and on which server, and the cache
 * follows a change there without being told.
 */
#include "data/CUserCache.Account.h"
#include "data/HubSlots.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace CUserCache {
namespace {

// The lambdas capture copies, as the slots call them long after this function's arguments are
// gone.
void LogIn(std::string account, std::string server) {
    HubSlots::Instance()->accountID = [account] { return account; };
    HubSlots::Instance()->gameName = [server] { return server; };
}

TEST(AccountCache, EachAccountOnEachServerHasItsOwn) {
    LogIn("ann", "north");
    SetCampaignTeamParty({"h2", "p1"}, 0);
    SetCampaignXSpeed(2);
    // One pair changes just the account and the other just the server, so leaving either out of
    // the key fails here.
    for (const auto& [account, server] : {std::pair{"bob", "north"}, {"ann", "south"}}) {
        LogIn(account, server);
        EXPECT_FALSE(CheckPetInCurrentParty());
        EXPECT_EQ(GetCampaignXSpeed(), 1);
    }
    LogIn("ann", "north");
    EXPECT_TRUE(CheckPetInCurrentParty());
    EXPECT_EQ(GetCampaignXSpeed(), 2);
    ClearCampaignTeamParties();
    EXPECT_THAT(GetCampaignTeamParty(0), ElementsAre(""));
}

TEST(AccountCache, ModesReadAnEmptyFirstPlaceEachInTheirWay) {
    // Campaign keeps the list whole, castle drops the empty first place but not the inner one, and
    // robbery reads it as no team.
    const IDs team = {"", "h1", "", "h2"};
    SetCampaignTeamAttack(team);
    SetCastleTeamAttack(2, team);
    SetRobberyTeamAttack(team);
    EXPECT_EQ(GetCampaignTeamAttack(), team);
    EXPECT_THAT(GetCastleTeamAttack(2), ElementsAre("h1", "", "h2"));
    EXPECT_THAT(GetCastleTeamAttack(1), IsEmpty());
    EXPECT_THAT(GetRobberyTeamAttack(), IsEmpty());
}

TEST(AccountCache, TwentyGemsStayNew) {
    EXPECT_FALSE(CheckHasNewGem());
    // Twenty are kept, so the 21st pushes out gem1. Adding gem21 again must not push out gem2.
    for (int gem = 1; gem <= 21; ++gem) AddNewGem("gem" + std::to_string(gem));
    AddNewGem("gem21");
    EXPECT_FALSE(CheckNewGem("gem1"));
    EXPECT_TRUE(CheckNewGem("gem2"));
    RemoveNewGem("gem2");
    EXPECT_FALSE(CheckNewGem("gem2"));
    EXPECT_TRUE(CheckNewGem("gem20") && CheckHasNewGem());
}

TEST(AccountCache, NewsLastsUntilThePlayerLooks) {
    // The times exceed 32 bits, and an equal time is not news.
    SetCommunityEmailCheckTime(5'000'000'000);
    SetCommunityEmailTime(5'000'000'000);
    EXPECT_FALSE(CheckHasNewCommunityEmail());
    SetCommunityEmailTime(5'000'000'001);
    EXPECT_TRUE(CheckHasNewCommunityEmail());
    EXPECT_FALSE(CheckHasNewTournamentEmail());

    SetPopupEventIDs({"fair"});
    for (const std::string id : {"fair", "", "feast"}) EXPECT_EQ(CheckNewPopupEventID(id), id == "feast");

    EXPECT_EQ(GetAssaultV2Rank("leagueID"), "");
    SetAssaultV2Rank(3, 12, 5'000'000'000);
    EXPECT_EQ(GetAssaultV2Rank("endTime"), "5000000000");
    EXPECT_EQ(GetAssaultV2Rank("colour"), "");
}

}  // namespace
}  // namespace CUserCache
