/*
 * Reads a recording into memory and feeds its packets to the game server in their recorded order.
 * Load unpacks the file, then Update compares the simulation clock with the next packet's time and
 * hands it on once that has passed. An index marks the next packet, and the replay is over when it
 * reaches the end of the list.
 */
#include "realtime/server/NetworkReplayCompoment.h"

#include "core/ZFileHelper.h"
#include "core/ZLog.h"
#include "netstate/ZSerializeProperties.h"
#include "realtime/server/ZBaseGameServer.h"

namespace ZNetworkLayer {

using ZCore::ZLog::Log;
using DataPacket = NetworkRecorderCompoment::DataPacket;
using Type = NetworkRecorderCompoment::RecordDataType;

bool NetworkReplayCompoment::Load(const std::string& fileName) {
    std::string path = fileName;
    ZCore::ZFileHelper::TranslateFilePath(path);
    Log(ZCore::ZLog::LOG_WARNING, "[NetworkReplayCompoment] ReadFile " + path);
    // Set before the file is read, so playing starts at the first packet held even when the load
    // fails.
    m_DataIndex = 0;
    const std::optional<std::string> content = ZCore::ZFileHelper::ReadCompressTextFromFile(path);
    if (!content) return false;

    ZMessageBuffer file(std::vector<uint8_t>(content->begin(), content->end()));
    while (file.Position() < file.BitCount()) {
        std::optional<DataPacket> packet = DataPacket::Deserialize(file);
        if (!packet) return false;
        m_Data.push_back(std::move(*packet));
    }
    Log(ZCore::ZLog::LOG_WARNING, "[NetworkReplayCompoment] LoadReplayFile {0}", m_Data.size());
    return true;
}

void NetworkReplayCompoment::Update(float) {
    if (!Enable || IsReplayEnd()) return;
    // A packet waits until the clock is past its time, not just equal to it. Three packets of the
    // same time take three updates.
    if (ZSerializeProperties::SimulateTimeDelegate() <= m_Data[m_DataIndex].SimulateTime) return;
    // The index moves on before the packet is handled, so IsReplayEnd is already true while the
    // last one is being played.
    _ProcessReplay(m_Data[m_DataIndex++]);
    Log(ZCore::ZLog::LOG_FUNCTION, "[NetworkReplayCompoment] Msg At{0}", m_DataIndex);
}

// The server must be set before the first packet is due. Deserialize does not check the type byte,
// so a value outside the enum gets here, matches no case and is passed over.
void NetworkReplayCompoment::_ProcessReplay(const DataPacket& packet) {
    switch (packet.Type) {
        case Type::UserConnect: return m_GameServer->UserConnectReplay(packet.ConnectionID, "");
        case Type::UserDisconnect: return m_GameServer->UserDisconnectReplay(packet.ConnectionID, "");
        case Type::UserReconnect: return m_GameServer->UserReconnectReplay(packet.ConnectionID, "");
        case Type::Data: return m_GameServer->AddReplayData(packet.Data, packet.ConnectionID);
        case Type::None: return;
    }
}

}  // namespace ZNetworkLayer
