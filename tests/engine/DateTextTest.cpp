/*
 * Checks how dates are read from text and how local time and UTC are turned into each other, in
 * the hours around a change of the clocks too.
 */
#include "engine/Clock.h"
#include "engine/DateText.h"
#include "support/TimeZone.h"

namespace engine {
namespace {

TEST(DateText, ReadsWhatServersAndTablesWrite) {
    // Noon in UTC, expressed in the local time of the machine, so the cases with an offset hold in
    // whatever zone the test runs.
    const int64_t noonUtc = ToLocal(ToTicks({2024, 5, 1, 12}));
    // 19:00 at +07:00 and 08:30 at -03:30 are both 12:00 UTC. Text without an offset is taken as
    // local, and the fraction .2509 is cut to 250 milliseconds.
    const std::pair<const char*, std::optional<int64_t>> cases[] = {
        {"2024-05-01T12:00:00Z", noonUtc},
        {"2024-05-01 19:00+07:00", noonUtc},
        {"2024-05-01T08:30:00-0330", noonUtc},
        {"2024-05-01T12:00:00.2509", ToTicks({2024, 5, 1, 12, 0, 0, 250})},
        {" 2024/2/29 ", ToTicks({2024, 2, 29})},
        {"5/1/2024 7:05:09 PM", ToTicks({2024, 5, 1, 19, 5, 9})},
        {"2023-02-29", std::nullopt},
        {"2024-05-01T24:00", std::nullopt},
        {"2024-05-01T12:00 or so", std::nullopt},
        {"null", std::nullopt},
        {"", std::nullopt},
    };
    for (const auto& [text, date] : cases) EXPECT_EQ(ParseLocalDate(text), date) << text;
}

// In autumn the clocks of Central Europe repeat the hour that begins at midnight in UTC.
TEST(DateText, OfAnHourThatComesTwiceTheFirstIsMeant) {
    const TimeZone zone("CET-1CEST,M3.5.0,M10.5.0/3");
    // 02:00 on 27 October is both 00:00 and 01:00 UTC, and the earlier is expected.
    const std::pair<Date, Date> cases[] = {
        {{2024, 3, 31, 1, 59}, {2024, 3, 31, 0, 59}},    {{2024, 3, 31, 3}, {2024, 3, 31, 1}},
        {{2024, 10, 27, 1, 59}, {2024, 10, 26, 23, 59}}, {{2024, 10, 27, 2}, {2024, 10, 27}},
        {{2024, 10, 27, 3}, {2024, 10, 27, 2}},
    };
    for (const auto& [local, utc] : cases) {
        EXPECT_EQ(ToUtc(ToTicks(local)), ToTicks(utc)) << local.month << " " << local.hour;
        EXPECT_EQ(ToLocal(ToTicks(utc)), ToTicks(local)) << local.month << " " << local.hour;
    }
}

}  // namespace
}  // namespace engine
