/*
 * Joins the client's connector to a scripted server and a clock moved by hand, for the session
 * tests to build on. A test starts an action, then runs frames until its callback has noted an
 * answer.
 */
#pragma once

#include "core/ZLog.h"
#include "session/Common.h"
#include "session/connection/ZServerConnector.h"
#include "support/GameTime.h"
#include "support/servers/ScriptedGameServer.h"

#include <gtest/gtest.h>

// The server client, pointed at a scripted server, with all its log lines.
class SessionFixture : public testing::Test, public engine::Object {
protected:
    SessionFixture() {
        ZCore::ZLog::LogLevel = ZCore::ZLog::LOG_OTHER;
        ZCore::ZLog::ClearLog();
        ZClientV2::Common::Init("http", server.Address(), "RUD_BETA", false);
    }
    // The log level is static and would otherwise stay raised for tests that follow.
    ~SessionFixture() override { ZCore::ZLog::LogLevel = ZCore::ZLog::LOG_EXCEPTION; }

    // Frames in which a little real time passes.
    bool RunUntil(const std::function<bool()>& done) {
        // Each check moves the clock by half a millisecond, so 2000 checks make one second.
        return AdvanceUntil([&] {
            clock.Pass(0.0005);
            return done();
        });
    }
    void RunFrames(int frames) {
        EXPECT_TRUE(RunUntil([&] { return frames-- <= 0; }));
    }

    // Keeps codes and texts as they come.
    ZClientV2::ZServerConnector::RequestCallback Keep() {
        return {this, [this](ZClientV2::ZServerRequestTypeEnum, int code, const std::string& text) {
                    answers.emplace_back(code, text);
                }};
    }
    // The first clear lets the wait end on this login's answer alone; the second hands the test an
    // empty list. A failed ASSERT leaves just this function, and the calling test goes on.
    void Login(const std::string& name) {
        server.SetResult("/auth", R"({"err":0,"data":"token of )" + name + "\"}");
        answers.clear();
        ASSERT_TRUE(
            connector->Login(ZClientV2::SNSType::Anonymous, name, "secret", "RUD_BETA", {}, {}, Keep()));
        ASSERT_TRUE(RunUntil([&] { return !answers.empty(); }));
        ASSERT_EQ(connector->AccessToken(), "token of " + name);
        answers.clear();
    }

    HandClock clock;
    ScriptedGameServer server;
    ZClientV2::ZServerConnector* connector = ZClientV2::ZServerConnector::GetInstance();
    std::vector<std::pair<int, std::string>> answers;
};
