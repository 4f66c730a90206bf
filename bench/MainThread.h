#pragma once

#include <time.h>

// The time that the main thread has worked, in milliseconds. What other threads do makes no frame late.
inline double MainThreadTime() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return 1000.0 * static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e6;
}
