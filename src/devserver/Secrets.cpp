/*
 * Makes random secrets, hashes passwords with scrypt and compares secrets; new secrets and hashes
 * are both written as lowercase hex, two digits a byte.
 */
#include "devserver/Secrets.h"

#include "engine/Random.h"

#include <fmt/format.h>
#include <openssl/crypto.h>
#include <openssl/evp.h>

#include <array>
#include <stdexcept>

namespace devserver {

namespace {

// In bytes: 24 of them make a text of 48 digits.
constexpr int SecretSize = 24;

std::string ToHex(std::span<const uint8_t> bytes) { return fmt::format("{:02x}", fmt::join(bytes, "")); }

}  // namespace

std::string NewSecret() { return ToHex(engine::SecretBytes(SecretSize)); }

std::string HashPassword(std::string_view password, std::string_view salt) {
    // scrypt needs about 128 * 16384 * 8 bytes, 16 MiB, which the limit of 64 MiB allows. Other
    // rounds, block size or lanes give other hashes, so stored ones would no longer match.
    constexpr uint64_t Rounds = 1 << 14, BlockSize = 8, Lanes = 1, Memory = 64 << 20;
    std::array<uint8_t, 32> hash{};
    const auto* saltBytes = reinterpret_cast<const unsigned char*>(salt.data());
    if (EVP_PBE_scrypt(password.data(), password.size(), saltBytes, salt.size(), Rounds, BlockSize, Lanes,
                       Memory, hash.data(), hash.size()) != 1) {
        throw std::runtime_error("a password cannot be hashed");
    }
    return ToHex(hash);
}

bool IsSameSecret(std::string_view a, std::string_view b) {
    // The sizes come first because CRYPTO_memcmp reads a.size() bytes from both.
    return a.size() == b.size() && CRYPTO_memcmp(a.data(), b.data(), a.size()) == 0;
}

}  // namespace devserver
