/*
 * Translates between websocket frames and packets by means of one table of number prefixes, which
 * reading and writing share. Parse finds the prefix, then reads the rest as JSON, with events
 * taking the extra step through ParseEvent. The Write functions put the prefix before the JSON
 * text, and WriteEvent builds the list that ParseEvent expects.
 */
#include "core/web/SocketIOPacket.h"

#include <boost/json.hpp>

namespace {

using Kind = SocketIOPacket::Kind;

struct Prefix {
    Kind kind;
    std::string_view digits;
};

// No entry is the beginning of another, so their order does not matter. A frame such as "43[]"
// matches none and ends as Other.
constexpr Prefix Prefixes[] = {
    {Kind::Open, "0"},     {Kind::Close, "1"},       {Kind::Ping, "2"},   {Kind::Pong, "3"},
    {Kind::Connect, "40"}, {Kind::Disconnect, "41"}, {Kind::Event, "42"}, {Kind::Error, "44"},
};

// A list of the name and the arguments, perhaps behind the number of an acknowledgement.
SocketIOPacket ParseEvent(std::string_view text) {
    // From 17["say","hi"] this leaves ["say","hi"]. A text of nothing but digits becomes empty
    // instead of running past its end.
    text.remove_prefix(std::min(text.find_first_not_of("0123456789"), text.size()));
    const engine::SharedJson list = engine::ParseShared(text);
    const engine::JsonArray* items = list ? list->if_array() : nullptr;
    if (!items || items->empty() || !items->front().is_string()) return {};
    // Arguments after the first are dropped, and an event without any has a null argument.
    return {Kind::Event, engine::Text(items->front()),
            items->size() > 1 ? engine::Share(items->at(1)) : nullptr};
}

}  // namespace

SocketIOPacket SocketIOPacket::Parse(std::string_view frame) {
    for (const Prefix& prefix : Prefixes) {
        if (!frame.starts_with(prefix.digits)) continue;
        const std::string_view rest = frame.substr(prefix.digits.size());
        // A slash here begins the name of another namespace, so the frame is left as Other.
        if (rest.starts_with('/')) break;
        if (prefix.kind == Kind::Event) return ParseEvent(rest);
        return {.kind = prefix.kind, .argument = engine::ParseShared(rest)};
    }
    return {};
}

std::string SocketIOPacket::Write(Kind kind) {
    // Other has no entry in the table and is written as an empty prefix.
    const Prefix* prefix = std::ranges::find(Prefixes, kind, &Prefix::kind);
    return std::string(prefix == std::end(Prefixes) ? "" : prefix->digits);
}

std::string SocketIOPacket::Write(Kind kind, const engine::Json& value) {
    return Write(kind) + engine::WriteJson(value);
}

std::string SocketIOPacket::WriteEvent(std::string_view name, const engine::Json& argument) {
    return Write(Kind::Event, engine::JsonArray{name, argument});
}
