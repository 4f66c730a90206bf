/*
 * Sends item actions that must be refused and then checks that the bag and the gold are as before.
 * One player holds a little of everything, so that each case fails for its own reason and not
 * because the bag is empty.
 */
#include "devserver/ServerFixture.h"

namespace {

using ItemActions = ServerFixture;

TEST_F(ItemActions, RefuseWhatThePlayerCannotDoAndChangeNothing) {
    Change([](devserver::Player& player) {
        player.AddCharacter("h2");
        player.AddItem("itm_11", 2);
        player.AddItem("pot_001_01", 2);
        player.AddItem("box_hamper");
        // An equipped gem cannot be sold, and its id is not that of a tablet, which the SellTablet
        // case tries.
        player.profile["Gem"] = boost::json::parse(R"([{"_id": "gem_1", "type": "gem_ice", "equip": true}])");
    });
    guest.Load();
    const engine::Json items = guest.At("ListItem");

    // The arguments are JSON text. ExpPotion carries a second JSON text inside, which maps
    // potion|hero to a count. Its first case joins an owned hero with one who is not, so the whole
    // order must be refused and no potion taken for h2.
    const struct {
        const char* action;
        const char* arguments;
        int error;
    } cases[] = {
        {"CraftItem", R"({"itemRecipeID": "itm_21"})", 400},
        {"CraftItem", R"({"itemRecipeID": "itm_11"})", 400},
        {"SelItem", R"({"itemID": "itm_11", "quantity": 3})", 400},
        {"SelItem", R"({"itemID": "itm_11", "quantity": -1})", 400},
        {"SelItem", R"({"itemID": "box_hamper", "quantity": 1})", 400},
        {"SellGem", R"({"gemID": "gem_1"})", 400},
        {"SellTablet", R"({"tabletID": "gem_1"})", 400},
        {"ExpPotion", R"({"data": "{\"pot_001_01|h2\": 1, \"pot_001_01|h3\": 1}"})", 400},
        {"ExpPotion", R"({"data": "{\"pot_001_01|h2\": -1}"})", 400},
        {"ExpPotion", R"({"data": "{\"itm_11|h2\": 1}"})", 400},
        {"ExpPotion", R"({"data": "tea"})", 400},
        {"OpenGiftBox", R"({"itemID": "itm_12", "giftID": 0})", 409},
        {"OpenGiftBox", R"({"itemID": "itm_11", "giftID": 0})", 4092},
        {"OpenGiftBox", R"({"itemID": "box_hamper", "giftID": 1})", 4092},
    };
    for (const auto& [action, arguments, error] : cases) {
        EXPECT_EQ(guest.Act(action, boost::json::parse(arguments).as_object()), error) << action << arguments;
    }
    // Loads again, as the guest would otherwise compare its own old copy of the bag with itself.
    guest.Load();
    EXPECT_EQ(guest.At("ListItem"), items);
    EXPECT_EQ(guest.Number("Gold"), 10000);
}

}  // namespace
