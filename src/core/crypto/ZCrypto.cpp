/*
 * Wraps OpenSSL's digest and Base64 calls for texts and bytes, and hands encryption on to
 * CryptLib. Both checksums go through HexDigest. The text form of Base64 first reduces its input
 * to ASCII and then uses the byte form, while Base64Decode turns the result of Base64DecodeAsByte
 * into a string. Nothing here keeps state between calls.
 */
#include "core/crypto/ZCrypto.h"

#include "core/crypto/CryptLib.h"

#include <fmt/format.h>
#include <openssl/evp.h>

namespace ZCore::ZCrypto {

namespace {

constexpr std::string_view Base64Digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

std::string HexDigest(std::string_view input, const EVP_MD* algorithm) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    EVP_Digest(input.data(), input.size(), digest, &size, algorithm, nullptr);
    return fmt::format("{:02x}", fmt::join(std::span(digest, size), ""));
}

}  // namespace

std::string CalculateMD5(std::string_view input) { return HexDigest(input, EVP_md5()); }
std::string CalculateSHA256(std::string_view input) { return HexDigest(input, EVP_sha256()); }

std::string ToAscii(std::string_view text) {
    std::string ascii;
    for (const char c : text) {
        const auto byte = static_cast<uint8_t>(c);
        if (byte < 0x80) {
            ascii += c;
        } else if (byte >= 0xC0) {  // the first byte of a character; above U+FFFF it counts as two
            ascii += byte < 0xF0 ? "?" : "??";
        }
    }
    return ascii;
}

// The ASCII copy lives until the whole expression has ended, so the span that Bytes makes over it
// stays valid during the call.
std::string Base64(std::string_view data) { return Base64(Bytes(ToAscii(data))); }

std::string Base64(std::span<const uint8_t> data) {
    // Four digits for every three bytes begun, and one more place because EVP_EncodeBlock ends its
    // output with a zero byte. Four bytes need (4 + 2) / 3 * 4 + 1 = 9 places, and pop_back leaves
    // the 8 digits.
    std::string text((data.size() + 2) / 3 * 4 + 1, '\0');
    EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), data.data(),
                    static_cast<int>(data.size()));
    text.pop_back();
    return text;
}

std::optional<std::vector<uint8_t>> Base64DecodeAsByte(std::string_view txt) {
    std::string digits(txt);
    std::erase_if(digits, [](char c) { return c == ' ' || c == '\t' || c == '\r' || c == '\n'; });
    // Without any foreign character the search gives npos, which min turns into the length, so
    // padding becomes 0.
    const size_t end = std::min(digits.find_first_not_of(Base64Digits), digits.size());
    const size_t padding = digits.size() - end;
    // Behind the digits at most two '=' may stand and nothing else, and whole groups of four are
    // required. An empty text passes and decodes to no bytes.
    if (digits.size() % 4 != 0 || padding > 2 || digits.find_first_not_of('=', end) != digits.npos) {
        return std::nullopt;
    }
    std::vector<uint8_t> bytes(digits.size() / 4 * 3);
    const int size = EVP_DecodeBlock(bytes.data(), reinterpret_cast<const unsigned char*>(digits.data()),
                                     static_cast<int>(digits.size()));
    if (size < 0) return std::nullopt;
    // EVP_DecodeBlock writes three bytes for each group and counts padding as zeros. "QQ==" yields
    // three bytes, of which the two for the padding are cut off, leaving "A".
    bytes.resize(bytes.size() - padding);
    return bytes;
}

std::optional<std::string> Base64Decode(std::string_view txt) {
    const std::optional<std::vector<uint8_t>> bytes = Base64DecodeAsByte(txt);
    if (!bytes) return std::nullopt;
    return std::string(bytes->begin(), bytes->end());
}

std::optional<std::string> AESEncode(std::string_view data, std::string_view key, std::string_view iv) {
    return CryptLib::CryptLib::encrypt(data, key, iv);
}

}  // namespace ZCore::ZCrypto
