/*
 * Feeds the event manager a configuration as the server would send it and reads the banner that
 * the inventory then shows.
 */
#include "features/ZEventManager.h"
#include "session/ZServerManager.h"
#include "session/connection/ZResponse.h"
#include "support/Player.h"

#include <boost/json.hpp>

TEST(EventBanner, ShowsTheFirstOpenEventThatNamesThePanel) {
    Player player(Profile().Level(9));
    // The first event ended long ago. The second is open all day and names two panels, parted by a
    // bar. The third fits too, but comes later.
    const char* configuration = R"({"EventAnnouncement": [
        {"mode": "normal", "time": ["0-1"], "logic": {}, "display": {"gamemode": {"panel": "InventoryPanel", "text": "Over"}}},
        {"mode": "daily", "time": ["0-86400000"], "logic": {}, "display": {"gamemode": {"panel": "ShopPanel|InventoryPanel",
            "text": "Double gold", "icon": "ava_Energy", "timeInterval": "12:00-14:00", "dateInterval": "1-7 May"}}},
        {"mode": "daily", "time": ["0-86400000"], "logic": {}, "display": {"gamemode": {"panel": "InventoryPanel", "text": "Later"}}}]})";
    ZClientV2::ZResponse answer;
    // The configuration travels as text inside the answer, under "d".
    answer.Data = engine::Share(engine::JsonObject{{"d", configuration}});
    ZServerManager::Find<ZEventManager>()->OnGetOnlineConfigComplete(answer);

    // Text, hours and dates are joined by blanks.
    EXPECT_EQ(player.Tap("Inventory").Reads("EventManager"), "Double gold 12:00-14:00 1-7 May");
    EXPECT_FALSE(player.PressBack().Sees("EventManager"));
}
