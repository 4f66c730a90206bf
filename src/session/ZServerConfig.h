#pragma once

#include "engine/Json.h"
#include "engine/Singleton.h"
#include "session/ZTimeConfig.h"

// What the server says about the game as a whole: the online configuration "GAME_CONFIG".
class ZServerConfig : public engine::Singleton<ZServerConfig> {
public:
    // The line of news.
    struct InGameNotificationInfo {
        struct Notification {
            std::string Language;
            std::vector<std::string> Scentences;
        };
        // What the line of news says within some windows of time.
        struct NotificationPack {
            ZTimeConfig TimeConfig;
            Notification DefaultNotification;  // for the other languages
            std::vector<Notification> ListNotification;
        };

        int PackQuantity() const { return static_cast<int>(ListPack.size()); }

        int DelayTime = 60'000;  // milliseconds between two sentences
        int TextMinSpeed = 120;  // canvas units a second
        int TextMaxSpeed = 180;
        std::vector<NotificationPack> ListPack;
    };

    // When a package of the guild boss or the crusade is open.
    struct PackageTime : ZTimeConfig {
        int Pack = 0;
    };

    // A letter to all players, with a page to visit.
    struct CommunityEmail {
        std::string id, title, body, link;
        int64_t time = 0;  // server milliseconds
        int version = 0;
    };

    struct ResetDailySignIn {
        int64_t ResetDay = 0;  // a date in the device's local time
        int Gen = 0;
    };

    struct LeagueAssault {
        bool Situation = false;
        std::string TopLeague, TabName;
    };

    // None before the first login.
    static ZServerConfig* Instance() { return Existing(); }
    // The one there is, or a new one.
    static ZServerConfig* CreateInstance() { return Singleton::Instance(); }

    // A section that is missing stays as it was, except the letters; a faulty one is logged, and stays too.
    void LoadJSON(const engine::Json& data);

    const InGameNotificationInfo& InGameNotification() const { return mInGameNotification; }
    const std::vector<CommunityEmail>& ListCommunityEmail() const { return mListCommunityEmail; }
    int GuildWarGeneration() const { return mGuildWarGeneration; }
    const std::optional<ResetDailySignIn>& ResetDaily() const { return mResetDailySignIn; }
    const std::optional<LeagueAssault>& League() const { return mLeagueAssault; }

    // Packages are valid until the next load. The first that is open now, or none.
    const PackageTime* GetCurrentBossPackagePack() const;
    // The one that opens next, within a year.
    const PackageTime* GetNextBossPackagePack() const;
    const PackageTime* GetCrusadePackage(int packID) const;
    bool CheckCrusadePackAvailble(int packID) const;
    // Any sentence for this moment, in the player's language if there is one.
    std::optional<std::string> GetInGameNotification() const;

private:
    std::vector<PackageTime> mListBossPackage;
    std::vector<PackageTime> mListCrusadePackage;
    std::vector<CommunityEmail> mListCommunityEmail;
    InGameNotificationInfo mInGameNotification;
    std::optional<ResetDailySignIn> mResetDailySignIn;
    std::optional<LeagueAssault> mLeagueAssault;
    int mGuildWarGeneration = 1;
};
