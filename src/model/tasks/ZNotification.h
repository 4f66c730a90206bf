#pragma once

#include "engine/Json.h"

// Tells the player what an answer of the server brought about: levels gained, tasks done and opened.
class ZNotification {
public:
    // A toast of so many seconds.
    static void ShowPopup(std::string_view content, float notificationTime);

    // Reads the keys of an answer, and flushes.
    void ParseJSON(const engine::Json& data);
    // Shows and reports what it holds, once.
    void Flush();

    // The player has signed in for the day, and the main menu has yet to notice.
    bool DoDailyLogin = false;
    int TaskNotificationValue = 0;

private:
    std::vector<std::string> mTaskDone;
    std::vector<std::string> mTaskNew;
    std::vector<std::string> mAccLevelUp;  // the levels that were left
};
