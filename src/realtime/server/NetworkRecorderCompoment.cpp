/*
 * Keeps a growing list of packets in memory and saves it at intervals. The user events and the
 * incoming messages both end in Record, which stamps them with the simulation time; Update counts
 * down and has the list written out when something new has come. DataPacket defines the file's
 * layout for writing and reading, and the file is just one packet after another, without a header
 * or a count.
 */
#include "realtime/server/NetworkRecorderCompoment.h"

#include "core/ZFileHelper.h"
#include "core/ZLog.h"
#include "engine/Log.h"
#include "netstate/ZSerializeProperties.h"
#include "realtime/network/ZUserInfo.h"

namespace ZNetworkLayer {

// The order of the fields is the file format, so Deserialize must read them in the same order.
void NetworkRecorderCompoment::DataPacket::Serialize(ZMessageBuffer& writer) const {
    writer.Write(static_cast<uint8_t>(Type));
    writer.Write(ConnectionID);
    writer.Write(SimulateTime);
    writer.Write(static_cast<int32_t>(Data.size()));
    writer.WriteBytes(Data);
}

std::optional<NetworkRecorderCompoment::DataPacket> NetworkRecorderCompoment::DataPacket::Deserialize(
    ZMessageBuffer& reader) {
    DataPacket packet;
    packet.Type = static_cast<RecordDataType>(reader.Read<uint8_t>());
    packet.ConnectionID = reader.Read<std::string>();
    packet.SimulateTime = reader.Read<float>();
    // Unsigned, so the one upper bound below is enough to turn down a damaged length. Position
    // counts bits, hence the division by 8.
    const auto size = reader.Read<uint32_t>();
    // Checked before so much memory is taken.
    if (!reader.Ok() || size > reader.Bytes().size() - reader.Position() / 8) return std::nullopt;
    packet.Data.resize(size);
    reader.ReadBytes(packet.Data);
    return packet;
}

// Packets that have not been written yet are dropped here, and the countdown starts anew.
void NetworkRecorderCompoment::Reset(const std::string& fileName) {
    m_RecordData.clear();
    m_SaveTimer.SetCountDown(REPLAY_SAVE_TIMER);
    ReplayName = fileName;
}

void NetworkRecorderCompoment::Update(float dt) {
    if (!Enable) return;
    m_SaveTimer.Update(dt);
    if (!m_SaveTimer.IsJustDone()) return;
    m_SaveTimer.SetCountDown(REPLAY_SAVE_TIMER);
    _FlushToFile();
}

void NetworkRecorderCompoment::HandleApplicationDataMessage(int, ZReceivedMessage& message,
                                                            const std::string& connectionID) {
    Record(RecordDataType::Data, connectionID, message.Bytes());
}

void NetworkRecorderCompoment::RecordUser(RecordDataType type, const ZUserInfo& user) {
    Record(type, user.ID(), {user.Cre().begin(), user.Cre().end()});
}

// The time comes from the same clock that the replay later compares with, so both must run on the
// same scale.
void NetworkRecorderCompoment::Record(RecordDataType type, const std::string& connectionID,
                                      std::vector<uint8_t> data) {
    if (!Enable) return;
    m_RecordData.push_back(
        {type, connectionID, std::move(data), ZSerializeProperties::SimulateTimeDelegate()});
    m_hasNewData = true;
}

void NetworkRecorderCompoment::_FlushToFile() {
    if (m_RecordData.empty() || !m_hasNewData) return;
    std::string path = ReplayName;
    ZCore::ZFileHelper::TranslateFilePath(path);
    ZCore::ZLog::Log(ZCore::ZLog::LOG_WARNING, "[NetworkRecorderCompoment] Flush To File " + path);
    ZMessageBuffer file;
    // The list is not emptied after a writing, so the content is the whole recording since Reset
    // and not just the newest part.
    for (const DataPacket& packet : m_RecordData) packet.Serialize(file);
    const std::string_view content(reinterpret_cast<const char*>(file.Bytes().data()), file.Bytes().size());
    // A failed writing leaves the flag set, so the next countdown tries again even if nothing new
    // has come by then.
    m_hasNewData = !ZCore::ZFileHelper::WriteCompressTextToFile(path, content);
    if (m_hasNewData) engine::LogError("The match could not be written to " + path);
}

}  // namespace ZNetworkLayer
