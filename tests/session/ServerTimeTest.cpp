/*
 * Checks how the game keeps time by the server's clock, puts spans into words and decides which
 * parts of a server configuration are open. A clock moved by hand starts at one fixed instant,
 * ServerSays sets the server's time against it, and WindowIn builds windows from the time that
 * results. Clock, language and the configuration instance are shared by the calls of a test, so a
 * window or text depends on what was set before it was asked for.
 */
#include "core/Milliseconds.h"
#include "data/CLanguageManager.h"
#include "engine/DateText.h"
#include "session/ZServerConfig.h"
#include "session/ZTimeManager.h"
#include "support/Documents.h"
#include "support/GameTime.h"
#include "support/TestLog.h"

namespace {

using namespace Milliseconds;

// As it is written, in no zone.
int64_t Date(std::string_view text) { return engine::ParseLocalDate(text).value(); }

// On a Sunday, half an hour before midnight.
class ServerTime : public testing::Test {
protected:
    ServerTime() {
        clock.utc = Date("2024-03-10 23:30");
        CLanguageManager::LoadLanguage(VORN::ELanguage::EN);
    }

    static void ServerSays(std::string_view date) {
        ZTimeManager::SyncOnlineTime(engine::ToUnixMilliseconds(Date(date)));
    }
    // A window of a minute that begins so much later.
    static std::string WindowIn(int64_t milliseconds) {
        // Begin and end are written as fixed milliseconds, so passing or resyncing the clock later
        // does not move the window.
        const int64_t begin = ZTimeManager::GetServerTimeNow() + milliseconds;
        return engine::Format(R"(["{0}-{1}"])", begin, begin + Minute);
    }
    // Callers keep the returned reference across a second Load and expect it to show the newer
    // document, which holds only while CreateInstance leaves the existing object in its place.
    static const ZServerConfig& Load(std::string_view json) {
        ZServerConfig::CreateInstance()->LoadJSON(*JsonOf(json));
        return *ZServerConfig::Instance();
    }

    HandClock clock;
};

// The server's 23:40 against the device's 23:30 gives a lead of ten minutes. A minute later the
// device stands at 23:31, and the lead makes it 23:41.
TEST_F(ServerTime, StaysAheadOfTheDeviceByWhatTheServerSaid) {
    EXPECT_EQ(ZTimeManager::GetServerTimeNowAsDateTime(), clock.utc);
    ServerSays("2024-03-10 23:40");
    clock.Pass(60);
    EXPECT_EQ(ZTimeManager::GetServerTimeNowAsDateTime(), Date("2024-03-10 23:41"));
}

// Days swallow the hours below them, so 47 hours read "1 day", and 61 seconds lose their second.
// Hours alone keep a smaller unit, and drop it when it is zero, as in "3 h".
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
    EXPECT_EQ(ZTimeManager::GetStringTime(Day, "_t_txtAgo"), "1 day ago");
    const int64_t now = ZTimeManager::GetServerTimeNow();
    EXPECT_EQ(ZTimeManager::GetStringTimeAgo(now - 2 * Day), "2 days ago");
    // A moment one second ahead lies at a negative distance, and is told as "just now" instead of
    // being counted.
    EXPECT_EQ(ZTimeManager::GetStringTimeAgo(now + Second), "just now");
    CLanguageManager::LoadLanguage(VORN::ELanguage::CN);
    EXPECT_EQ(ZTimeManager::GetStringTime(Hour + 5 * Minute, "_t_txtAgo"), "1小时5分前");
}

// Two of the four additions count. The window at index 0 is the daily one from 00:00 to 01:00,
// which at 23:30 has been over for 22 hours and 30 minutes.
TEST_F(ServerTime, WindowsLieInTheDayAndWeekInWhichTheyWereAdded) {
    ZTimeConfig windows;
    windows.AddTimeRange("Daily", "0", "1");
    windows.AddTimeRange(ZTimeConfig::TimeMode::Daily, "1-2-3");
    windows.AddTimeRange("daily", "0", engine::ToText(Hour));
    windows.AddTimeRange("weekly", "0", engine::ToText(Hour));
    ASSERT_EQ(windows.ListTimeRange().size(), 2u);
    EXPECT_FALSE(windows.CheckAvailable() || windows.GetCurrentEndTime());
    EXPECT_EQ(windows.GetTimeRemaining(0), -22 * Hour - 30 * Minute);

    // Going back a week shows that the windows stay on the dates they got when added: the daily
    // one on 10 March, the weekly one on Monday 4 March.
    ServerSays("2024-03-03 12:00");
    EXPECT_EQ(windows.GetNextBeginTime(),
              Date("2024-03-10"));  // the first in the list, not the earliest
    // Both ends belong to a window, so 01:00 sharp is still inside and one millisecond later is
    // not.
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
    // The reload replaces all three bosses, so the daily one is no longer current, and 400 days
    // lie beyond the year that is searched.
    Load(R"({"Boss": {"1": {"time": )" + WindowIn(400 * Day) + "}}}");
    EXPECT_FALSE(config.GetNextBossPackagePack() || config.GetCurrentBossPackagePack());
}

// With English chosen, the empty "en" list falls back to "def". An hour after 23:30 it is 00:30 of
// the next day, outside the window that was laid into the day of loading.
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

// After the second load Crusade 5 is still there, since the faulty section leaves the old one
// standing. Sections that are sound or absent do change: GuildWar goes from 3 to its default 1,
// and the emails are gone.
TEST_F(ServerTime, AFaultySectionOfTheConfigurationCostsOnlyItself) {
    const ZServerConfig& config = Load(R"({"GuildWar": {"Generation": 3}, "Crusade": {"5": {}},
        "CommunityEmail": [{"id": "a", "title": "b", "body": "c", "link": "d"}]})");
    EXPECT_EQ(config.ListCommunityEmail().size(), 1u);
    ExpectError("GAME_CONFIG: Crusade");
    Load(R"({"GuildWar": {}, "Crusade": {"6": {"time": ["now-later"]}},
        "ResetDailySignIn": {"end": "2024-04-01", "gen": 2}, "LeagueAssault": {"Situation": "On"}})");
    EXPECT_EQ(config.GuildWarGeneration(), 1);
    EXPECT_TRUE(config.GetCrusadePackage(5) && !config.GetCrusadePackage(6));
    EXPECT_TRUE(config.ListCommunityEmail().empty());
    EXPECT_EQ(engine::ToUtc(config.ResetDaily().value().ResetDay), Date("2024-04-01"));
    EXPECT_TRUE(config.League().value().Situation);
}

}  // namespace
