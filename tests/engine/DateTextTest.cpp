#include "engine/Clock.h"
#include "engine/DateText.h"

namespace engine {
namespace {

TEST(DateText, ReadsWhatServersAndTablesWrite) {
    const int64_t noonUtc = ToLocal(ToTicks({2024, 5, 1, 12}));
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

}  // namespace
}  // namespace engine
