#pragma once

#include "core/crypto/ZCrypto.h"
#include "session/ZAccount.h"
#include "session/ZTimeManager.h"
#include "support/Documents.h"
#include "support/GameTime.h"
#include "support/TestLog.h"

// The account "u7" and its profile, without a server, at a time that stands still.
class OfflineAccount : public testing::Test, public engine::Object {
protected:
    static constexpr int64_t Now = 1'700'000'000'000;  // 14 November 2023, 22:13:20 UTC

    OfflineAccount() {
        clock.utc = engine::FromUnixMilliseconds(Now);
        ZAccount::Instance()->SetAccount(ZClientV2::SNSType::Anonymous, "", ZCore::ZCrypto::Base64("x|y|u7"),
                                         nullptr);
    }

    // By the server's clock alone.
    static void SetTime(int64_t milliseconds) { ZTimeManager::SyncOnlineTime(milliseconds); }

    HandClock clock;
    ZUserProfile& profile = LogInWith(R"({"_id": "u7", "Level": 5})");
};
