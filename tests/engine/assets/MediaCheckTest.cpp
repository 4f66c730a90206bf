/*
 * Checks that sounds and pictures are measured before they are decoded, so that a small file
 * cannot claim a huge result. The helpers build minimal WAV, PNG and JPEG data by hand, with sizes
 * that may contradict the content. The shipped sounds are checked too, both whole and one byte
 * short.
 */
#include "engine/assets/MediaCheck.h"
#include "engine/device/Files.h"
#include "engine/world/AudioDevice.h"
#include "support/Wav.h"

#include <zlib.h>

namespace engine {

namespace {

// One channel of 16 bits, which says that it has `claimed` bytes and has 100.
std::string Sound(uint32_t rate, uint32_t claimed) { return Wav(rate, 2, claimed, std::string(100, '\0')); }

TEST(MediaCheck, SoundsMustHoldWhatTheyClaim) {
    // 100 bytes are 50 samples of 2 bytes, and 50 / 25000 is 0.002 seconds.
    EXPECT_EQ(SecondsOfSound(Sound(25000, 100)), 0.002f);
    EXPECT_FALSE(SecondsOfSound(Sound(22050, 0xF0000000)));
    // Resampling would blow it up.
    EXPECT_FALSE(SecondsOfSound(Sound(1, 100)));
    EXPECT_FALSE(SecondsOfSound(""));
}

TEST(MediaCheck, ShippedSoundsPassOnlyWhole) {
    for (const auto& file : std::filesystem::recursive_directory_iterator(GameFolders().content / "Audios")) {
        if (file.path().extension() != ".ogg") continue;
        const std::string sound = ReadFile(file.path()).value();
        EXPECT_TRUE(SecondsOfSound(sound)) << file;
        // A single missing byte at the end must be noticed.
        EXPECT_FALSE(SecondsOfSound(sound.substr(0, sound.size() - 1))) << file;
    }
}

TEST(MediaCheck, MusicHasTheRateOfTheLoudspeaker) {
    for (const auto& file :
         std::filesystem::recursive_directory_iterator(GameFolders().content / "Audios/Musics")) {
        if (file.path().extension() != ".ogg") continue;
        uint32_t rate = 0;
        // In an Ogg Vorbis file the rate stands at byte 40: 28 bytes of page header, then 12 of
        // packet type, signature, version and channel count. It is stored with the lowest byte
        // first.
        std::memcpy(&rate, ReadFile(file.path()).value().data() + 40, sizeof rate);
        EXPECT_EQ(rate, AudioDevice::SampleRate) << file;
    }
}

// Writes the highest byte first, so 8 in two bytes gives 0 and 8. More than four bytes would shift
// past the width of the number.
std::string BigEndian(uint32_t number, size_t bytes) {
    std::string text;
    while (bytes-- > 0) text += static_cast<char>(number >> 8 * bytes);
    return text;
}

std::string Chunk(const std::string& name, const std::string& data) {
    // In a PNG the checksum covers name and data, while the length counts the data alone.
    const std::string chunk = name + data;
    const uLong checksum = crc32_z(0, reinterpret_cast<const Bytef*>(chunk.data()), chunk.size());
    return BigEndian(static_cast<uint32_t>(data.size()), 4) + chunk +
           BigEndian(static_cast<uint32_t>(checksum), 4);
}

// Of 8 by 8 points, with so many bytes of a packed text.
std::string Png(size_t text) {
    return "\x89PNG\r\n\x1A\n" + Chunk("IHDR", BigEndian(8, 4) + BigEndian(8, 4) + std::string(5, '\0')) +
           Chunk("zTXt", std::string(text, 'x')) + Chunk("IEND", "");
}

// A segment that begins a frame of such a size.
std::string Frame(char marker, uint32_t side) {
    // The 8 is the segment's length, which includes its own two bytes: 2 + 1 + 2 + 2 + 1. The side
    // is written twice, as height and width.
    return std::string{'\xFF', marker} + BigEndian(8, 2) + '\x08' + BigEndian(side, 2) + BigEndian(side, 2) +
           '\x01';
}

TEST(MediaCheck, PicturesUnpackToWhatTheyClaim) {
    const std::string begin = "\xFF\xD8", end = "\xFF\xD9";
    EXPECT_TRUE(IsWholePicture(begin + Frame('\xC0', 8) + end));
    // Only the claimed side differs from the accepted picture above.
    EXPECT_FALSE(IsWholePicture(begin + Frame('\xC0', 60000) + end));
    // The decoder would take the first of the two.
    EXPECT_FALSE(IsWholePicture(begin + Frame('\xC9', 60000) + Frame('\xC0', 8) + end));
    EXPECT_TRUE(IsWholePicture(Png(1000)));
    // The picture is 8 by 8 points as before; the size of its packed text alone makes it fail.
    EXPECT_FALSE(IsWholePicture(Png(770'000)));
}

}  // namespace

}  // namespace engine
