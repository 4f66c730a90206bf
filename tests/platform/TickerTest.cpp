#include "platform/CNotificationManager.h"
#include "support/Player.h"
#include "support/Profile.h"

TEST(Ticker, ShowsTheLatestImportantTextsFirst) {
    Player player(Profile().Level(9));
    CNotificationManager::AddSystemNotification("Ordinary news", false);
    for (const char* text : {"First news", "Second news", "Third news"}) {
        CNotificationManager::AddSystemNotification(text, true);
    }
    player.WaitFor("Second news", 2).WaitFor("Third news").WaitFor("Ordinary news");
}
