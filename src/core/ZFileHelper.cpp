/*
 * Reads and writes whole files as plain text, as compressed text or as bytes carried in Base64.
 * The plain-text functions put the persistent folder before the name, in their own copy of it; the
 * others use the path as given. Nothing is kept between calls.
 */
#include "core/ZFileHelper.h"

#include "core/Inflate.h"
#include "core/crypto/ZCrypto.h"
#include "engine/device/Files.h"

namespace ZCore::ZFileHelper {

namespace {

// A replay that was downloaded may be made to fill the memory.
constexpr size_t LargestText = 32 << 20;

}  // namespace

void TranslateFilePath(std::string& fileName) {
    fileName = engine::GameFolders().persistent.string() + "/" + fileName;
}

bool WriteStringToFile(std::string fileName, std::string_view data) {
    TranslateFilePath(fileName);
    return engine::WriteFile(fileName, data);
}

bool ReadFileToString(std::string fileName, std::string& output) {
    TranslateFilePath(fileName);
    const std::optional<std::string> content = engine::ReadFile(fileName);
    output = content.value_or("");
    // Drops the UTF-8 byte order mark, which would otherwise stand before the first character of
    // the text.
    if (output.starts_with("\xEF\xBB\xBF")) output.erase(0, 3);
    return content.has_value();
}

bool WriteCompressTextToFile(const std::string& path, std::string_view content) {
    const std::string compressed = Deflate(content);
    // An empty result counts as a failure of Deflate, and the old file then stays untouched.
    return !compressed.empty() && engine::WriteFile(path, compressed);
}

std::optional<std::string> ReadCompressTextFromFile(const std::string& path) {
    std::optional<std::string> compressed = engine::ReadFile(path);
    return compressed ? Inflate(*compressed, LargestText) : std::nullopt;
}

std::optional<std::string> ReadFileAsBase64(const std::string& path) {
    const std::optional<std::string> content = engine::ReadFile(path);
    return content ? std::optional(ZCrypto::Base64(ZCrypto::Bytes(*content))) : std::nullopt;
}

bool WriteFileFromBase64(const std::string& path, std::string_view base64Data) {
    const std::optional<std::string> content = ZCrypto::Base64Decode(base64Data);
    // Decoding comes first, so text that is not valid Base64 never replaces a file.
    return content && engine::WriteFile(path, *content);
}

}  // namespace ZCore::ZFileHelper
