#include "data/CUserCache.h"
#include "devserver/DevServer.h"
#include "devserver/game/Player.h"
#include "engine/Frame.h"
#include "engine/device/Device.h"
#include "model/heroes/ZCharacter.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZServerManager.h"
#include "support/Player.h"
#include "support/TestLog.h"

namespace {

using testing::HasSubstr;

TEST(MainRoad, AChangeOfLanguageIsSeenAtOnceAndKept) {
    Player player{Profile()};
    player.Wait(3).Picture("Lobby").Tap("Option").Tap("R");
    EXPECT_EQ(player.Reads("Language"), "Tiếng Việt");
    player.Picture("Vietnamese").Tap("Exit").Wait(1);
    EXPECT_TRUE(player.Sees("Chiến dịch") && player.Sees("Rút thăm"));
    EXPECT_EQ(CUserCache::GetDefaultLanguage(), VORN::ELanguage::VI);
}

}  // namespace
