#pragma once

#include <boost/json/object.hpp>

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Gives a damaged file another name, under which nothing overwrites it, and says so in the log. False when
// that fails.
bool PutAside(const std::filesystem::path& damaged);

// Keys and values in one file, or for more safety in several equal ones, of which the first sound one counts.
// They are read once and written whole, only when something changed.
class ValueFile {
public:
    // Turns the text of the values into what is kept on disk, or back; none when that fails.
    using Coding = std::optional<std::string> (*)(std::string text);

    ValueFile(std::vector<std::filesystem::path> files, Coding seal, Coding open);
    ValueFile(const ValueFile&) = delete;
    ~ValueFile() { Save(); }

    const boost::json::value* Find(std::string_view key) const { return mValues.if_contains(key); }
    void Set(std::string_view key, boost::json::value value);
    void Delete(std::string_view key);
    void DeleteAll();
    // Whether all values are on disk.
    bool Save();

private:
    // False for a damaged text.
    bool Load(std::string content);

    const std::vector<std::filesystem::path> mFiles;
    const Coding mSeal, mOpen;
    boost::json::object mValues;
    bool mChanged = false;
    bool mIsStored = true;
    bool mIsLocked = false;  // a damaged file stands in its place
};

}  // namespace engine
