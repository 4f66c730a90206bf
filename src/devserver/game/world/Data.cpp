/*
 * Reads JSON through plain pointers and changes JSON objects in place. The readers turn a missing
 * value or one of another kind into an empty result, while NumberIn refuses it. Items gives
 * pointers into the same array and copies nothing, so the JSON has to outlive them. The writing
 * helpers make what they do not find, except BringForward, which leaves missing keys missing.
 */
#include "devserver/game/world/Data.h"

#include "devserver/Refusal.h"

#include <boost/json.hpp>

namespace devserver {

namespace {

// Goes down through objects and arrays to the whole numbers. With now 1000 and by 300, 1500
// becomes 1200, while 1000 itself and texts stay as they are.
void BringForward(engine::Json& place, int64_t now, int64_t by) {
    if (place.is_object()) {
        for (auto& [key, value] : place.get_object()) BringForward(value, now, by);
    } else if (place.is_array()) {
        for (engine::Json& entry : place.get_array()) BringForward(entry, now, by);
    } else if (place.is_int64() && place.get_int64() > now) {
        place = place.get_int64() - by;
    }
}

}  // namespace

std::string Data::Text() const {
    std::string text = mValue ? engine::Text(*mValue) : "";
    return text == "null" ? "" : text;
}

std::vector<std::string> Data::Pieces(char separator) const {
    // Split gives views into this text, so it needs a name and has to live until the loop ends.
    const std::string text = Text();
    std::vector<std::string> pieces;
    for (const std::string_view piece : engine::Split(text, separator)) {
        if (!piece.empty()) pieces.emplace_back(piece);
    }
    return pieces;
}

std::vector<Data> Data::Items() const {
    if (!mValue || !mValue->is_array()) return {};
    return std::vector<Data>(mValue->get_array().begin(), mValue->get_array().end());
}

std::vector<std::pair<std::string, Data>> Data::Members() const {
    std::vector<std::pair<std::string, Data>> members;
    if (!mValue) return members;
    for (const auto& [key, value] : engine::Members(*mValue)) members.emplace_back(key, value);
    return members;
}

int Data::NumberIn(int lowest, int highest) const {
    const std::optional<int> number = mValue ? engine::As<int>(*mValue) : std::nullopt;
    Require(number && *number >= lowest && *number <= highest,
            "The game has sent a number that makes no sense.");
    return *number;
}

engine::JsonObject ReadObject(std::string_view text) {
    std::optional<engine::Json> read = engine::ParseJson(text);
    return read && read->is_object() ? std::move(read->get_object()) : engine::JsonObject();
}

engine::JsonObject& ObjectAt(engine::JsonObject& in, std::string_view key) {
    // The index makes a null for a missing key. A value of another kind is replaced, and its
    // content is lost.
    engine::Json& value = in[key];
    return value.is_object() ? value.get_object() : value.emplace_object();
}

engine::JsonArray& ListAt(engine::JsonObject& in, std::string_view key) {
    engine::Json& value = in[key];
    return value.is_array() ? value.get_array() : value.emplace_array();
}

void Increase(engine::JsonObject& in, std::string_view key, int64_t amount) {
    // The sum is taken in 64 bits and then clamped: 3 with an amount of -5 becomes 0.
    const int64_t sum = engine::Get<int>(in, key) + amount;
    in[key] = std::clamp<int64_t>(sum, 0, std::numeric_limits<int>::max());
}

void BringForward(engine::JsonObject& in, std::initializer_list<std::string_view> keys, int64_t now,
                  int64_t by) {
    for (const std::string_view key : keys) {
        if (engine::Json* value = in.if_contains(key)) BringForward(*value, now, by);
    }
}

}  // namespace devserver
