#pragma once

#include "engine/scene/Component.h"

// Leaves reminders with the device when the game goes to the background, and takes them back when it returns.
class CNativeNotificationManager : public engine::Component {
public:
    enum class NotificationEnum { GENERAL, FREE_LOTTERY, FREE_ENERGY, FULL_ENERGY, FULL_MINE };
    enum class NotificationExecuteMode { Inexact, InexactAndAllowWhileIdle, Exact, ExactAndAllowWhileIdle };

    // How a reminder shows itself.
    struct Look {
        std::string bigIcon, smallIcon;
        NotificationExecuteMode executeMode;
        bool sound, vibrate, lights;
        int32_t colour;
    };

    static void Init() { Instance(); }
    static CNativeNotificationManager* Instance();

    // The seconds until there is something to come back for; -1 when there will be nothing.
    static int CheckFreeLottery();
    static int CheckFreeEnergy();
    static int CheckFullEnergy();
    static int CheckFullMine();

    void RegisterForNotifications();
    void ScheduleLocalNotification(const std::string& title, const std::string& body, int64_t seconds,
                                   NotificationEnum id, const Look& look);
    void CancelAllLocalNotifications();
    // Takes away those that the device shows already.
    void ClearLocalNotifications();

protected:
    void Created() override;
    void ApplicationPause(bool begins) override;

private:
    void ScheduleReminders();
    void RemoveReminders();

    std::string_view nativeNotificationClass;  // empty until it is registered
    bool inBackground = false;
};
