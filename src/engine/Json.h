#pragma once

#include "engine/Enum.h"

#include <boost/json/fwd.hpp>

#include <cstring>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// JSON as the game reads and writes it. Objects keep their order. This header is enough for reading; only
// sources that build a value include <boost/json.hpp>.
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
// A value that can be kept without knowing its type: parsed (none when the text is no JSON), or copied.
using SharedJson = std::shared_ptr<const Json>;
SharedJson ParseShared(std::string_view text, std::string* why = nullptr,
                       JsonComments comments = JsonComments::Refuse);
SharedJson Share(const Json& value);
// Without blanks, and without exponents.
std::string WriteJson(const Json& value);

// The text form of any scalar: digits, "True", the text itself; "" for null, the JSON text of lists and
// objects.
std::string Text(const Json& value);

bool IsNull(const Json& value);
bool IsText(const Json& value);
bool IsList(const Json& value);
bool IsObject(const Json& value);

// The items of a list: `for (const Json& item : Items(list))`. Anything else has none.
std::vector<std::reference_wrapper<const Json>> Items(const Json& list);

struct JsonMember {
    std::string_view key;
    const Json& value;
};
// The members of an object, in their order: `for (auto [key, value] : Members(object))`. Anything else has
// none.
std::vector<JsonMember> Members(const Json& object);

namespace internal {
// For bool, the integers, float, double and std::string.
template <class T>
std::optional<T> Scalar(const Json& value);
// Throws ParseError: "not <what>: <value>".
[[noreturn]] void Refuse(std::string_view what, const Json& value);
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
template <class T, class In>
T Get(const In& in, std::string_view key, T otherwise = T()) {
    const Json* value = Find(in, key);
    return value ? As<T>(*value).value_or(std::move(otherwise)) : otherwise;
}

// Reads a value into a variable of its kind, and throws ParseError when it is of another. The kinds are the
// scalars above, SharedJson, records (whatever has `std::optional<ParseError> LoadJSON(const Json&)`), and
// vectors, maps, optionals and shared pointers of these. Records are filled in place, lists and maps are
// replaced.
template <class T>
void ReadValue(const Json& value, T& into);
template <class T>
void ReadValue(const Json& value, std::vector<T>& into);
template <class Key, class T, class Order>
void ReadValue(const Json& value, std::map<Key, T, Order>& into);
template <class T>
void ReadValue(const Json& value, std::optional<T>& into);
template <class T>
void ReadValue(const Json& value, std::shared_ptr<T>& into);
inline void ReadValue(const Json& value, SharedJson& into) { into = Share(value); }

enum class Presence { Optional, Required };

// One line of a record's table: a key, and the member that takes its value. What ReadValue does not
// know is read by a function, which throws ParseError for a bad value.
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
            ReadValue(value, record.*place);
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

    // Takes its key from an object; tells when the value is bad, or required and missing.
    std::optional<ParseError> ReadFrom(const Json& object, Record& record) const {
        const Json* value = Find(object, key);
        if (!value && presence == Presence::Optional) return std::nullopt;
        if (!value) return ParseError{std::string(key) + " is missing"};
        try {
            mRead(*value, record, mTarget);
        } catch (const ParseError& error) {
            return ParseError{std::string(key) + ": " + error.text};
        }
        return std::nullopt;
    }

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
        if (std::optional<ParseError> error = field.ReadFrom(from, record)) return error;
    }
    return std::nullopt;
}

// The same for documents in which a bad value costs only its own key: reads on, and tells all that were bad.
template <class Record, size_t N>
std::vector<ParseError> ReadEachKey(const Json& from, Record& record, const JsonField<Record> (&fields)[N]) {
    std::vector<ParseError> errors;
    for (const JsonField<Record>& field : fields) {
        if (std::optional<ParseError> error = field.ReadFrom(from, record))
            errors.push_back(std::move(*error));
    }
    return errors;
}

template <class T>
void ReadValue(const Json& value, T& into) {
    if constexpr (requires { into.LoadJSON(value); }) {
        if (!IsObject(value)) internal::Refuse("an object", value);
        if (std::optional<ParseError> error = into.LoadJSON(value)) throw *error;
    } else {
        std::optional<T> read = As<T>(value);
        if (!read) internal::Refuse("a value of its kind", value);
        into = std::move(*read);
    }
}

template <class T>
void ReadValue(const Json& value, std::vector<T>& into) {
    if (!IsList(value)) internal::Refuse("a list", value);
    std::vector<T> read;
    for (const Json& item : Items(value)) {
        T one{};
        ReadValue(item, one);
        read.push_back(std::move(one));
    }
    into = std::move(read);
}

template <class Key, class T, class Order>
void ReadValue(const Json& value, std::map<Key, T, Order>& into) {
    if (!IsObject(value)) internal::Refuse("an object", value);
    std::map<Key, T, Order> read;
    for (const auto& [text, member] : Members(value)) {
        std::optional<Key> key;
        if constexpr (std::is_enum_v<Key>) {
            key = ParseEnum<Key>(text, Case::Ignore);
        } else if constexpr (std::is_integral_v<Key>) {
            key = ParseNumber<Key>(text);
        } else {
            key.emplace(text);
        }
        if (!key) throw ParseError{"not a key of its kind: " + std::string(text)};
        ReadValue(member, read[*key]);
    }
    into = std::move(read);
}

template <class T>
void ReadValue(const Json& value, std::optional<T>& into) {
    if (IsNull(value)) return into.reset();
    T read = into.value_or(T{});
    ReadValue(value, read);
    into = std::move(read);
}

template <class T>
void ReadValue(const Json& value, std::shared_ptr<T>& into) {
    std::shared_ptr<T> read = into ? into : std::make_shared<T>();
    ReadValue(value, *read);
    into = std::move(read);
}

}  // namespace engine
