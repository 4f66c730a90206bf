#pragma once

#include "realtime/server/NetworkRecorderCompoment.h"

namespace ZNetworkLayer {

class ZBaseGameServer;

// Plays a recorded match into a server, by the clock of the battle.
class NetworkReplayCompoment final : public BaseCompoment {
public:
    explicit NetworkReplayCompoment(bool enable) : Enable(enable) {}

    // The server must outlive it.
    void SetGameServer(ZBaseGameServer* server) { m_GameServer = server; }
    // From the persistent folder, behind what it holds already. False when the file is missing or damaged;
    // what came before the damage is kept.
    bool Load(const std::string& fileName);
    bool IsReplayEnd() const { return m_DataIndex == m_Data.size(); }
    // Plays one packet at most.
    void Update(float dt) override;

    bool Enable;

private:
    void _ProcessReplay(const NetworkRecorderCompoment::DataPacket& packet);

    std::vector<NetworkRecorderCompoment::DataPacket> m_Data;
    ZBaseGameServer* m_GameServer = nullptr;
    size_t m_DataIndex = 0;
};

}  // namespace ZNetworkLayer
