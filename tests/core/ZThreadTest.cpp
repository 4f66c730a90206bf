/*
 * Runs one job that succeeds and one that throws on ZThread, then checks which callbacks ran and
 * that the log holds the error text.
 */
#include "core/ZLog.h"
#include "core/ZThread.h"
#include "engine/Log.h"
#include "engine/Singleton.h"

#include <atomic>

namespace {

TEST(ZThread, RunsJobsAndReportsThoseThatFail) {
    engine::SetLogSink([](engine::LogLevel, std::string_view) {});
    ZCore::ZLog::ClearLog();
    std::atomic<int> done = 0, failed = 0;
    const auto finish = [&] { ++done; };
    const auto fail = [&] { ++failed; };
    ZCore::ZThread::DoJob(finish, finish, fail);
    ZCore::ZThread::DoJob([] { throw std::runtime_error("disk full"); }, finish, fail);
    engine::DropAllSingletons();  // as the game ends: waits for both
    // The first job counts twice, as job and as success callback; the throwing one adds only to
    // `failed`.
    EXPECT_EQ(done, 2);
    EXPECT_EQ(failed, 1);
    EXPECT_NE(ZCore::ZLog::GetLog().find("disk full"), std::string::npos);
    engine::SetLogSink(nullptr);
}

}  // namespace
