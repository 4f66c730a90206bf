#pragma once

// What the server says about the game as a whole.
class ZServerConfig {
public:
    // The line of news.
    struct InGameNotificationInfo {
        int TextMinSpeed = 120;  // canvas units a second
        int TextMaxSpeed = 180;
    };

    // None before the first login.
    static ZServerConfig* Instance();

    const InGameNotificationInfo& InGameNotification() const { return mInGameNotification; }

private:
    InGameNotificationInfo mInGameNotification;
};
