#include "engine/device/ValueFile.h"

#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/device/Files.h"

#include <boost/json.hpp>

namespace engine {

ValueFile::ValueFile(std::filesystem::path path, Coding seal, Coding open)
    : mPath(std::move(path)), mSeal(seal), mOpen(open) {
    std::error_code error;
    if (!std::filesystem::exists(mPath, error) || Load()) return;
    std::filesystem::path aside = mPath;
    aside += ".damaged";
    std::filesystem::rename(mPath, aside, error);
    LogError(mPath.string() + " is damaged and starts afresh; the old file is kept as " + aside.string());
}

bool ValueFile::Load() {
    std::optional<std::string> text = ReadFile(mPath);
    if (text) text = mOpen(std::move(*text));
    if (!text) return false;
    // Values may be texts that a server damaged; they must not cost all the others.
    boost::json::error_code error;
    boost::json::value values = boost::json::parse(*text, error, {}, {.allow_invalid_utf8 = true});
    if (error || !values.is_object()) return false;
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

void ValueFile::Save() {
    if (!mChanged) return;
    // A full disk is not tried again until the next change.
    mChanged = false;
    const std::optional<std::string> content = mSeal(WriteJson(mValues));
    if (!content || !WriteFile(mPath, *content)) LogError("cannot write " + mPath.string());
}

}  // namespace engine
