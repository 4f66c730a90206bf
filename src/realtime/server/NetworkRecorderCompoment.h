#pragma once

#include "core/ZTimer.h"
#include "realtime/network/BaseCompoment.h"
#include "realtime/network/ZReceivedMessage.h"

namespace ZNetworkLayer {

class ZUserInfo;

// Records a match as its server gets it: who came and went, and every message of the battle. Now and then it
// writes all of it to a file in the persistent folder.
class NetworkRecorderCompoment final : public BaseCompoment {
public:
    enum class RecordDataType : uint8_t { None, UserConnect, UserDisconnect, UserReconnect, Data };

    // One thing that happened.
    struct DataPacket {
        void Serialize(ZMessageBuffer& writer) const;
        // None when the rest is no packet.
        static std::optional<DataPacket> Deserialize(ZMessageBuffer& reader);

        RecordDataType Type = RecordDataType::None;
        std::string ConnectionID;
        std::vector<uint8_t> Data;  // the message, or the player's credential
        float SimulateTime = 0;     // in milliseconds
    };

    // Seconds between two writings.
    static constexpr float REPLAY_SAVE_TIMER = 60;

    explicit NetworkRecorderCompoment(bool enable) : Enable(enable) { Reset("defaultFile.replay"); }
    // Begins a new recording.
    void Reset(const std::string& fileName);

    void Update(float dt) override;
    void HandleApplicationDataMessage(int header, ZReceivedMessage& message,
                                      const std::string& connectionID) override;
    void OnUserConnect(const ZUserInfo& user) { RecordUser(RecordDataType::UserConnect, user); }
    void OnUserReconnect(const ZUserInfo& user) { RecordUser(RecordDataType::UserReconnect, user); }
    void OnUserDisconnect(const ZUserInfo& user) { RecordUser(RecordDataType::UserDisconnect, user); }

    bool Enable;
    std::string ReplayName;

private:
    void RecordUser(RecordDataType type, const ZUserInfo& user);
    void Record(RecordDataType type, const std::string& connectionID, std::vector<uint8_t> data);
    void _FlushToFile();

    std::vector<DataPacket> m_RecordData;
    ZCore::ZTimer m_SaveTimer;
    bool m_hasNewData = false;
};

}  // namespace ZNetworkLayer
