#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// Checksums and encryption of texts, and Base64.
namespace ZCore::ZCrypto {

// 32 lower-case hexadecimal digits.
std::string CalculateMD5(std::string_view input);
std::string CalculateSHA256(std::string_view input);
// Each character outside ASCII becomes '?'.
std::string ToAscii(std::string_view text);

// Of a text only its ASCII form.
std::string Base64(std::string_view data);
std::string Base64(std::span<const uint8_t> data);
// A text as it stands, for the form above.
inline std::span<const uint8_t> Bytes(std::string_view text) {
    return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}
// None when the text is not Base64.
std::optional<std::string> Base64Decode(std::string_view txt);
std::optional<std::vector<uint8_t>> Base64DecodeAsByte(std::string_view txt);
std::optional<std::string> AESEncode(std::string_view data, std::string_view key, std::string_view iv);

}  // namespace ZCore::ZCrypto
