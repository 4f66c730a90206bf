#pragma once

#include "engine/Json.h"

namespace devserver {

// A look into JSON that never fails: a row of a table, a part of a profile, the arguments of an action.
// What is missing or of another kind reads as 0, "" or nothing. Valid while the JSON does not change.
class Data {
public:
    Data() = default;
    Data(const engine::Json& value) : mValue(&value) {}
    Data(const engine::Json* value) : mValue(value) {}
    // A whole profile, of which only the keys can be looked up.
    Data(const engine::JsonObject& object) : mObject(&object) {}

    explicit operator bool() const { return mObject || (mValue && !engine::IsNull(*mValue)); }
    const engine::Json* Raw() const { return mValue; }
    Data operator[](std::string_view key) const {
        if (mObject) return engine::Find(*mObject, key);
        return mValue ? engine::Find(*mValue, key) : nullptr;
    }

    int Number(int otherwise = 0) const {
        return mValue ? engine::As<int>(*mValue).value_or(otherwise) : otherwise;
    }
    // Milliseconds since 1970.
    int64_t Time() const { return mValue ? engine::As<int64_t>(*mValue).value_or(0) : 0; }
    // Tables write "null" for no text.
    std::string Text() const;
    // The pieces of a text that are not empty.
    std::vector<std::string> Pieces(char separator = '|') const;
    std::vector<Data> Items() const;
    std::vector<std::pair<std::string, Data>> Members() const;

    // For what a client sent: refuses anything else.
    int NumberIn(int lowest, int highest) const;

private:
    const engine::Json* mValue = nullptr;
    const engine::JsonObject* mObject = nullptr;
};

// What the file keeps as a text; empty when that is damaged.
engine::JsonObject ReadObject(std::string_view text);

// The object or the list below a key, which is made when there is none.
engine::JsonObject& ObjectAt(engine::JsonObject& in, std::string_view key);
engine::JsonArray& ListAt(engine::JsonObject& in, std::string_view key);
// Takes those entries out of a list for which that is true.
void EraseIf(auto& list, const auto& isGone) {
    list.erase(std::remove_if(list.begin(), list.end(), isGone), list.end());
}
// Adds to the number below a key, without going past what clients can read.
void Increase(engine::JsonObject& in, std::string_view key, int64_t amount);
// For when the clock was put back: whatever stands below these keys and lies after `now` comes so much
// earlier.
void BringForward(engine::JsonObject& in, std::initializer_list<std::string_view> keys, int64_t now,
                  int64_t by);

}  // namespace devserver
