#pragma once

#include <boost/json/object.hpp>

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Gives a damaged file another name, under which nothing overwrites it, and says so in the log. False when
// that fails.
bool PutAside(const std::filesystem::path& damaged);

// Keys and values in one file. It is read once and written whole, only when something changed.
class ValueFile {
public:
    // Turns the text of the values into what is kept on disk, or back; none when that fails.
    using Coding = std::optional<std::string> (*)(std::string text);

    ValueFile(std::filesystem::path path, Coding seal, Coding open);
    ValueFile(const ValueFile&) = delete;
    ~ValueFile() { Save(); }

    const boost::json::value* Find(std::string_view key) const { return mValues.if_contains(key); }
    void Set(std::string_view key, boost::json::value value);
    void Delete(std::string_view key);
    void DeleteAll();
    // Whether all values are on disk.
    bool Save();

private:
    bool Load();

    const std::filesystem::path mPath;
    const Coding mSeal, mOpen;
    boost::json::object mValues;
    bool mChanged = false;
    bool mIsStored = true;
    bool mIsLocked = false;  // a damaged file stands in its place
};

}  // namespace engine
