/*
 * Packs files into a zip archive in the temporary folder and gives back its bytes, and shortens a
 * digest to the form that names a package.
 */
#include "support/Package.h"

#include "core/crypto/ZCrypto.h"
#include "engine/device/Files.h"

#include <zip.h>

#include <stdexcept>

std::string MakePackage(const std::vector<std::pair<std::string, std::string>>& files) {
    const std::string path = (engine::GameFolders().temporary / "package.zip").string();
    zip_t* archive = zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    if (!archive) throw std::runtime_error("cannot make " + path);
    for (const auto& [name, content] : files) {
        // libzip does not copy the buffer and reads it only in zip_close, so the contents have to
        // live until then.
        zip_source_t* source = zip_source_buffer(archive, content.data(), content.size(), 0);
        zip_file_add(archive, ("Assets/Resources/" + name).c_str(), source, ZIP_FL_ENC_UTF_8);
    }
    if (zip_close(archive) != 0) throw std::runtime_error("cannot write " + path);
    return engine::ReadFile(path).value();
}

std::string PackageHash(const std::string& package) {
    return ZCore::ZCrypto::CalculateSHA256(package).substr(0, 32);
}
