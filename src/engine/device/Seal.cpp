#include "engine/device/Seal.h"

#include "engine/device/Files.h"
#include "engine/device/ValueFile.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

namespace engine {

namespace {

constexpr size_t KeySize = 32;
constexpr size_t NonceSize = 12;
constexpr size_t TagSize = 16;

unsigned char* Bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

// Empty when the system has none: unlike SecretBytes it must not throw, because files are saved while the
// game ends.
std::string RandomBytes(size_t size) {
    std::string bytes(size, '\0');
    return RAND_bytes(Bytes(bytes), static_cast<int>(size)) == 1 ? bytes : std::string();
}

// A desktop has no keystore of its own: the key is a file that only the player's own user can read.
std::filesystem::path KeyFile() { return GameFolders().persistent / "secrets.key"; }

std::string StoredKey() {
    const std::string key = ReadFile(KeyFile()).value_or("");
    return key.size() == KeySize ? key : std::string();
}

std::string StoredOrNewKey() {
    std::string key = StoredKey();
    if (!key.empty()) return key;
    std::error_code error;
    if (std::filesystem::exists(KeyFile(), error) && !PutAside(KeyFile())) return "";
    key = RandomBytes(KeySize);
    return !key.empty() && WriteFile(KeyFile(), key) ? key : std::string();
}

// Both directions of AES-256-GCM. The tag is written when sealing and checked when opening.
bool Cipher(std::string key, std::string nonce, std::string& tag, std::string& text, bool seal) {
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                  EVP_CIPHER_CTX_free);
    EVP_CIPHER_CTX* cipher = context.get();
    std::string result(text.size() + 1, '\0');
    int size = 0;
    int rest = 0;
    const bool done =
        cipher && EVP_CipherInit_ex(cipher, EVP_aes_256_gcm(), nullptr, Bytes(key), Bytes(nonce), seal) &&
        (seal || EVP_CIPHER_CTX_ctrl(cipher, EVP_CTRL_GCM_SET_TAG, TagSize, tag.data())) &&
        EVP_CipherUpdate(cipher, Bytes(result), &size, Bytes(text), static_cast<int>(text.size())) &&
        EVP_CipherFinal_ex(cipher, Bytes(result) + size, &rest) > 0 &&
        (!seal || EVP_CIPHER_CTX_ctrl(cipher, EVP_CTRL_GCM_GET_TAG, TagSize, tag.data()));
    result.resize(static_cast<size_t>(size + rest));
    text = std::move(result);
    return done;
}

}  // namespace

std::optional<std::string> SealWithDeviceKey(std::string text) {
    const std::string key = StoredOrNewKey();
    const std::string nonce = RandomBytes(NonceSize);
    std::string tag(TagSize, '\0');
    if (key.empty() || nonce.empty() || !Cipher(key, nonce, tag, text, true)) return std::nullopt;
    return nonce + tag + text;
}

std::optional<std::string> OpenWithDeviceKey(std::string sealed) {
    const std::string key = StoredKey();
    if (key.empty() || sealed.size() < NonceSize + TagSize) return std::nullopt;
    std::string tag = sealed.substr(NonceSize, TagSize);
    std::string text = sealed.substr(NonceSize + TagSize);
    if (!Cipher(key, sealed.substr(0, NonceSize), tag, text, false)) return std::nullopt;
    return text;
}

}  // namespace engine
