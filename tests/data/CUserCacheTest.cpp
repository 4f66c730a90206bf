/*
 * Checks the player's settings and credentials by writing them, starting afresh and reading what
 * the device kept. Preferences and the cache are singletons, so dropping them makes the next
 * getter load from storage, as a new start of the game would. The last tests look at the stored
 * files themselves, and at what is left of them when the process is killed while it writes.
 */
#include "data/CUserCache.h"
#include "data/HubSlots.h"
#include "engine/Frame.h"
#include "engine/device/Files.h"
#include "engine/device/Preferences.h"
#include "engine/world/AudioSource.h"

#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

namespace {

using namespace VORN;

// Saving has to come first: dropping the singletons discards what they hold in memory.
void Restart() {
    engine::Preferences::Save();
    engine::DropAllSingletons();
}

// Joins the contents of the whole persistent folder, so a search finds a text whichever file holds
// it. What cannot be read counts as empty.
std::string EverythingOnTheDevice() {
    std::string all;
    for (const auto& file : std::filesystem::recursive_directory_iterator(engine::GameFolders().persistent)) {
        all += engine::ReadFile(file.path()).value_or("");
    }
    return all;
}

TEST(CUserCache, BeginsWithSensibleSettings) {
    EXPECT_EQ(CUserCache::GetVolumeMusic(), 1);
    EXPECT_EQ(CUserCache::GetMuteSound(), 0);
    EXPECT_EQ(CUserCache::GetGetNotification(), 1);
    EXPECT_EQ(CUserCache::GetVibrate(), 0);
    EXPECT_EQ(CUserCache::GetEffect(), 1);
    EXPECT_EQ(CUserCache::GetGraphicQuality(), -1);
    EXPECT_TRUE(CUserCache::IsShadow());
    EXPECT_EQ(CUserCache::GetDefaultLanguage(), ELanguage::VI);
    EXPECT_EQ(CUserCache::GetGameMode(), EGameMode::Hook);
    EXPECT_EQ(CUserCache::GetCampaignCurrentNodeID(), 1);
    EXPECT_EQ(CUserCache::GetAssaultV2SelectedBase(), 1);
    EXPECT_EQ(CUserCache::GetRemainTimeFullMine(), -1);
    EXPECT_EQ(CUserCache::GetTrainingMode(), "Low");
}

TEST(CUserCache, RemembersChoicesAndForgetsNonsense) {
    CUserCache::SetGameMode(EGameMode::ArenaV1_Attack);
    // Both flags get 2 and read it differently: the level-up is true for it, the shadow false.
    CUserCache::SetUserLevelUp(2);
    CUserCache::SetShadow(2);
    Restart();
    EXPECT_EQ(CUserCache::GetGameMode(), EGameMode::ArenaV1_Attack);
    EXPECT_TRUE(CUserCache::GetUserLevelUp());
    EXPECT_FALSE(CUserCache::IsShadow());
    // Custom data and the typed getter share one stored value. The name matches in any case, and
    // an unknown one falls back to Hook.
    CUserCache::SetCustomData("GameMode", "campaign");
    EXPECT_EQ(CUserCache::GetGameMode(), EGameMode::Campaign);
    CUserCache::SetCustomData("GameMode", "Chess");
    EXPECT_EQ(CUserCache::GetGameMode(), EGameMode::Hook);
    engine::Preferences::SetInt("DefaultLanguage", 77);
    EXPECT_EQ(CUserCache::GetDefaultLanguage(), ELanguage::VI);
}

TEST(CUserCache, LetsSoundSettingsBeHeardAtOnce) {
    CUserCache::SetVolumeSound(0.25f);
    CUserCache::SetMuteMusic(1);
    // One sound volume drives two audio groups, so effects and voices stay equally loud.
    EXPECT_EQ(engine::AudioGroupNamed("SFX").volume, 0.25f);
    EXPECT_EQ(engine::AudioGroupNamed("Voice").volume, 0.25f);
    EXPECT_TRUE(engine::AudioGroupNamed("Music").mute);
    // The getter returns the 2 as it was stored, but the group is no longer muted by it.
    CUserCache::SetMuteMusic(2);
    EXPECT_EQ(CUserCache::GetMuteMusic(), 2);
    EXPECT_FALSE(engine::AudioGroupNamed("Music").mute);
    CUserCache::SetVolumeSound(1);
}

TEST(CUserCache, KeepsAccountsApart) {
    EXPECT_EQ(CUserCache::GetSubID(), "RUD_BETA");
    HubSlots::Instance()->accountID = [] { return "1234"; };
    HubSlots::Instance()->gameName = [] { return "S2"; };
    // The ID is the account followed directly by the server, "1234" and "S2".
    EXPECT_EQ(CUserCache::GetSubID(), "1234S2");
}

TEST(CUserCache, HoldsNoCredentialInClear) {
    EXPECT_EQ(CUserCache::GetCustomData("GuestLoginPass", "none yet"), "none yet");
    CUserCache::SetCustomData("RememberPass", "hunter2");
    // As an earlier version left it.
    engine::Preferences::SetText("GuestLoginPass", "swordfish");
    Restart();
    EXPECT_EQ(CUserCache::GetCustomData("RememberPass"), "hunter2");
    EXPECT_EQ(CUserCache::GetCustomData("GuestLoginPass"), "swordfish");
    // The reads above come before this second restart, so the password left in clear has been
    // taken over by the time the files are searched.
    Restart();
    const std::string device = EverythingOnTheDevice();
    EXPECT_EQ(device.find("hunter2"), device.npos);
    EXPECT_EQ(device.find("swordfish"), device.npos);
    EXPECT_EQ(CUserCache::GetCustomData("GuestLoginPass"), "swordfish");

    CUserCache::SetVibrate(1);
    CUserCache::Clear();
    Restart();
    EXPECT_EQ(CUserCache::GetVibrate(), 0);
    EXPECT_EQ(CUserCache::GetCustomData("RememberPass", "gone"), "gone");
}

TEST(CUserCache, SurvivesAKillAtAnyMoment) {
    for (int round = 0; round < 5; ++round) {
        // The parent must hold nothing in memory, or the getters after the kill would answer from
        // an earlier round instead of from the device.
        engine::DropAllSingletons();
        int frames[2];
        ASSERT_EQ(pipe(frames), 0);
        const pid_t game = fork();
        if (game == 0) {
            for (int frame = 1;; ++frame) {
                CUserCache::SetCampaignCurrentNodeID(frame);
                CUserCache::SetCustomData("RememberPass", "secret" + std::to_string(frame));
                engine::Frame::Advance(0.01f);
                // A number is sent once its frame is over, so each number the parent reads stands
                // for values that must have been stored.
                if (write(frames[1], &frame, sizeof frame) != sizeof frame) _exit(1);
            }
        }
        int last = 0;
        while (last < 3 && read(frames[0], &last, sizeof last) == sizeof last) {
        }
        // Rounds wait 0, 700, 1400, 2100 and 2800 microseconds, so the kill falls at different
        // points of a frame.
        usleep(700 * static_cast<useconds_t>(round));
        kill(game, SIGKILL);
        waitpid(game, nullptr, 0);
        // While the parent still holds a writing end, the loop below would never see the end of
        // the pipe.
        close(frames[1]);
        while (read(frames[0], &last, sizeof last) == sizeof last) {
        }
        close(frames[0]);
        // The child may have stored one more frame than it told of: with 7 as the last number
        // read, 8 is right too.
        EXPECT_GE(CUserCache::GetCampaignCurrentNodeID(), last);
        const std::string password = CUserCache::GetCustomData("RememberPass");
        // Stops here on any other text, because stoi would throw on it. The 6 below is the length
        // of "secret".
        ASSERT_TRUE(password.starts_with("secret"));
        EXPECT_GE(std::stoi(password.substr(6)), last);
        EXPECT_EQ(EverythingOnTheDevice().find("secret"), std::string::npos);
    }
}

}  // namespace
