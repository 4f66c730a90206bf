#pragma once

#include "core/ZTimer.h"
#include "core/web/ZHttpService.h"
#include "realtime/network/BaseCompoment.h"

#include <boost/json/fwd.hpp>

namespace ZNetworkLayer {

class ZBaseGameServer;

// Ties a room that runs as a program of its own to the master who started it: it takes the room's settings
// from the command line, tells the master now and then that the room still stands, and notices when nobody
// has been there for long.
class ZServerComunicateCompoment final : public BaseCompoment {
public:
    // Both times are in seconds. The server must outlive it.
    ZServerComunicateCompoment(ZBaseGameServer& server, int keepAlliveInterval, int maximumIdleTime);
    ~ZServerComunicateCompoment() override;

    // "-roomid 7 -startuplink http://...": see the fields below. False when an option has no value, or a
    // wrong one.
    bool ParseCommandline(std::string_view commandline);

    // What the master is told of the room.
    void SetRoomInfo(const std::string& key, const boost::json::value& value);
    std::string SerializeRoomInfo();
    void SendStartupInfo();

    void Update(float dt) override;

    std::string GameName;        // "-gamename"
    std::string RoomID;          // "-roomid"; without one the master is told nothing
    std::string ExternalIP;      // "-externalip"
    std::string KeepAlliveLink;  // "-keepallivelink"
    std::string StartupLink;     // "-startuplink"
    int LogLevel = 0;            // "-loglevel"
    int KeepAlliveInterval;
    int MaximumIdleTime;
    // Nobody has been there for the idle time: the host should end the room.
    bool NeedQuit = false;

private:
    void Post(const std::string& url, ZClientV2::ZHttpService::HTTPCallback callback);
    void _StartupCallback(int code, const std::string& answer, const std::shared_ptr<void>&);

    ZBaseGameServer& m_Server;
    ZCore::ZTimer m_KeepAlliveTimer;
    ZCore::ZTimer m_ExitTimer;
    std::unique_ptr<boost::json::object> RoomInfo;
    std::string m_SerializeRoomInfo;
    bool m_HasDataChanged = false;
};

}  // namespace ZNetworkLayer
