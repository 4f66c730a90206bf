/*
 * Writes moments as texts and tests whether they lie in given windows, where IsOpenNow first turns
 * the clock into the time since the start of its week or day.
 */
#include "devserver/game/world/Dates.h"

#include "devserver/game/world/World.h"
#include "engine/Clock.h"
#include "engine/Text.h"

namespace devserver {

std::string DateText(int64_t milliseconds) {
    const engine::Date date = engine::ToDate(engine::FromUnixMilliseconds(milliseconds));
    // The padding gives all parts a fixed width, so these texts sort as their moments do. Mail.cpp
    // compares them that way.
    return engine::Format("{0:D4}-{1:D2}-{2:D2}T{3:D2}:{4:D2}:{5:D2}Z", date.year, date.month, date.day,
                          date.hour, date.minute, date.second);
}

bool IsWithin(Data windows, int64_t moment) {
    return std::ranges::any_of(windows.Items(), [moment](Data window) {
        const std::vector<std::string> ends = window.Pieces('-');
        return ends.size() == 2 && engine::ParseNumber<int64_t>(ends[0]).value_or(0) <= moment &&
               moment <= engine::ParseNumber<int64_t>(ends[1]).value_or(0);
    });
}

bool IsOpenNow(const World& world, Data hours) {
    // Day 0 was a Thursday, so day 4 was the first Monday. Two hours into any Monday give 7200000.
    constexpr int64_t Week = 7 * Day, FirstMonday = 4 * Day;
    const std::string mode = hours["mode"].Text();
    const int64_t moment = mode == "weekly"  ? (world.Now() - FirstMonday) % Week
                           : mode == "daily" ? world.Now() % Day
                                             : world.Now();
    return IsWithin(hours["time"], moment);
}

}  // namespace devserver
