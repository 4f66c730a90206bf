/*
 * Checks what the game may ask of the device, through a recorder that notes requests and gives
 * prepared answers. Both tests use the same instance: they act through GameDevice and then read
 * what the recorder kept.
 */
#include "engine/device/Device.h"
#include "support/TestLog.h"

namespace {

using namespace engine;

TEST(Device, OpensOnlyPagesAndLetters) {
    // The scheme is recognised in any letter case, and the address is passed on unchanged.
    for (const char* address : {"http://a.example/?x=1", "HTTPS://a.example", "mailto:help@a.example"}) {
        EXPECT_TRUE(GameDevice().Open(address));
        EXPECT_EQ(DeviceRecorder::Instance()->opened.back(), address);
    }
    for (const char* address : {"", "a.example", "file:///etc/passwd", "javascript:alert(1)",
                                "-http://a.example", "http://a.example\n--help"}) {
        EXPECT_FALSE(GameDevice().Open(address)) << address;
    }
    // Only the three accepted addresses were noted.
    EXPECT_EQ(DeviceRecorder::Instance()->opened.size(), 3u);
}

TEST(Device, NotesCallsAndAnswersThem) {
    DeviceRecorder& device = *DeviceRecorder::Instance();
    // Only this method gets an answer; the call of SetContext returns an empty one.
    device.answers["WhoAreYou"] = "web";
    EXPECT_EQ(GameDevice().Call("zwebview.ZWebHelper", "WhoAreYou"), DeviceAnswer("web"));
    EXPECT_EQ(
        GameDevice().Call("zwebview.ZWebHelper", "SetContext", {GameDevice().Activity(), 1, int64_t{2}}),
        DeviceAnswer());
    // Arguments keep their exact types: the plain 1 arrives as 32 bits and the 2 as 64.
    EXPECT_EQ(device.calls[1].arguments,
              (std::vector<DeviceArgument>{DeviceObject{"activity"}, int32_t{1}, int64_t{2}}));
    EXPECT_GT(device.SystemMemory(), 512);
    EXPECT_EQ(TestLog::Text(), "") << "Who plays in a terminal would read it for each battle of a rival";
}

}  // namespace
