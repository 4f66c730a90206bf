#pragma once

#include <boost/json/fwd.hpp>

#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Amounts by the name of a stat: what a level, a quality, a grade or the equipment gives. They keep the order
// in which they were written, because floats are summed in it.
class StatBonus {
public:
    using Entry = std::pair<std::string, float>;

    StatBonus() = default;
    StatBonus(std::initializer_list<Entry> entries) : mEntries(entries) {}
    // Of a JSON object, else none. A value that is no number is left out, with an error in the log.
    static std::optional<StatBonus> FromJson(const boost::json::value& object);

    // A name that is new starts at 0, behind the others.
    float& operator[](std::string_view name);
    // None when the name is not there.
    const float* Find(std::string_view name) const;
    // 0 when the name is not there.
    float Get(std::string_view name) const;

    void clear() { mEntries.clear(); }
    bool empty() const { return mEntries.empty(); }
    size_t size() const { return mEntries.size(); }
    auto begin() const { return mEntries.begin(); }
    auto end() const { return mEntries.end(); }
    bool operator==(const StatBonus&) const = default;

private:
    std::vector<Entry> mEntries;
};
