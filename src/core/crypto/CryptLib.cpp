/*
 * Encrypts texts with AES-256 in CBC mode through OpenSSL and carries the result as Base64;
 * decrypting takes the same two steps backwards. The initial vector is not put into the output, so
 * the caller must keep it and pass the same key and vector again. Beside this stand a generator of
 * random vectors and two hashes.
 */
#include "core/crypto/CryptLib.h"

#include "core/crypto/ZCrypto.h"
#include "engine/Random.h"

#include <openssl/evp.h>

namespace ZCore::CryptLib::CryptLib {

namespace {

constexpr std::string_view CharacterMatrixForRandomIVStringGeneration =
    "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_";

// OpenSSL reads a fixed number of bytes for key and vector, whatever the text's length. Shorter
// texts are filled up with zeros and longer ones cut, so bytes of a key beyond the 32nd have no
// effect.
template <size_t Size>
std::array<unsigned char, Size> Fitted(std::string_view text) {
    std::array<unsigned char, Size> bytes{};
    std::copy_n(text.begin(), std::min(text.size(), Size), bytes.begin());
    return bytes;
}

std::optional<std::string> RunCipher(std::string_view input, std::string_view key,
                                     std::string_view initVector, bool isEncrypting) {
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> cipher(EVP_CIPHER_CTX_new(),
                                                                            EVP_CIPHER_CTX_free);
    // The padding makes the output longer than the input, by a whole block when the input already
    // fills its blocks: 16 bytes become 32.
    std::string output(input.size() + EVP_MAX_BLOCK_LENGTH, '\0');
    auto* out = reinterpret_cast<unsigned char*>(output.data());
    int size = 0, rest = 0;
    // The order is fixed: the last call writes behind what the update wrote. When decrypting, it
    // also checks the padding and fails if that does not fit. Padding can fit by chance, so a
    // result does not prove that the key was right.
    if (!EVP_CipherInit_ex(cipher.get(), EVP_aes_256_cbc(), nullptr, Fitted<32>(key).data(),
                           Fitted<16>(initVector).data(), isEncrypting) ||
        !EVP_CipherUpdate(cipher.get(), out, &size, reinterpret_cast<const unsigned char*>(input.data()),
                          static_cast<int>(input.size())) ||
        !EVP_CipherFinal_ex(cipher.get(), out + size, &rest)) {
        return std::nullopt;
    }
    // For 20 bytes to encrypt, the update writes 16 and the end another 16, so 32 remain.
    output.resize(static_cast<size_t>(size) + static_cast<size_t>(rest));
    return output;
}

}  // namespace

std::optional<std::string> encrypt(std::string_view plainText, std::string_view key,
                                   std::string_view initVector) {
    return encryptDecrypt(plainText, key, EncryptMode::ENCRYPT, initVector);
}

std::optional<std::string> decrypt(std::string_view encryptedText, std::string_view key,
                                   std::string_view initVector) {
    return encryptDecrypt(encryptedText, key, EncryptMode::DECRYPT, initVector);
}

std::optional<std::string> encryptDecrypt(std::string_view inputText, std::string_view encryptionKey,
                                          EncryptMode mode, std::string_view initVector) {
    if (mode == EncryptMode::DECRYPT) {
        // Input that cannot be decoded gives none before any cipher runs.
        const std::optional<std::string> bytes = ZCrypto::Base64Decode(inputText);
        return bytes ? RunCipher(*bytes, encryptionKey, initVector, false) : std::nullopt;
    }
    const std::optional<std::string> bytes = RunCipher(inputText, encryptionKey, initVector, true);
    return bytes ? std::optional(ZCrypto::Base64(ZCrypto::Bytes(*bytes))) : std::nullopt;
}

std::string GenerateRandomIV(int length) {
    std::string text;
    for (const uint8_t byte : engine::SecretBytes(length)) {
        // 256 is a multiple of 64, so each character stands for four byte values and all are
        // equally likely. The alphabet must keep its 64 characters.
        text += CharacterMatrixForRandomIVStringGeneration[byte % 64];
    }
    return text;
}

std::string getHashSha256(std::string_view text, int length) {
    // A negative length gives an empty text; without the floor it would turn into a huge count and
    // give the whole hash. A length beyond the hash gives all of it.
    return ZCrypto::CalculateSHA256(text).substr(0, static_cast<size_t>(std::max(length, 0)));
}

std::string MD5Hash(std::string_view text) { return ZCrypto::CalculateMD5(ZCrypto::ToAscii(text)); }

}  // namespace ZCore::CryptLib::CryptLib
