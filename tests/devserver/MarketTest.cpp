/*
 * Tests what the stalls sell, to whom and how often, by sending requests as the guest and reading
 * the balances afterwards. Change sets up the player directly on the server, Act sends a request
 * and returns its error number, 0 for success, and Load fetches the stored state before it is
 * compared.
 */
#include "devserver/ServerFixture.h"

namespace {

using namespace devserver;

class Market : public ServerFixture {
protected:
    // The ware lies alone on that stall.
    int Buy(const std::string& stall, int ware, const char* handedIn = "") {
        // Overwrites the stall's wares, so that the purchase does not depend on what it happens to
        // offer. If no board has that _ID, nothing is changed and the request still goes out.
        Change([&](Player& player) {
            for (engine::Json& board : ListAt(player.profile, "ShopPack")) {
                if (Data(board)["_ID"].Text() != stall) continue;
                board.as_object()["ListItem"] = {ware};
                board.as_object()["ListBuy"] = {1};
            }
        });
        return guest.Act("BuyItemInShopPackage",
                         {{"shopID", ware}, {"shopPack", stall}, {"items", handedIn}});
    }
};

TEST_F(Market, RefusesWhoeverHasTooLittle) {
    Change([](Player& player) { player.AddItem("itm_21"); });
    EXPECT_EQ(Buy("vip", 1403), 400);
    EXPECT_EQ(Buy("guild", 1101), 400);
    EXPECT_EQ(Buy("blackMarket", 1301), 400);
    for (const char* handedIn : {"", R"({"itm_21": 1})", R"({"itm_31": 4})", R"({"itm_21": -4})"})
        EXPECT_EQ(Buy("greenMarket", 1201, handedIn), 400) << handedIn;

    // With as many gems as his VIP row allows, the player is refused ware 1009.
    Change([](Player& player) {
        for (int gems = player.VipRow()["MaxGem"].Number(); gems > 0; --gems) player.AddGem("gem_ice", 1);
    });
    EXPECT_EQ(Buy("normal", 1009), 400);
    guest.Load();
    EXPECT_EQ(guest.Number("ListItem/itm_21"), 1);
    EXPECT_EQ(guest.Number("Gold"), 10'000);
    EXPECT_EQ(guest.Number("Diamond"), 100);
}

TEST_F(Market, SendsForNewWaresAndSellsMissingThingsTwiceADay) {
    const auto refresh = [&] { return guest.Act("RefreshShopPackage", {{"shopPack", "normal"}}); };
    const auto quickBuy = [&] { return guest.Act("QuickByItem", {{"itemID", "itm_21"}}); };
    // Two rounds succeed and cost 78 diamonds together, which leaves 22 of 100; the refused third
    // round must cost nothing.
    for (const int answer : {0, 0, 400}) {
        EXPECT_EQ(refresh(), answer);
        EXPECT_EQ(quickBuy(), answer);
    }
    guest.Load();
    EXPECT_EQ(guest.Number("Diamond"), 100 - 10 - 20 - 16 - 32);
}

// The counter of the training points leads there.
TEST_F(Market, TheVipStallHasTrainingPointsEveryDay) {
    Change([](Player& player) { player.Receive("Diamond", 1000); });
    for (int day = 0; day < 7; ++day) {
        Guest today(server->Address());
        const auto buy = [&] {
            return today.Act("BuyItemInShopPackage", {{"shopID", 1404}, {"shopPack", "vip"}});
        };
        EXPECT_EQ(buy(), 0) << day;
        // A refresh makes the ware available a second time on the same day.
        EXPECT_EQ(today.Act("RefreshShopPackage", {{"shopPack", "vip"}}), 0);
        EXPECT_EQ(buy(), 0) << day;
        world.MoveClock(Day);
    }
}

}  // namespace
