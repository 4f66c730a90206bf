/*
 * Checks how campaign progress is read, merged, saved and counted in stars. A "LiteCampaign"
 * document changes only what it names, while a part given under "Campaign" replaces the old one.
 * The star total is kept in CDataManager and not in the campaign, so it must follow the player's
 * nodes and ignore those of opponents.
 */
#include "model/campaign/ZCampaign.h"
#include "support/Documents.h"
#include "support/TestLog.h"
#include "tables/CDataManager.h"

#include <boost/json.hpp>

namespace {

int EarnedStars() { return CDataManager::Instance()->EarnedCampaignStars; }

TEST(CampaignRecord, PartialDocumentsMergeInPlaceAndWholeOnesReplace) {
    const ZCampaign& campaign = LogInWith(R"({"Campaign": {"HighestChapter": 1, "HighestNodeID": 20002,
        "ListNode": {"20002": 1, "20001": 3}, "Status": {"21001": {"Turn": 3, "ResetTimes": 1}}}})")
                                    .Campaign();
    // Kept across the next document to show that the node is updated in place, so that pointers
    // held elsewhere stay current.
    const auto first = campaign.GetNode(20001);
    EXPECT_EQ(first->Star, 3);
    EXPECT_FALSE(campaign.GetNode(20003) || campaign.GetNode(INT_MIN) || campaign.GetEliteNode(21002));
    // Elite node 21001 belongs to normal node 20001. The partner of 21003 would be 20003, which
    // the player does not have yet.
    EXPECT_EQ(campaign.GetNormalNodeOfEliteNode(21001), first);
    EXPECT_FALSE(campaign.GetNormalNodeOfEliteNode(21003));

    Receive(R"({"LiteCampaign": {"HighestNodeID": 20003, "ListNode": {"20001": 1, "20003": 0},
                                 "Status": {"21001": {"Turn": 2}}}})");
    EXPECT_EQ(first->Star, 1);
    // Nodes keep the order in which they first arrived. The status entry is replaced as a whole,
    // so ResetTimes falls from 1 to 0 because the document leaves it out.
    EXPECT_EQ(engine::Json(campaign.SaveJSON()), *JsonOf(R"({"HighestChapter": 1, "HighestNodeID": 20003,
        "ListActivedNode": [{"_ID": 20002, "Star": 1}, {"_ID": 20001, "Star": 1}, {"_ID": 20003, "Star": 0}],
        "Status": {"21001": {"Turn": 2, "ResetTimes": 0}}})"));

    // Status is named and empty, so the elite nodes go; ListNode is not named, so the three normal
    // nodes stay.
    Receive(R"({"Campaign": {"Status": {}}})");
    EXPECT_EQ(campaign.ListAvailableNode.size(), 3u);
    EXPECT_TRUE(campaign.ListEliteActvieNode.empty());
}

TEST(CampaignRecord, OnlyThePlayersMainAndEliteNodesEarnStars) {
    ExpectError("not found NodeID=29999");
    LogInWith(R"({"Campaign": {"ListNode": {"20001": 3, "21001": 2, "20005": 3, "29999": 3, "20002": 0}}})");
    // Only 20001 with 3 and 21001 with 2 count. 20005 earns nothing despite its 3 stars, and 29999
    // is unknown.
    EXPECT_EQ(EarnedStars(), 5);
    OpponentWith(R"({"Campaign": {"ListNode": {"20001": 1}}})");
    EXPECT_EQ(EarnedStars(), 5);
}

TEST(CampaignRecord, ABadValueKeepsWhatCameBeforeIt) {
    const ZCampaign& campaign = LogInWith(R"({"Campaign": {"ListNode": {"20001": 3}}})").Campaign();
    ExpectError("Campaign: ListNode: not an object");
    Receive(R"({"Campaign": {"ListNode": 7}})");
    ExpectError("LiteCampaign: ListNode: not a number: next");
    Receive(R"({"LiteCampaign": {"ListNode": {"20002": 2, "next": 0, "20003": 1}}})");
    // Reading stops at the bad key: 20002 is taken, 20003 behind it is not, and the stars are 3 +
    // 2 = 5.
    EXPECT_EQ(campaign.ListAvailableNode.size(), 2u);
    EXPECT_EQ(EarnedStars(), 5);
}

TEST(CampaignRecord, AWinOnTheDeviceOpensTheNextChapter) {
    ZUserProfile& player =
        LogInWith(R"({"Campaign": {"HighestChapter": 1, "HighestNodeID": 20008, "ListNode": {"20008": 0}}})");
    // Node 20009 lies in the next chapter, so opening it also moves HighestChapter from 1 to 2.
    player.SetCampaignNode(20008, 2, nullptr, 20009, 0);
    EXPECT_EQ(player.Campaign().GetNode(20008)->Star, 2);
    EXPECT_EQ(player.Campaign().HighestNodeID, 20009);
    EXPECT_EQ(player.Campaign().HighestChapter, 2);
}

}  // namespace
