/*
 * Tests the limits on raiding campaign nodes and on buying from the exchange. Raid and Buy send
 * the requests and return the error number; the balances in the guest's data then show what was
 * charged.
 */
#include "devserver/ServerFixture.h"
#include "devserver/game/modes/Campaign.h"

namespace {

using namespace devserver;

class RaidsAndExchanges : public ServerFixture {
protected:
    int Raid(int node, int battles) {
        return guest.Act("RaidTicketCampaign", {{"nodeID", node}, {"quantity", battles}});
    }
    int Buy(int offer, std::string_view board = "exchangeGold") {
        return guest.Act("BuyItemInShopPackage", {{"shopID", offer}, {"shopPack", board}});
    }
};

TEST_F(RaidsAndExchanges, RaidsNeedStarsTicketsAndTries) {
    Change([](Player& player) {
        player.profile["Level"] = 20;
        player.Receive("RaidTicket", 5);
        for (const auto& [node, stars] : {std::pair("20001", 3), {"20002", 2}, {"21001", 3}})
            NoteWin(player, player.world.Row("NodeInfo", node), stars);
    });
    // Each pair breaks one rule: 20002 has two stars, six battles need more than the five tickets,
    // zero and negative counts are no raid, and 21001 allows three tries. Energy is not the reason
    // for the last: four battles at 12 would take 48 of 60.
    for (const auto& [node, battles] : {std::pair(20002, 1), {20001, 6}, {20001, 0}, {20001, -1}, {21001, 4}})
        EXPECT_EQ(Raid(node, battles), 400) << node << " x " << battles;
    EXPECT_EQ(guest.Act("ResetCampaign", {{"nodeID", 21001}}), 400);

    ASSERT_EQ(Raid(21001, 3), 0);
    EXPECT_EQ(guest.Number("RaidTicket"), 2);
    EXPECT_EQ(guest.Number("Energy/Quantity"), 60 - 36);
}

TEST_F(RaidsAndExchanges, AnOfferIsSoldOnceADayAndWithinTheAllowance) {
    EXPECT_EQ(Buy(2001), 0);
    EXPECT_EQ(Buy(2001), 400);
    EXPECT_EQ(Buy(2004), 400);
    EXPECT_EQ(Buy(2011), 400);
    // Offer 2002 has not been bought here, so the daily limit cannot be the reason.
    EXPECT_EQ(Buy(2002, "nowhere"), 400);

    world.MoveClock(Day);
    Guest tomorrow(server->Address());
    EXPECT_EQ(tomorrow.Act("BuyItemInShopPackage", {{"shopID", 2001}, {"shopPack", "exchangeGold"}}), 0);
    // Two purchases on two days brought 5,000 gold for 10 diamonds each.
    EXPECT_EQ(tomorrow.Number("Gold"), 20'000);
    EXPECT_EQ(tomorrow.Number("Diamond"), 80);
}

}  // namespace
