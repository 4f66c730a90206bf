#include "core/DateText.h"
#include "data/CLanguageManager.h"
#include "session/ZServerConfig.h"
#include "session/ZTimeManager.h"
#include "support/Documents.h"
#include "support/GameTime.h"
#include "support/TestLog.h"

namespace {

using ZCore::ParseDate;

constexpr int64_t Second = 1000, Minute = 60 * Second, Hour = 60 * Minute, Day = 24 * Hour;

// On a Sunday, half an hour before midnight.
class ServerTime : public testing::Test {
protected:
    ServerTime() {
        clock.utc = ParseDate("2024-03-10T23:30:00Z").value();
        CLanguageManager::LoadLanguage(VORN::ELanguage::EN);
    }

    static void ServerSays(std::string_view date) {
        ZTimeManager::SyncOnlineTime(engine::ToUnixMilliseconds(ParseDate(date).value()));
    }
    // A window of a minute that begins so much later.
    static std::string WindowIn(int64_t milliseconds) {
        const int64_t begin = ZTimeManager::GetServerTimeNow() + milliseconds;
        return engine::Format(R"(["{0}-{1}"])", begin, begin + Minute);
    }
    static const ZServerConfig& Load(const std::string& json) {
        ZServerConfig::CreateInstance()->LoadJSON(*JsonOf(json));
        return *ZServerConfig::Instance();
    }

    HandClock clock;
};

TEST(DateText, ReadsWhatServersWrite) {
    const int64_t evening = engine::FromUnixMilliseconds(1'710'009'000'000);
    for (const char* text : {"2024-03-09T18:30:00Z", "2024/3/9 18:30", "2024-03-10T01:30:00.000+07:00",
                             "2024-03-09 13:00 -0530"}) {
        EXPECT_EQ(ParseDate(text), evening) << text;
    }
    EXPECT_EQ(ParseDate("2024-03-09T18:30:00.25Z"), evening + engine::TicksPerSecond / 4);
    for (const char* text :
         {"", "soon", "2023-02-29", "2024-13-01", "2024-03-09T25:00", "2024-03-09T18:30Zulu"}) {
        EXPECT_FALSE(ParseDate(text)) << text;
    }
}

TEST_F(ServerTime, StaysAheadOfTheDeviceByWhatTheServerSaid) {
    EXPECT_EQ(ZTimeManager::GetServerTimeNowAsDateTime(), clock.utc);
    ServerSays("2024-03-10 23:40");
    clock.Pass(60);
    EXPECT_EQ(ZTimeManager::GetServerTimeNowAsDateTime(), ParseDate("2024-03-10 23:41"));
}

TEST_F(ServerTime, DurationsShowTheirLargestUnit) {
    const std::pair<int64_t, const char*> cases[] = {
        {2 * Day + 5 * Hour, "2 days"},
        {Day + 23 * Hour, "1 day"},
        {3 * Hour, "3 h"},
        {Hour + 5 * Minute, "1 h 5 min"},
        {2 * Minute, "2 minutes"},
        {Minute + Second, "1 minute"},
        {59 * Second, "59 seconds"},
        {Second, "1 second"},
        {0, "0 second"},
        {-5 * Second, ""},
    };
    for (const auto& [span, text] : cases) EXPECT_EQ(ZTimeManager::GetStringTime(span), text);
    EXPECT_EQ(ZTimeManager::GetStringTime(Day, "_txtLost"), "1 day Lost");
}

TEST_F(ServerTime, WindowsLieInTheDayAndWeekInWhichTheyWereAdded) {
    ZTimeConfig windows;
    windows.AddTimeRange("Daily", "0", "1");
    windows.AddTimeRange(ZTimeConfig::TimeMode::Daily, "1-2-3");
    windows.AddTimeRange("daily", "0", engine::ToText(Hour));
    windows.AddTimeRange("weekly", "0", engine::ToText(Hour));
    ASSERT_EQ(windows.ListTimeRange().size(), 2u);
    EXPECT_FALSE(windows.CheckAvailable() || windows.GetCurrentEndTime());
    EXPECT_EQ(windows.GetTimeRemaining(0), -22 * Hour - 30 * Minute);

    ServerSays("2024-03-03 12:00");
    EXPECT_EQ(windows.GetNextBeginTime(),
              ParseDate("2024-03-10"));  // the first in the list, not the earliest
    for (const char* end : {"2024-03-04 00:00", "2024-03-04 01:00", "2024-03-10 01:00"}) {
        ServerSays(end);
        EXPECT_TRUE(windows.CheckAvailable()) << end;
    }
    ServerSays("2024-03-10 01:00:00.001");
    EXPECT_FALSE(windows.CheckAvailable());
}

TEST_F(ServerTime, TheBossThatOpensFirstWithinAYearIsNext) {
    const ZServerConfig& config =
        Load(R"({"Boss": {"1": {"time": )" + WindowIn(3 * Day) + R"(}, "2": {"time": )" + WindowIn(Day) +
             R"(}, "3": {"mode": "daily", "time": ["0-86400000"]}}})");
    EXPECT_EQ(config.GetNextBossPackagePack()->Pack, 2);
    EXPECT_EQ(config.GetCurrentBossPackagePack()->Pack, 3);
    Load(R"({"Boss": {"1": {"time": )" + WindowIn(400 * Day) + "}}}");
    EXPECT_FALSE(config.GetNextBossPackagePack() || config.GetCurrentBossPackagePack());
}

TEST_F(ServerTime, TheLineOfNewsSpeaksThePlayersLanguageWhileItsWindowIsOpen) {
    const ZServerConfig& config =
        Load(R"({"InGameNotification": {"normal": [{"time": ["0-1"], "def": ["Over"]}],
        "daily": [{"time": ["0-86400000"], "def": ["Hello"], "VI": ["Xin chào"], "en": []}]}})");
    EXPECT_EQ(config.GetInGameNotification(), "Hello");
    CLanguageManager::LoadLanguage(VORN::ELanguage::VI);
    EXPECT_EQ(config.GetInGameNotification(), "Xin chào");
    clock.Pass(3600);
    EXPECT_FALSE(config.GetInGameNotification());
}

TEST_F(ServerTime, AFaultySectionOfTheConfigurationCostsOnlyItself) {
    const ZServerConfig& config = Load(R"({"GuildWar": {"Generation": 3}, "Crusade": {"5": {}},
        "CommunityEmail": [{"id": "a", "title": "b", "body": "c", "link": "d"}]})");
    EXPECT_EQ(config.ListCommunityEmail().size(), 1u);
    ExpectError("GAME_CONFIG: Crusade");
    Load(R"({"GuildWar": {}, "Crusade": {"6": {"time": ["now-later"]}},
        "ResetDailySignIn": {"end": "2024-04-01T00:00:00Z", "gen": 2}, "LeagueAssault": {"Situation": "On"}})");
    EXPECT_EQ(config.GuildWarGeneration(), 1);
    EXPECT_TRUE(config.GetCrusadePackage(5) && !config.GetCrusadePackage(6));
    EXPECT_TRUE(config.ListCommunityEmail().empty());
    EXPECT_EQ(config.ResetDaily().value().ResetDay, ParseDate("2024-04-01"));
    EXPECT_TRUE(config.League().value().Situation);
}

}  // namespace
