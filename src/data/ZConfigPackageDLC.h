#pragma once

#include <map>
#include <memory>
#include <optional>
#include <sstream>
#include <string>
#include <string_view>

namespace engine {
class AssetSource;
}

// Configuration texts in a zip archive on the device, by entry names in any letter case.
class ZConfigPackageDLC {
public:
    ZConfigPackageDLC();
    ~ZConfigPackageDLC();

    // Closes the archive that was open. False when the file is no archive.
    bool LoadLocalFile(const std::string& path);
    bool ContainFile(std::string_view path) const;
    // None when there is no such entry.
    std::optional<std::string> ReadFileAsString(std::string_view path) const;
    std::optional<std::istringstream> ReadFileAsStream(std::string_view path) const;

    // The sixteen bytes of a file's MD5 as characters, each above 127 as '?'; none when it cannot be read.
    static std::optional<std::string> CalculateMD5Hash(const std::string& path);

private:
    void _UpdateZipHeader();

    std::unique_ptr<engine::AssetSource> mZipFile;
    std::map<std::string, std::string> mZipMapping;
};
