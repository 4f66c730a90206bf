#include "engine/assets/MediaCheck.h"
#include "engine/device/Files.h"

namespace engine {

namespace {

std::string Number(uint32_t value, size_t bytes) { return {reinterpret_cast<const char*>(&value), bytes}; }

// One channel of 16 bits, which says that it has `claimed` bytes and has 100.
std::string Wav(uint32_t rate, uint32_t claimed) {
    return "RIFF" + Number(36 + claimed, 4) + "WAVEfmt " + Number(16, 4) + Number(1, 2) + Number(1, 2) +
           Number(rate, 4) + Number(rate * 2, 4) + Number(2, 2) + Number(16, 2) + "data" +
           Number(claimed, 4) + std::string(100, '\0');
}

TEST(MediaCheck, SoundsMustHoldWhatTheyClaim) {
    EXPECT_TRUE(IsWholeSound(Wav(22050, 100)));
    EXPECT_FALSE(IsWholeSound(Wav(22050, 0xF0000000)));
    // Resampling would blow it up.
    EXPECT_FALSE(IsWholeSound(Wav(1, 100)));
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
