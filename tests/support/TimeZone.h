#pragma once

#include <cstdlib>
#include <ctime>
#include <string>

// Moves the device into another time zone for as long as it lives: "EAST-7" lies seven hours ahead of UTC.
class TimeZone {
public:
    explicit TimeZone(const char* zone) { Set(zone); }
    TimeZone(const TimeZone&) = delete;
    ~TimeZone() { Set(mUsual.c_str()); }

private:
    static void Set(const char* zone) {
        setenv("TZ", zone, 1);
        tzset();
    }

    const std::string mUsual = getenv("TZ");
};
