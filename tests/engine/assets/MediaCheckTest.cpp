#include "engine/assets/MediaCheck.h"
#include "engine/device/Files.h"
#include "support/Wav.h"

namespace engine {

namespace {

// One channel of 16 bits, which says that it has `claimed` bytes and has 100.
std::string Sound(uint32_t rate, uint32_t claimed) { return Wav(rate, 2, claimed, std::string(100, '\0')); }

TEST(MediaCheck, SoundsMustHoldWhatTheyClaim) {
    EXPECT_TRUE(IsWholeSound(Sound(22050, 100)));
    EXPECT_FALSE(IsWholeSound(Sound(22050, 0xF0000000)));
    // Resampling would blow it up.
    EXPECT_FALSE(IsWholeSound(Sound(1, 100)));
    EXPECT_FALSE(IsWholeSound(""));
}

TEST(MediaCheck, ShippedSoundsPassOnlyWhole) {
    for (const auto& file : std::filesystem::recursive_directory_iterator(GameFolders().content / "Audios")) {
        if (file.path().extension() != ".ogg") continue;
        const std::string sound = ReadFile(file.path()).value();
        EXPECT_TRUE(IsWholeSound(sound)) << file;
        EXPECT_FALSE(IsWholeSound(sound.substr(0, sound.size() - 1))) << file;
    }
}

}  // namespace

}  // namespace engine
