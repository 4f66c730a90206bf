/*
 * Keeps preferences as plain text and secrets sealed, in two separate ValueFile objects, and
 * offers both through free functions. Getters and setters work on the values in the matching
 * singleton, and Save has them written. The getters share Read, which falls back to the caller's
 * default.
 */
#include "engine/device/Preferences.h"

#include "engine/Json.h"
#include "engine/Singleton.h"
#include "engine/device/Files.h"
#include "engine/device/Seal.h"
#include "engine/device/ValueFile.h"

#include <boost/json.hpp>

namespace engine {

namespace {

// Takes the place that sealing and opening have in SecretFile. It never returns none, so it never
// refuses a text.
std::optional<std::string> Unchanged(std::string text) { return text; }

// The path is taken from GameFolders when this is constructed. A program that uses OwnFolders must
// therefore create that before it first touches a preference; the same holds for SecretFile.
struct PreferenceFile : Singleton<PreferenceFile> {
    ValueFile values{{GameFolders().persistent / "preferences.json"}, Unchanged, Unchanged};
};

// A guest has nothing but his secret, so one damaged bit must not cost his account.
struct SecretFile : Singleton<SecretFile> {
    // Unlike Unchanged, both functions can return none: sealing when there is no key, opening when
    // no stored key fits the content.
    ValueFile values{{GameFolders().persistent / "secrets", GameFolders().persistent / "secrets.copy"},
                     SealWithDeviceKey,
                     OpenWithDeviceKey};
};

template <class T>
T Read(const ValueFile& values, std::string_view key, T otherwise) {
    // The default is returned in two cases: the key is missing, or its value cannot be had as a T.
    const Json* value = values.Find(key);
    return value ? As<T>(*value).value_or(std::move(otherwise)) : otherwise;
}

}  // namespace

namespace Preferences {

int GetInt(std::string_view key, int otherwise) {
    return Read(PreferenceFile::Instance()->values, key, otherwise);
}

float GetFloat(std::string_view key, float otherwise) {
    return Read(PreferenceFile::Instance()->values, key, otherwise);
}

std::string GetText(std::string_view key, std::string_view otherwise) {
    return Read(PreferenceFile::Instance()->values, key, std::string(otherwise));
}

void SetInt(std::string_view key, int value) { PreferenceFile::Instance()->values.Set(key, value); }
void SetFloat(std::string_view key, float value) { PreferenceFile::Instance()->values.Set(key, value); }
void SetText(std::string_view key, std::string_view value) {
    PreferenceFile::Instance()->values.Set(key, boost::json::string(value));
}

// Tells only that the key is present. A getter may still return its default if the value is of
// another kind.
bool Has(std::string_view key) { return PreferenceFile::Instance()->values.Find(key); }
void Delete(std::string_view key) { PreferenceFile::Instance()->values.Delete(key); }
void DeleteAll() { PreferenceFile::Instance()->values.DeleteAll(); }

void Save() {
    // Existing may return null, and then there is nothing of that file to write. Whether writing
    // succeeded is not passed on here; Secrets::Save does report it.
    if (PreferenceFile* preferences = PreferenceFile::Existing()) preferences->values.Save();
    if (SecretFile* secrets = SecretFile::Existing()) secrets->values.Save();
}

}  // namespace Preferences

namespace Secrets {

std::string Get(std::string_view key, std::string_view otherwise) {
    return Read(SecretFile::Instance()->values, key, std::string(otherwise));
}
void Set(std::string_view key, std::string_view value) {
    SecretFile::Instance()->values.Set(key, boost::json::string(value));
}
void Delete(std::string_view key) { SecretFile::Instance()->values.Delete(key); }
bool Save() { return SecretFile::Instance()->values.Save(); }

}  // namespace Secrets

}  // namespace engine
