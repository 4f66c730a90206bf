#pragma once

#include "engine/Enum.h"

#include <boost/json/fwd.hpp>

#include <cstring>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// JSON as the game reads and writes it. Objects keep their order; sources that look into a value include
// <boost/json.hpp>.
namespace engine {

using Json = boost::json::value;
using JsonObject = boost::json::object;
using JsonArray = boost::json::array;

// Thrown while data is read, and caught at the boundary that the reader names.
struct ParseError {
    std::string text;
};

// The value, or none. With `why` it tells line and reason of a failure. Comments are allowed on request.
enum class JsonComments { Refuse, Allow };
std::optional<Json> ParseJson(std::string_view text, std::string* why = nullptr,
                              JsonComments comments = JsonComments::Refuse);
// Without blanks, and without exponents.
std::string WriteJson(const Json& value);

// The text form of any scalar: digits, "True", the text itself; "" for null, the JSON text of lists and
// objects.
std::string Text(const Json& value);

namespace internal {
// For bool, the integers, float, double and std::string.
template <class T>
std::optional<T> Scalar(const Json& value);
// The length of a list; throws ParseError for anything else.
size_t ListSize(const Json& value);
const Json& ListItem(const Json& value, size_t index);
template <class T>
void ReadMember(const Json& value, T& member);
template <class T>
void ReadMember(const Json& value, std::vector<T>& members);
}  // namespace internal

// The value of a key, or none when it is missing or `in` is no object.
const Json* Find(const Json& in, std::string_view key);
const Json* Find(const JsonObject& in, std::string_view key);

// A scalar as a bool, number, text or described enumeration; a number may be written as a text. None when
// it is no such value.
template <class T>
std::optional<T> As(const Json& value) {
    if constexpr (std::is_enum_v<T>) {
        return ParseEnum<T>(Text(value), Case::Ignore);
    } else {
        return internal::Scalar<T>(value);
    }
}
// The same below a key, with a default for what is missing or wrong.
template <class T>
T Get(const JsonObject& in, std::string_view key, T otherwise = T()) {
    const Json* value = Find(in, key);
    return value ? As<T>(*value).value_or(std::move(otherwise)) : otherwise;
}

enum class Presence { Optional, Required };

// One line of a record's table: a key, and the member that takes its value. A member is a scalar as above, or
// a list of them; anything else is read by a function, which throws ParseError for a bad value.
template <class Record>
class JsonField {
public:
    template <class Member>
    JsonField(std::string_view key, Member Record::*member, Presence presence = Presence::Optional)
        : key(key), presence(presence) {
        std::memcpy(mTarget, &member, sizeof member);
        mRead = [](const Json& value, Record& record, const unsigned char* target) {
            Member Record::*place;
            std::memcpy(&place, target, sizeof place);
            internal::ReadMember(value, record.*place);
        };
    }
    JsonField(std::string_view key, void (*read)(const Json&, Record&),
              Presence presence = Presence::Optional)
        : key(key), presence(presence) {
        std::memcpy(mTarget, &read, sizeof read);
        mRead = [](const Json& value, Record& record, const unsigned char* target) {
            void (*call)(const Json&, Record&);
            std::memcpy(&call, target, sizeof call);
            call(value, record);
        };
    }

    void Read(const Json& value, Record& record) const { mRead(value, record, mTarget); }

    const std::string_view key;
    const Presence presence;

private:
    unsigned char mTarget[sizeof(void*)] = {};
    void (*mRead)(const Json& value, Record& record, const unsigned char* target);
};

// Fills a record in the order of its table. A missing key leaves its field as it was. A bad value, or a
// missing required key, ends the reading: what was read stays, and the answer tells that key.
template <class Record, size_t N>
std::optional<ParseError> ReadRecord(const Json& from, Record& record, const JsonField<Record> (&fields)[N]) {
    for (const JsonField<Record>& field : fields) {
        const Json* value = Find(from, field.key);
        if (!value && field.presence == Presence::Optional) continue;
        if (!value) return ParseError{std::string(field.key) + " is missing"};
        try {
            field.Read(*value, record);
        } catch (const ParseError& error) {
            return ParseError{std::string(field.key) + ": " + error.text};
        }
    }
    return std::nullopt;
}

namespace internal {

template <class T>
void ReadMember(const Json& value, T& member) {
    std::optional<T> read = As<T>(value);
    if (!read) throw ParseError{"not a value of its kind: " + Text(value)};
    member = std::move(*read);
}

template <class T>
void ReadMember(const Json& value, std::vector<T>& members) {
    std::vector<T> read(ListSize(value));
    for (size_t i = 0; i < read.size(); ++i) ReadMember(ListItem(value, i), read[i]);
    members = std::move(read);
}

}  // namespace internal

}  // namespace engine
