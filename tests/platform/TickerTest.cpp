/*
 * Checks what the running line of news shows and in which order. Texts come from system
 * notifications, from the tournament's next start and from castles that have an owner. The ticker
 * looks at tournament and castles at intervals, so the second test moves the clock past such a
 * check and sets every date from that moment.
 */
#include "engine/Clock.h"
#include "engine/Text.h"
#include "features/ZCastleManager.h"
#include "model/tournament/ZTournament.h"
#include "platform/CNotificationManager.h"
#include "session/ZTimeManager.h"
#include "support/Documents.h"
#include "support/Player.h"
#include "support/Profile.h"
#include "support/TimeZone.h"

namespace {

using engine::Format;

TEST(Ticker, ShowsTheLatestImportantTextsFirst) {
    Player player(Profile().Level(9));
    CNotificationManager::AddSystemNotification("Ordinary news", false);
    for (const char* text : {"First news", "Second news", "Third news"}) {
        CNotificationManager::AddSystemNotification(text, true);
    }
    // The ordinary text was added first but comes last. "Second news" has to appear within two
    // seconds, so "First news" must not hold it up.
    player.WaitFor("Second news", 2).WaitFor("Third news").WaitFor("Ordinary news");
}

TEST(Ticker, TellsOfTheTournamentInLocalTimeAndOfCastlesThatAreHeld) {
    constexpr int CheckSeconds = 181;
    constexpr int64_t Hour = 3'600'000;
    // In this notation the sign is reversed: EAST-7 lies seven hours ahead of UTC.
    const TimeZone zone("EAST-7");
    Player player(Profile().Level(9));
    const int64_t check = ZTimeManager::GetServerTimeNow() + CheckSeconds * 1000;

    // The hour is cut off below to a full one, so the start lies between 19 and 20 hours after the
    // check.
    const engine::Date start = engine::ToDate(engine::FromUnixMilliseconds(check + 20 * Hour));
    const auto tour = std::make_shared<ZTournament::GeneralInfo::Tour>();
    tour->LoadJSON(*JsonOf(Format(R"({{"m_NextStateTime": "{0}-{1:D2}-{2:D2}T{3:D2}:00:00"}})", start.year,
                                  start.month, start.day, start.hour)));
    ZTournament::Instance()->General.MainTourInfo = tour;
    const std::string lord =
        R"({"Name": "s1:Bo", "Castle": {"22008": {"Begin": )" + engine::ToText(check - 6 * Hour) + "}}}";
    ZCastleManager::Instance()->SetCastleOwnerData(22008, JsonOf(lord).get());

    player.clock.Pass(CheckSeconds);
    // The start is stored in UTC and shown in local time. The remainder carries it over midnight:
    // 20 o'clock becomes 03:00.
    player.WaitFor(Format("The Lantern Cup begins at {0:D2}:00.", (start.hour + 7) % 24), 2);
    player.WaitUntil(
        [&] { return player.Sees("Mask/Text") && player.Reads("Mask/Text").ends_with("for 6 hours."); });
    // The lord is stored as "s1:Bo", and the part before the colon is not shown.
    EXPECT_THAT(player.Reads("Mask/Text"), testing::StartsWith("Bo has held"));

    // By then the tournament has begun.
    player.clock.Pass(21 * Hour / 1000);
    player.Wait(5);
    // The tour is set again so that the silence below comes from its date and not from a tour that
    // is no longer there.
    ZTournament::Instance()->General.MainTourInfo = tour;
    player.clock.Pass(CheckSeconds);
    // The line is read once a second, because a text that passes by could be missed by a single
    // look at the end.
    for (int second = 0; second < 30; ++second) {
        const std::string shown = player.Wait(1).Sees("Mask/Text") ? player.Reads("Mask/Text") : "";
        EXPECT_THAT(shown, testing::Not(testing::HasSubstr("begins at")));
    }
}

}  // namespace
