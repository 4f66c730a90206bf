/*
 * Keeps a table of values in memory and writes it to one or more equal files. The constructor
 * takes the first file that opens and parses, and moves damaged ones before it aside. Changes only
 * set a mark; Save then writes the whole table to each file, and the destructor saves as well.
 */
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
    // For a.txt the names tried are a.txt.damaged, a.txt.damaged2, a.txt.damaged3: only the last
    // extension is replaced.
    for (int copy = 2; std::filesystem::exists(aside, error); ++copy)
        aside.replace_extension(".damaged" + std::to_string(copy));
    std::filesystem::rename(damaged, aside, error);
    LogError(damaged.string() + " is damaged, and kept as " + aside.string());
    return !error;
}

ValueFile::ValueFile(std::vector<std::filesystem::path> files, Coding seal, Coding open)
    : mFiles(std::move(files)), mSeal(seal), mOpen(open) {
    std::optional<std::string> sound;
    for (const std::filesystem::path& file : mFiles) {
        std::error_code error;
        if (sound || !std::filesystem::exists(file, error)) continue;
        sound = ReadFile(file);
        if (sound && Load(*sound)) continue;
        sound = std::nullopt;
        // When the renaming fails, the damaged file is still there. Save must not write over it,
        // and from then on fails for all files.
        mIsLocked |= !PutAside(file);
    }
    // The others become equal with the next save.
    mChanged =
        sound && std::ranges::any_of(mFiles, [&](const auto& file) { return ReadFile(file) != sound; });
}

bool ValueFile::Load(std::string content) {
    const std::optional<std::string> text = mOpen(std::move(content));
    if (!text) return false;
    // Values may be texts that a server damaged; they must not cost all the others.
    boost::json::error_code fault;
    boost::json::value values = boost::json::parse(*text, fault, {}, {.allow_invalid_utf8 = true});
    if (fault || !values.is_object()) return false;
    // Only a whole object gets this far, so a failed load leaves the values as they were.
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
    // Without a change, the outcome of the last write is told again.
    if (!mChanged) return mIsStored;
    // A full disk is not tried again until the next change.
    mChanged = false;
    const std::optional<std::string> content = mIsLocked ? std::nullopt : mSeal(WriteJson(mValues));
    mIsStored = true;
    for (const std::filesystem::path& file : mFiles) {
        // A failed write does not end the loop, so the other copies still get the new content.
        if (content && WriteFile(file, *content)) continue;
        LogError("cannot write " + file.string());
        mIsStored = false;
    }
    return mIsStored;
}

}  // namespace engine
