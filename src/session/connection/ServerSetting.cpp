/*
 * An address is taken apart from its ends: the protocol before "://", one closing slash, the port
 * behind the last colon, and what remains must be a host. Chosen prefers the environment variable;
 * a text that Parse turns down is logged, and the address of the build is used.
 */
#include "session/connection/ServerSetting.h"

#include "engine/Log.h"
#include "engine/Text.h"
#include "session/BuildConfig.h"

#include <cstdlib>

namespace {

bool IsThisMachine(std::string_view host) {
    // Without this test a name such as "127.example.net" would count as this machine and be asked
    // over http.
    const bool isNumber = host.find_first_not_of("0123456789.") == host.npos;
    return host == "localhost" || host == "[::1]" || (isNumber && host.starts_with("127."));
}

bool IsHost(std::string_view host) {
    // Unsigned, because std::isalnum is undefined for negative values.
    const auto isAllowed = [](unsigned char letter) {
        constexpr std::string_view Signs = "-.:[]";
        return std::isalnum(letter) || Signs.find(static_cast<char>(letter)) != Signs.npos;
    };
    return !host.empty() && std::ranges::all_of(host, isAllowed);
}

}  // namespace

std::optional<ServerSetting> ServerSetting::Parse(std::string_view text) {
    ServerSetting setting;
    const size_t slashes = text.find("://");
    if (slashes != text.npos) {
        setting.protocol = engine::ToLower(text.substr(0, slashes));
        text.remove_prefix(slashes + 3);
    }
    if (text.ends_with('/')) text.remove_suffix(1);
    const size_t colon = text.rfind(':');
    // A bracket behind the last colon means that the colon belongs to an IPv6 address: "[::1]" has
    // no port, "[::1]:8080" has 8080.
    if (colon != text.npos && text.find(']', colon) == text.npos) {
        setting.port = text.substr(colon + 1);
        text = text.substr(0, colon);
        if (!engine::ParseNumber<uint16_t>(setting.port)) return std::nullopt;
    }
    setting.host = text;
    // This has to wait until the port is cut off: "localhost:8080" is then known as "localhost"
    // and gets http.
    if (setting.protocol.empty()) setting.protocol = IsThisMachine(setting.host) ? "http" : "https";
    const bool isWeb = setting.protocol == "http" || setting.protocol == "https";
    return isWeb && IsHost(setting.host) ? std::optional(setting) : std::nullopt;
}

ServerSetting ServerSetting::Chosen() {
    if (const char* named = std::getenv("VORN_SERVER")) {
        if (std::optional<ServerSetting> setting = Parse(named)) return *setting;
        engine::LogError(std::string("VORN_SERVER names no server: ") + named);
    }
    return {std::string(_BuildConfig::FRONT_END_PROTOCOL), std::string(_BuildConfig::BASE_ADDRESS),
            std::string(_BuildConfig::FRONT_END_PORT)};
}
