/*
 * Splits off whole days and formats the rest: 93600 seconds are 1 day and 7200 seconds,
 * "1.02:00:00".
 */
#include "ui/screens/common/LongClock.h"

#include "core/CGameUtility.Text.h"
#include "engine/Text.h"

std::string LongClock(int seconds) {
    constexpr int Day = 24 * 3600;
    const std::string clock = CGameUtility::ConvertTime(seconds % Day, true);
    return seconds < Day ? clock : engine::Format("{0}.{1}", seconds / Day, clock);
}
