/*
 * Opens a zip archive and reads its entries as texts. LoadLocalFile builds a map from lower-case
 * names to the names as the archive spells them, and the lookups go through that map. A failed
 * load leaves the map empty, so that nothing is found.
 */
#include "data/ZConfigPackageDLC.h"

#include "core/crypto/ZCrypto.h"
#include "engine/Text.h"
#include "engine/assets/Asset.h"
#include "engine/device/Files.h"

ZConfigPackageDLC::ZConfigPackageDLC() = default;
// Defined here because the header only declares AssetSource, and unique_ptr needs the whole type
// to delete it.
ZConfigPackageDLC::~ZConfigPackageDLC() = default;

bool ZConfigPackageDLC::LoadLocalFile(const std::string& path) {
    mZipFile = engine::ArchiveSource(path, "");
    _UpdateZipHeader();
    return mZipFile != nullptr;
}

void ZConfigPackageDLC::_UpdateZipHeader() {
    mZipMapping.clear();
    if (!mZipFile) return;
    // Of entries that differ only in letter case, the one listed last wins.
    for (const std::string& name : mZipFile->Paths()) mZipMapping[engine::ToLower(name)] = name;
}

bool ZConfigPackageDLC::ContainFile(std::string_view path) const {
    return mZipMapping.contains(engine::ToLower(path));
}

std::optional<std::string> ZConfigPackageDLC::ReadFileAsString(std::string_view path) const {
    const auto entry = mZipMapping.find(engine::ToLower(path));
    std::string content;
    // The map has entries only while an archive is open, so a name that was found also means that
    // mZipFile is set.
    if (entry == mZipMapping.end() || !mZipFile->Read(entry->second, content)) return std::nullopt;
    return content;
}

std::optional<std::istringstream> ZConfigPackageDLC::ReadFileAsStream(std::string_view path) const {
    std::optional<std::string> text = ReadFileAsString(path);
    return text ? std::optional<std::istringstream>(std::move(*text)) : std::nullopt;
}

std::optional<std::string> ZConfigPackageDLC::CalculateMD5Hash(const std::string& path) {
    const std::optional<std::string> content = engine::ReadFile(path);
    if (!content) return std::nullopt;
    const std::string digits = ZCore::ZCrypto::CalculateMD5(*content);
    std::string characters;
    for (size_t i = 0; i < digits.size(); i += 2) {
        const int byte = std::stoi(digits.substr(i, 2), nullptr, 16);
        // Two digits make one character: "41" is 65 and gives 'A', "c3" is 195 and gives '?'.
        characters += byte < 128 ? static_cast<char>(byte) : '?';
    }
    return characters;
}
