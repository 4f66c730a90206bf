#pragma once

#include "realtime/network/BaseCompoment.h"
#include "realtime/network/RoomTypes.h"
#include "realtime/network/ZReceivedMessage.h"

namespace ZNetworkLayer {

class ZBaseGameServer;

// Passes on what players say: to everybody, or to their team. Nobody is told who said it.
class ChatComponent final : public BaseCompoment {
public:
    using EChatChannel = ChatChannel;

    // The server must outlive it, and know the room as its "GameRoom".
    explicit ChatComponent(ZBaseGameServer& server) : m_Server(server) {}

    static bool IsMessageHeaderValid(int header) {
        return header == static_cast<int>(CommonMessageHeader::ChatInComing);
    }
    void HandleApplicationDataMessage(int header, ZReceivedMessage& message,
                                      const std::string& connectionID) override;

private:
    void _ChatGlobal(const std::string& text);
    void _ChatTeam(const std::string& connectionID, const std::string& text);

    ZBaseGameServer& m_Server;
    std::vector<ZConnection> m_TmpList;
};

}  // namespace ZNetworkLayer
