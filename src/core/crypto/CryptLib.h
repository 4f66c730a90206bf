#pragma once

#include <optional>
#include <string>
#include <string_view>

// Texts under AES with a 256-bit key, CBC and padding, carried as Base64. Key and initialisation vector are
// texts, cut or filled up with zeros.
namespace ZCore::CryptLib::CryptLib {

enum class EncryptMode { ENCRYPT, DECRYPT };

std::optional<std::string> encrypt(std::string_view plainText, std::string_view key,
                                   std::string_view initVector);
// With another key than it was encrypted with it gives none or, rarely, nonsense.
std::optional<std::string> decrypt(std::string_view encryptedText, std::string_view key,
                                   std::string_view initVector);
std::optional<std::string> encryptDecrypt(std::string_view inputText, std::string_view encryptionKey,
                                          EncryptMode mode, std::string_view initVector);

std::string GenerateRandomIV(int length);
// Its first `length` hexadecimal digits.
std::string getHashSha256(std::string_view text, int length);
std::string MD5Hash(std::string_view text);

}  // namespace ZCore::CryptLib::CryptLib
