#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>

namespace devserver {

class World;

// The game server for one machine. It runs beside its caller, for as long as this object lives.
class DevServer {
public:
    // Keeps its players in `folder` and listens on loopback only; port 0 takes any free one. None, with a
    // line in the log, when it cannot have either: another server may have the folder.
    static std::unique_ptr<DevServer> Start(const std::filesystem::path& folder, uint16_t port = 0);
    virtual ~DevServer() = default;

    // "http://127.0.0.1:40123"
    virtual const std::string& Address() const = 0;
    // Its players and its clock, for tests.
    virtual World& GameWorld() = 0;
};

}  // namespace devserver
