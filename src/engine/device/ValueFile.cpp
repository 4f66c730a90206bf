#include "engine/device/ValueFile.h"

#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/device/Files.h"

#include <boost/json.hpp>

namespace engine {

bool PutAside(const std::filesystem::path& damaged) {
    std::filesystem::path aside = damaged;
    aside += ".damaged";
    std::error_code error;
    for (int copy = 2; std::filesystem::exists(aside, error); ++copy)
        aside.replace_extension(".damaged" + std::to_string(copy));
    std::filesystem::rename(damaged, aside, error);
    LogError(damaged.string() + " is damaged and starts afresh; the old file is kept as " + aside.string());
    return !error;
}

ValueFile::ValueFile(std::filesystem::path path, Coding seal, Coding open)
    : mPath(std::move(path)), mSeal(seal), mOpen(open) {
    mIsLocked = !Load() && !PutAside(mPath);
}

bool ValueFile::Load() {
    std::error_code error;
    if (!std::filesystem::exists(mPath, error)) return true;
    std::optional<std::string> text = ReadFile(mPath);
    if (text) text = mOpen(std::move(*text));
    if (!text) return false;
    // Values may be texts that a server damaged; they must not cost all the others.
    boost::json::error_code fault;
    boost::json::value values = boost::json::parse(*text, fault, {}, {.allow_invalid_utf8 = true});
    if (fault || !values.is_object()) return false;
    mValues = std::move(values.get_object());
    return true;
}

void ValueFile::Set(std::string_view key, boost::json::value value) {
    boost::json::value& place = mValues[key];
    if (place == value) return;
    place = std::move(value);
    mChanged = true;
}

void ValueFile::Delete(std::string_view key) { mChanged |= mValues.erase(key) > 0; }

void ValueFile::DeleteAll() {
    mChanged |= !mValues.empty();
    mValues.clear();
}

bool ValueFile::Save() {
    if (!mChanged) return mIsStored;
    // A full disk is not tried again until the next change.
    mChanged = false;
    const std::optional<std::string> content = mIsLocked ? std::nullopt : mSeal(WriteJson(mValues));
    mIsStored = content && WriteFile(mPath, *content);
    if (!mIsStored) LogError("cannot write " + mPath.string());
    return mIsStored;
}

}  // namespace engine
