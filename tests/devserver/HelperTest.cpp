/*
 * Checks that a helper process started by the server does not inherit its open descriptors, using
 * a pipe as the probe.
 */
#include "devserver/Helper.h"

#include <poll.h>
#include <unistd.h>

TEST(Helper, HoldsNoConnectionOfTheServer) {
    int ends[2];
    ASSERT_EQ(pipe(ends), 0);
    const auto room = devserver::Helper::Start("vorn_room", {"-port", "0"});
    ASSERT_TRUE(room);
    // The helper could now hold the last copy of the writing end. If it does not, poll reports the
    // hang-up at once instead of running into its five seconds.
    close(ends[1]);
    pollfd end{ends[0], POLLIN, 0};
    EXPECT_EQ(poll(&end, 1, 5000), 1) << "The helper keeps it open";
    EXPECT_TRUE(room->IsRunning());
    close(ends[0]);
}
