#include "engine/device/Seal.h"

#include "engine/device/Files.h"
#include "engine/device/ValueFile.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <array>
#include <vector>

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

// A desktop has no keystore of its own: the key lies in two equal files that only the player's own user can
// read.
std::array<std::filesystem::path, 2> KeyFiles() {
    const std::filesystem::path& folder = GameFolders().persistent;
    return {folder / "secrets.key", folder / "secrets.key.copy"};
}

// A damaged one may still look like a key.
std::vector<std::string> StoredKeys() {
    std::vector<std::string> keys;
    for (const std::filesystem::path& file : KeyFiles()) {
        std::string key = ReadFile(file).value_or("");
        if (key.size() == KeySize) keys.push_back(std::move(key));
    }
    return keys;
}

// Into both files. What else they held is put aside.
bool StoreKey(const std::string& key) {
    for (const std::filesystem::path& file : KeyFiles()) {
        if (ReadFile(file) == key) continue;
        std::error_code error;
        if (std::filesystem::exists(file, error) && !PutAside(file)) return false;
        if (!WriteFile(file, key)) return false;
    }
    return true;
}

std::string StoredOrNewKey() {
    const std::vector<std::string> stored = StoredKeys();
    const std::string key = stored.empty() ? RandomBytes(KeySize) : stored.front();
    return !key.empty() && StoreKey(key) ? key : std::string();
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
    if (sealed.size() < NonceSize + TagSize) return std::nullopt;
    for (const std::string& key : StoredKeys()) {
        std::string tag = sealed.substr(NonceSize, TagSize);
        std::string text = sealed.substr(NonceSize + TagSize);
        if (!Cipher(key, sealed.substr(0, NonceSize), tag, text, false)) continue;
        StoreKey(key);
        return text;
    }
    return std::nullopt;
}

}  // namespace engine
