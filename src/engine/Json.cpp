/*
 * Parses, writes and queries JSON on top of Boost.JSON. ParseJson turns text into a value or a
 * reason with its line, and WriteJson walks a value recursively and appends to one string. Text
 * gives the plain form of a scalar and falls back on WriteJson for lists and objects, while the
 * writer uses Text for its numbers. The Scalar conversions and Refuse serve the typed reading
 * templates of the header.
 */
#include "engine/Json.h"

#include <boost/json.hpp>

namespace engine {

namespace {

// The parser reports deeper input as an error, which also bounds the recursion of WriteValue for
// parsed values.
constexpr size_t DeepestNesting = 64;

std::string PlaceOf(std::string_view text, size_t at) {
    const std::string_view before = text.substr(0, std::min(at, text.size()));
    return "line " + std::to_string(1 + std::count(before.begin(), before.end(), '\n'));
}

void WriteValue(const Json& value, std::string& out);

// The library adds the quotes and escapes.
void WriteText(std::string_view text, std::string& out) { out += boost::json::serialize(text); }

void WriteList(const JsonArray& list, std::string& out) {
    out += '[';
    for (size_t i = 0; i < list.size(); ++i) {
        if (i) out += ',';
        WriteValue(list[i], out);
    }
    out += ']';
}

void WriteObject(const JsonObject& object, std::string& out) {
    out += '{';
    bool first = true;
    for (const auto& [key, value] : object) {
        if (!first) out += ',';
        first = false;
        WriteText(key, out);
        out += ':';
        WriteValue(value, out);
    }
    out += '}';
}

void WriteValue(const Json& value, std::string& out) {
    switch (value.kind()) {
        case boost::json::kind::null: out += "null"; break;
        case boost::json::kind::bool_: out += value.get_bool() ? "true" : "false"; break;
        case boost::json::kind::string: WriteText(value.get_string(), out); break;
        case boost::json::kind::array: WriteList(value.get_array(), out); break;
        case boost::json::kind::object: WriteObject(value.get_object(), out); break;
        // Only numbers come here, and Text does not call back into the writer for them. JSON has
        // no form for infinity or NaN, so they become null.
        default: out += std::isfinite(value.to_number<double>()) ? Text(value) : "null"; break;
    }
}

}  // namespace

std::optional<Json> ParseJson(std::string_view text, std::string* why, JsonComments comments) {
    const boost::json::parse_options options{.max_depth = DeepestNesting,
                                             .allow_comments = comments == JsonComments::Allow,
                                             .allow_trailing_commas = comments == JsonComments::Allow};
    // Some editors begin every file with this mark.
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    boost::json::parser parser({}, options);
    boost::json::error_code error;
    // Stops after the first complete value and tells how far it came. The check below therefore
    // has to look at the rest: blanks may follow, but in "1 2" the second number is an error.
    const size_t read = parser.write_some(text, error);
    if (!error && read < text.size() && !Trim(text.substr(read)).empty()) {
        error = boost::json::error::extra_data;
    }
    if (!error) return parser.release();
    if (why) *why = PlaceOf(text, read) + ": " + error.message();
    return std::nullopt;
}

SharedJson ParseShared(std::string_view text, std::string* why, JsonComments comments) {
    std::optional<Json> value = ParseJson(text, why, comments);
    // Text that fails to parse gives a null pointer, whereas the JSON text null gives a pointer to
    // a null value.
    return value ? std::make_shared<const Json>(std::move(*value)) : nullptr;
}

// Copies the whole value, so the result does not depend on the life of the source.
SharedJson Share(const Json& value) { return std::make_shared<const Json>(value); }

std::string WriteJson(const Json& value) {
    std::string out;
    WriteValue(value, out);
    return out;
}

std::string Text(const Json& value) {
    switch (value.kind()) {
        case boost::json::kind::null: return "";
        case boost::json::kind::bool_: return ToText(value.get_bool());
        // The bare characters, without the quotes and escapes that WriteJson would give.
        case boost::json::kind::string: return std::string(value.get_string());
        case boost::json::kind::int64: return ToText(value.get_int64());
        case boost::json::kind::uint64: return ToText(value.get_uint64());
        case boost::json::kind::double_: return ToExactText(value.get_double());
        default: return WriteJson(value);
    }
}

bool IsNull(const Json& value) { return value.is_null(); }
bool IsText(const Json& value) { return value.is_string(); }
bool IsList(const Json& value) { return value.is_array(); }
bool IsObject(const Json& value) { return value.is_object(); }

// The references point into the list, which must outlive them and stay unchanged meanwhile.
std::vector<std::reference_wrapper<const Json>> Items(const Json& list) {
    if (!list.is_array()) return {};
    return {list.get_array().begin(), list.get_array().end()};
}

std::vector<JsonMember> Members(const Json& object) {
    std::vector<JsonMember> members;
    if (!object.is_object()) return members;
    members.reserve(object.get_object().size());
    // Key and value both refer into the object, so the members are valid only as long as it is.
    for (const auto& member : object.get_object()) members.push_back({member.key(), member.value()});
    return members;
}

// The pointer leads into the given value. A key that holds null is found and gives a pointer to
// that null, not nullptr.
const Json* Find(const Json& in, std::string_view key) {
    const JsonObject* object = in.if_object();
    return object ? object->if_contains(key) : nullptr;
}

const Json* Find(const JsonObject& in, std::string_view key) { return in.if_contains(key); }

namespace internal {

// Converts without throwing for a wrong kind: the caller gets none, and As, Get and ReadValue
// decide what that means.
template <class T>
std::optional<T> Scalar(const Json& value) {
    if constexpr (std::is_same_v<T, std::string>) {
        // Null, lists and objects are no text here, although Text itself has a form for them.
        if (value.is_null() || value.is_structured()) return std::nullopt;
        return Text(value);
    } else if constexpr (std::is_same_v<T, bool>) {
        if (value.is_bool()) return value.get_bool();
        return value.is_string() ? ParseBool(value.get_string()) : std::nullopt;
    } else if constexpr (std::is_floating_point_v<T>) {
        if (value.is_number()) return static_cast<T>(value.to_number<double>());
        return value.is_string() ? ParseNumber<T>(value.get_string()) : std::nullopt;
    } else {
        // The short way for whole numbers that fit. Others go through their text, so 300 for an
        // int8_t reaches ParseNumber as "300", just as a quoted "300" does.
        if (value.is_int64() && std::in_range<T>(value.get_int64())) return static_cast<T>(value.get_int64());
        if (!value.is_number() && !value.is_string()) return std::nullopt;
        return ParseNumber<T>(Text(value));
    }
}

// The header only declares the template, so a type can be read elsewhere only if it is listed
// here.
template std::optional<bool> Scalar(const Json&);
template std::optional<int8_t> Scalar(const Json&);
template std::optional<uint8_t> Scalar(const Json&);
template std::optional<int16_t> Scalar(const Json&);
template std::optional<uint16_t> Scalar(const Json&);
template std::optional<int32_t> Scalar(const Json&);
template std::optional<uint32_t> Scalar(const Json&);
template std::optional<int64_t> Scalar(const Json&);
template std::optional<uint64_t> Scalar(const Json&);
template std::optional<float> Scalar(const Json&);
template std::optional<double> Scalar(const Json&);
template std::optional<std::string> Scalar(const Json&);

void Refuse(std::string_view what, const Json& value) {
    constexpr int LongestQuote = 80;
    // Quotes a shortened value to keep the message readable. JsonField catches the error and puts
    // its key in front, as in "size: not a list: 5".
    throw ParseError{Format("not {0}: {1}", what, Cut16(Text(value), LongestQuote))};
}

}  // namespace internal

}  // namespace engine
