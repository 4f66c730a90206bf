#include "engine/Log.h"
#include "engine/device/Files.h"
#include "support/NewDevice.h"
#include "support/TestLog.h"

#include <unistd.h>

#include <csignal>

namespace {

void TellCrash(int signal) {
    const testing::TestInfo* test = testing::UnitTest::GetInstance()->current_test_info();
    std::fprintf(stderr, "%sThe test program crashed in %s.%s\n", TestLog::Text().c_str(),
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
        engine::Folders folders = engine::GameFolders();
        folders.temporary = mTemporary.path;
        folders.persistent = folders.temporary / "persistent";
        EndGame();
        engine::SetGameFolders(folders);
        // The same luck in every run; --gtest_shuffle tries another. A server takes its dice from here.
        const int seed = GTEST_FLAG_GET(shuffle) ? testing::UnitTest::GetInstance()->random_seed() : 1;
        TakeNewDevice(static_cast<uint32_t>(seed));
    }
    void OnTestEnd(const testing::TestInfo& test) override {
        TestLog::Judge();
        if (test.result()->Failed()) std::fputs(TestLog::Text().c_str(), stderr);
    }
    void OnTestProgramEnd(const testing::UnitTest&) override {
        EndGame();
        engine::SetLogSink(nullptr);
    }

    const TemporaryFolder mTemporary;
};

}  // namespace

int main(int count, char** arguments) {
    testing::InitGoogleMock(&count, arguments);
    // Far from UTC, as most players are, or in the zone that was asked for: TZ=America/New_York ./test
    setenv("TZ", "ICT-7", /*overwrite=*/0);
    testing::UnitTest::GetInstance()->listeners().Append(new FreshStart);
    for (const int signal : {SIGABRT, SIGSEGV, SIGFPE}) std::signal(signal, TellCrash);
    const int result = RUN_ALL_TESTS();
    if (testing::UnitTest::GetInstance()->test_to_run_count() > 0) return result;
    std::fputs("No test has that name.\n", stderr);
    return EXIT_FAILURE;
}
