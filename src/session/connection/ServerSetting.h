#pragma once

#include <optional>
#include <string>
#include <string_view>

// Where a server is.
struct ServerSetting {
    std::string protocol;  // "https"
    std::string host;
    std::string port;  // "" for the protocol's own

    std::string Address() const { return port.empty() ? host : host + ":" + port; }

    // "https://play.example.net:42344". Without a protocol only this machine is asked in clear. None when it
    // names no web server.
    static std::optional<ServerSetting> Parse(std::string_view text);
    // The one that VORN_SERVER names, or that of this build.
    static ServerSetting Chosen();
};
