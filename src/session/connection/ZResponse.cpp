/*
 * Turns the text of an answer into an error number, a message and a shared JSON document, which
 * the other methods then look into without copying, except GetKeyAsDic. Parse comes first, and for
 * one error number it also unpacks a message worded by the server.
 */
#include "session/connection/ZResponse.h"

#include <boost/json.hpp>

namespace ZClientV2 {

namespace {

constexpr int DisplayError = 9999;

}  // namespace

// An "err" that reads as a whole number makes the envelope; "data" and "reason" may both be
// absent.
std::shared_ptr<ZResponse> ZResponse::Parse(std::string_view text) {
    std::optional<engine::Json> answer = engine::ParseJson(text);
    const engine::Json* error = answer ? engine::Find(*answer, "err") : nullptr;
    const std::optional<int> code = error ? engine::ParseNumber<int>(engine::Text(*error)) : std::nullopt;
    if (!code) return nullptr;

    auto response = std::make_shared<ZResponse>();
    response->Error = *code;
    engine::JsonObject& members = answer->as_object();
    if (engine::Json* data = members.if_contains("data")) {
        response->Data = std::make_shared<const engine::Json>(std::move(*data));
    }
    if (const engine::Json* reason = members.if_contains("reason")) {
        response->ErrorMessage = engine::Text(*reason);
    }
    if (response->Error == DisplayError) response->ReadDisplayError();
    return response;
}

ZResponse ZResponse::Missing() {
    ZResponse none;
    none.Error = NoAnswer;
    return none;
}

// The reason is itself JSON here, and its first member counts. {"en":"Closed|Come back later"}
// gives the title "Closed" and the message "Come back later"; without exactly one '|' the whole
// text stays the message and the title is left alone.
void ZResponse::ReadDisplayError() {
    const std::optional<engine::Json> reason = engine::ParseJson(ErrorMessage);
    const engine::JsonObject* members = reason ? reason->if_object() : nullptr;
    if (!members || members->empty() || members->begin()->value().is_null()) return;
    CustomDisplayErrorMessage = engine::Text(members->begin()->value());
    hasCustomDisplayError = true;
    const std::vector<std::string_view> parts = engine::Split(CustomDisplayErrorMessage, '|');
    if (parts.size() != 2) return;
    // Both parts are views into CustomDisplayErrorMessage, so the title is copied out before that
    // text is replaced.
    CustomDisplayErrorTitle = parts[0];
    CustomDisplayErrorMessage = std::string(parts[1]);
}

const engine::JsonObject* ZResponse::DecodeDataAsDic() const { return Data ? Data->if_object() : nullptr; }

// The result points into Data and must not outlive it.
const engine::Json* ZResponse::ProfileDocument() const {
    const engine::Json* profile = Data ? engine::Find(*Data, "profile") : nullptr;
    const engine::Json* document = profile ? engine::Find(*profile, "m_Data") : nullptr;
    return document && document->is_object() ? document : nullptr;
}

const engine::Json* ZResponse::ProfilePart(std::string_view key) const {
    const engine::Json* document = ProfileDocument();
    return document ? engine::Find(*document, key) : nullptr;
}

const engine::JsonArray* ZResponse::DecodeDataAsList() const { return Data ? Data->if_array() : nullptr; }

engine::JsonObject ZResponse::GetKeyAsDic(const engine::JsonObject& map, std::string_view key) {
    const engine::Json* value = map.if_contains(key);
    return value && value->is_object() ? value->get_object() : engine::JsonObject();
}

}  // namespace ZClientV2
