#pragma once

#include "engine/Clock.h"

#include <cstdint>
#include <string>

// Time as servers and records count it. Days and weeks begin at midnight in UTC; dates are the engine's
// counts of 100 ns.
namespace ZCore::ZSystem {

constexpr int64_t UnixEpoch = engine::UnixEpoch;

enum class DayOfWeek { Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday };

// Milliseconds since 1970, in UTC whatever its name says.
int64_t GetUnixLocalTime();
int64_t FromMillisecondsSinceUnixEpoch(int64_t milliseconds);
int64_t ConvertDateTimeToUnixTime(int64_t date);
// The date is the device's local time.
int64_t ConvertDateLocalTimeToUnixTime(int64_t date);

// A moment of today, of this week.
int64_t MillisecondsSinceBeginDayInUTC(int64_t msOffset);
int64_t MillisecondsSinceBeginWeekInUTC(int64_t msOffset);
// Midnight of the latest such day, today included.
int64_t StartOfWeek(DayOfWeek startOfWeek);
// Both ends included; a range that crosses midnight holds never.
bool IsTimeOfDayInRange(int64_t msBegin, int64_t msEnd);

// Milliseconds.
int64_t RealtimeSinceStartup();
// Names this moment, not the device.
std::string GetDeviceUniqueID();
// The last address of the device's own host name; "" without one.
std::string GetIPAddress();

}  // namespace ZCore::ZSystem
