#pragma once

#include <string>

// "02:00:00", and "1.02:00:00" for a day more.
std::string LongClock(int seconds);
