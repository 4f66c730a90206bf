#include "engine/assets/MediaCheck.h"

#include <zlib.h>

namespace engine {

namespace {

using namespace std::string_view_literals;

constexpr uint64_t LongestSide = 4096;
constexpr uint64_t LongestSound = 600;  // seconds
constexpr uint64_t LowestRate = 8000;
constexpr uint64_t HighestRate = 96000;

// Bytes beyond the end count as absent, so a cut file gives a number that fails the next check.
uint64_t BigEndian(std::string_view file, size_t at, size_t bytes) {
    uint64_t number = 0;
    for (const char byte : file.substr(std::min(at, file.size()), bytes))
        number = number << 8 | static_cast<uint8_t>(byte);
    return number;
}

uint64_t LittleEndian(std::string_view file, size_t at, size_t bytes) {
    uint64_t number = 0;
    while (bytes-- > 0) number = number << 8 | BigEndian(file, at + bytes, 1);
    return number;
}

bool IsSensibleSize(uint64_t width, uint64_t height) {
    return std::min(width, height) > 0 && std::max(width, height) <= LongestSide;
}

std::optional<float> SensibleLength(uint64_t samples, uint64_t rate) {
    if (rate < LowestRate || rate > HighestRate || samples / rate > LongestSound) return std::nullopt;
    return static_cast<float>(static_cast<double>(samples) / static_cast<double>(rate));
}

// These are unpacked whole, to a thousand times their length.
bool IsPackedText(std::string_view chunk) {
    return chunk.starts_with("zTXt") || chunk.starts_with("iTXt") || chunk.starts_with("iCCP");
}

// A chunk is its length, its name, its data and a checksum of name and data.
bool IsWholePng(std::string_view chunks) {
    constexpr size_t Frame = 12, MostPackedText = 32 << 10;
    size_t packedText = 0;
    if (chunks.size() < Frame || chunks.substr(4, 4) != "IHDR") return false;
    if (!IsSensibleSize(BigEndian(chunks, 8, 4), BigEndian(chunks, 12, 4))) return false;
    while (chunks.size() >= Frame) {
        const size_t length = BigEndian(chunks, 0, 4);
        if (length > chunks.size() - Frame) return false;
        const std::string_view chunk = chunks.substr(4, 4 + length);
        const uLong checksum = crc32_z(0, reinterpret_cast<const Bytef*>(chunk.data()), chunk.size());
        if (checksum != BigEndian(chunks, 8 + length, 4)) return false;
        if (chunk.starts_with("IEND")) return true;
        if (IsPackedText(chunk)) packedText += length;
        if (packedText > MostPackedText) return false;
        chunks.remove_prefix(Frame + length);
    }
    return false;
}

// Whether a frame begins with this marker. Three of its neighbours hold tables.
bool BeginsFrame(uint64_t marker) {
    constexpr uint64_t First = 0xFFC0, Last = 0xFFCF, Tables[] = {0xFFC4, 0xFFC8, 0xFFCC};
    return marker >= First && marker <= Last && std::ranges::count(Tables, marker) == 0;
}

// A segment is 0xFF, its marker and its length. The one that begins the frame tells the size.
bool IsWholeJpeg(std::string_view segments) {
    constexpr uint64_t Progressive = 0xFFC2;  // rarer kinds follow
    if (!segments.ends_with("\xFF\xD9")) return false;
    for (size_t at = 0; BigEndian(segments, at, 1) == 0xFF; at += 2 + BigEndian(segments, at + 2, 2)) {
        const uint64_t marker = BigEndian(segments, at, 2);
        if (BeginsFrame(marker)) {
            return marker <= Progressive &&
                   IsSensibleSize(BigEndian(segments, at + 7, 2), BigEndian(segments, at + 5, 2));
        }
    }
    return false;
}

// A chunk is its name, its length and its data, filled up to an even length.
std::optional<float> SecondsOfWav(std::string_view file) {
    constexpr size_t Head = 8;
    constexpr uint64_t PlainSamples = 1;
    uint64_t rate = 0, sampleSize = 0;
    for (size_t at = 12; at + Head <= file.size();) {
        const std::string_view name = file.substr(at, 4);
        const size_t length = LittleEndian(file, at + 4, 4);
        const std::string_view data = file.substr(at + Head, length);
        if (data.size() < length) return std::nullopt;
        if (name == "fmt ") {
            const uint64_t channels = LittleEndian(data, 2, 2);
            if (rate != 0 || LittleEndian(data, 0, 2) != PlainSamples || channels > 2) return std::nullopt;
            rate = LittleEndian(data, 4, 4);
            sampleSize = channels * (LittleEndian(data, 14, 2) / 8);
        }
        if (name == "data") return sampleSize > 0 ? SensibleLength(length / sampleSize, rate) : std::nullopt;
        at += Head + length + length % 2;
    }
    return std::nullopt;
}

// A page is a head, the lengths of its segments, and these. The last one tells the number of samples.
std::optional<float> SecondsOfOgg(std::string_view pages) {
    constexpr size_t Head = 27;
    constexpr uint64_t LastPage = 4;
    const std::string_view first = pages.substr(std::min(Head + 1, pages.size()));
    if (!first.starts_with("\x01vorbis") || BigEndian(first, 11, 1) > 2) return std::nullopt;
    while (pages.size() >= Head && pages.starts_with("OggS")) {
        const size_t segments = BigEndian(pages, Head - 1, 1);
        size_t length = Head + segments;
        for (const char segment : pages.substr(Head, segments)) length += static_cast<uint8_t>(segment);
        if (length > pages.size()) return std::nullopt;
        if (BigEndian(pages, 5, 1) & LastPage) {
            if (length != pages.size()) return std::nullopt;
            return SensibleLength(LittleEndian(pages, 6, 8), LittleEndian(first, 12, 4));
        }
        pages.remove_prefix(length);
    }
    return std::nullopt;
}

}  // namespace

bool IsWholePicture(std::string_view file) {
    constexpr std::string_view Png = "\x89PNG\r\n\x1A\n"sv, Jpeg = "\xFF\xD8"sv;
    if (file.starts_with(Png)) return IsWholePng(file.substr(Png.size()));
    return file.starts_with(Jpeg) && IsWholeJpeg(file.substr(Jpeg.size()));
}

std::optional<float> SecondsOfSound(std::string_view file) {
    const bool isWav = file.starts_with("RIFF") && file.size() > 12 && file.substr(8, 4) == "WAVE";
    return isWav ? SecondsOfWav(file) : SecondsOfOgg(file);
}

}  // namespace engine
