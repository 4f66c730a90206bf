/*
 * Follows messages through ZLog to the platform log, the listeners of OnNewLog, the kept text and,
 * if switched on, a file. Level, file switch, sink and kept text are global, so the fixture
 * prepares them before a test and resets them after it.
 */
#include "core/ZLog.h"
#include "engine/Log.h"
#include "engine/device/Files.h"

namespace {

using namespace ZCore::ZLog;

std::string platformLog;

class ZLogTest : public testing::Test, public engine::Object {
protected:
    void SetUp() override {
        platformLog.clear();
        engine::SetLogSink([](engine::LogLevel level, std::string_view text) {
            // The level number stands directly before the text, so "21 of x" is level 2 with the
            // message "1 of x".
            platformLog += std::to_string(static_cast<int>(level)) + std::string(text) + " ";
        });
        ClearLog();
        OnNewLog.Add(this, [this](const std::string& text) { heard += text + " "; });
    }
    void TearDown() override {
        LogLevel = LOG_EXCEPTION;
        LogToFile = false;
        engine::SetLogSink(nullptr);
    }

    std::string heard;
};

TEST_F(ZLogTest, LetsMessagesPassByTheirLevel) {
    Log(LOG_FUNCTION, "dropped");
    Log(LOG_EXCEPTION, "{0} of {1}", 1, "x");
    Log(-2, "info");
    LogLevel = LOG_OTHER;
    Log(LOG_WARNING, "warning");
    EXPECT_EQ(platformLog, "21 of x 0info 1warning ");
    EXPECT_EQ(heard, "1 of x info warning ");
    EXPECT_EQ(GetLog(), "1 of x\ninfo\nwarning\n");
}

TEST_F(ZLogTest, AppendsToItsFile) {
    const engine::Folders folders = engine::GameFolders();
    engine::SetGameFolders({folders.content, folders.temporary / "log", folders.temporary});
    LogToFile = true;
    Log(LOG_EXCEPTION, "a");
    Log(LOG_EXCEPTION, "b");
    const std::string text = engine::ReadFile(folders.temporary / "log/core.log").value_or("");
    // The expression must match the whole file: stamped entries follow each other without a line
    // break.
    EXPECT_THAT(text, testing::MatchesRegex("\\[[0-9.]+\\]: a\\[[0-9.]+\\]: b"));
    // With the file switched on, nothing goes to the platform log.
    EXPECT_EQ(platformLog, "");
    engine::SetGameFolders(folders);
}

}  // namespace
