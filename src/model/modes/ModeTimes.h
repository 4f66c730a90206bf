#pragma once

#include "engine/Json.h"

class ZTimeConfig;

// Reads a list of windows such as "0-3600000", in milliseconds after midnight in UTC. One of another shape is
// passed over, and none lasts beyond `latestEnd`. Throws ParseError for an end that is no number.
ZTimeConfig ReadDailyHours(const engine::Json& list, int64_t latestEnd = INT64_MAX);

// Whether one of those windows is open now: they are read once, but come again each day.
bool IsOpenAtThisHour(const ZTimeConfig& hours);

// On the server's clock, from a time that it has named; negative while that lies ahead.
int64_t MillisecondsSince(int64_t time);
