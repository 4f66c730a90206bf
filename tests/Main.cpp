#include "engine/Frame.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/device/Files.h"

#include <unistd.h>

#include <csignal>
#include <mutex>

namespace {

// What the running test has logged. It is shown only when the test fails.
std::mutex logMutex;
std::string testLog;

void KeepLog(engine::LogLevel, std::string_view text) {
    const std::lock_guard lock(logMutex);
    testLog.append(text) += '\n';
}

void TellCrash(int signal) {
    const testing::TestInfo* test = testing::UnitTest::GetInstance()->current_test_info();
    std::fprintf(stderr, "%sThe test program crashed in %s.%s\n", testLog.c_str(),
                 test ? test->test_suite_name() : "no test", test ? test->name() : "");
    std::signal(signal, SIG_DFL);
    std::raise(signal);
}

// For this test program alone, and gone with it.
class TemporaryFolder {
public:
    TemporaryFolder() {
        std::string name = (std::filesystem::temp_directory_path() / "vorn-XXXXXX").string();
        if (!mkdtemp(name.data())) throw std::runtime_error("cannot make a temporary folder: " + name);
        path = name;
    }
    ~TemporaryFolder() {
        std::error_code error;
        // A child process that ends must not take its parent's folder away.
        if (mOwner == getpid()) std::filesystem::remove_all(path, error);
    }

    std::filesystem::path path;

private:
    const pid_t mOwner = getpid();
};

// Every test begins as the first start of the game on a new device.
class FreshStart : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        engine::SetLogSink(KeepLog);
        engine::Frame::Reset();
        engine::DropAllSingletons();
        engine::Folders folders = engine::GameFolders();
        folders.temporary = mTemporary.path;
        folders.persistent = folders.temporary / "persistent";
        std::filesystem::remove_all(folders.persistent);
        engine::SetGameFolders(folders);
        testLog.clear();
    }
    void OnTestEnd(const testing::TestInfo& test) override {
        if (test.result()->Failed()) std::fputs(testLog.c_str(), stderr);
    }
    void OnTestProgramEnd(const testing::UnitTest&) override {
        engine::DropAllSingletons();
        engine::SetLogSink(nullptr);
    }

    const TemporaryFolder mTemporary;
};

}  // namespace

int main(int count, char** arguments) {
    testing::InitGoogleMock(&count, arguments);
    testing::UnitTest::GetInstance()->listeners().Append(new FreshStart);
    for (const int signal : {SIGABRT, SIGSEGV, SIGFPE}) std::signal(signal, TellCrash);
    return RUN_ALL_TESTS();
}
