#include "devserver/Secrets.h"

#include "engine/Random.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/sha.h>

#include <array>
#include <stdexcept>

namespace {

constexpr int SecretSize = 24;

std::string ToHex(std::span<const uint8_t> bytes) {
    std::string text;
    for (const uint8_t byte : bytes) {
        text += "0123456789abcdef"[byte >> 4];
        text += "0123456789abcdef"[byte & 15];
    }
    return text;
}

}  // namespace

std::string NewSecret() { return ToHex(engine::SecretBytes(SecretSize)); }

std::string HashPassword(std::string_view password, std::string_view salt) {
    constexpr uint64_t Rounds = 1 << 14, BlockSize = 8, Lanes = 1, Memory = 64 << 20;
    std::array<uint8_t, 32> hash{};
    const auto* saltBytes = reinterpret_cast<const unsigned char*>(salt.data());
    if (EVP_PBE_scrypt(password.data(), password.size(), saltBytes, salt.size(), Rounds, BlockSize, Lanes,
                       Memory, hash.data(), hash.size()) != 1) {
        throw std::runtime_error("a password cannot be hashed");
    }
    return ToHex(hash);
}

std::string HashSecret(std::string_view secret) {
    std::array<uint8_t, SHA256_DIGEST_LENGTH> hash{};
    SHA256(reinterpret_cast<const unsigned char*>(secret.data()), secret.size(), hash.data());
    return ToHex(hash);
}

bool IsSameSecret(std::string_view a, std::string_view b) {
    return a.size() == b.size() && CRYPTO_memcmp(a.data(), b.data(), a.size()) == 0;
}

std::string Base64(std::string_view text) {
    std::string encoded((text.size() + 2) / 3 * 4, '\0');
    // It writes a zero behind the text, where a string has one anyway.
    EVP_EncodeBlock(reinterpret_cast<unsigned char*>(encoded.data()),
                    reinterpret_cast<const unsigned char*>(text.data()), static_cast<int>(text.size()));
    return encoded;
}
