/*
 * Takes a chat message, a channel byte and then text, and sends the text out again to everybody or
 * to the sender's team. The room is looked up at the server for each message. The team's way leads
 * from the connection ID to the user, his team and its connections, and ends with a log entry at
 * the first of these that is missing.
 */
#include "realtime/server/ChatComponent.h"

#include "core/ZLog.h"
#include "realtime/server/GameRoomCompoment.h"
#include "realtime/server/ZBaseGameServer.h"

namespace ZNetworkLayer {

using ZCore::ZLog::Log;
using ZCore::ZLog::LOG_FUNCTION;

namespace {

ZMessageBuffer Said(ChatChannel channel, const std::string& text) {
    ZMessageBuffer message = CreateMessage(CommonMessageHeader::ChatOutgoing);
    message.Write(static_cast<uint8_t>(channel));
    message.Write(text);
    return message;
}

}  // namespace

void ChatComponent::HandleApplicationDataMessage(int header, ZReceivedMessage& message,
                                                 const std::string& connectionID) {
    if (!IsMessageHeaderValid(header)) return;
    // Any byte may arrive here. One that is neither channel matches no branch below, so the
    // message is dropped.
    const auto channel = static_cast<ChatChannel>(message.Read<uint8_t>());
    const auto text = message.Read<std::string>();
    if (!message.Ok()) return;
    if (channel == ChatChannel::Global) _ChatGlobal(text);
    if (channel == ChatChannel::Team) _ChatTeam(connectionID, text);
}

void ChatComponent::_ChatGlobal(const std::string& text) {
    if (!dynamic_cast<GameRoomCompoment*>(m_Server.GetComponent("GameRoom"))) {
        return Log(LOG_FUNCTION, "[ChatComponent] _ChatGlobal Error 0");
    }
    ZMessageBuffer message = Said(ChatChannel::Global, text);
    m_Server.SendMessageToAll(message, MessageChannel::Chat);
}

void ChatComponent::_ChatTeam(const std::string& connectionID, const std::string& text) {
    auto* const room = dynamic_cast<GameRoomCompoment*>(m_Server.GetComponent("GameRoom"));
    if (!room) return Log(LOG_FUNCTION, "[ChatComponent] _ChatTeam Error 0");
    const ZUser sender = room->GetUserWithConnectionID(connectionID);
    if (!sender) return Log(LOG_FUNCTION, "[ChatComponent] _ChatTeam Error 1");
    const ZTeamInfo* const team = room->GetTeam(*sender);
    if (!team) return Log(LOG_FUNCTION, "[ChatComponent] _ChatTeam Error 2");
    // The list is kept between messages to reuse its memory. It must be emptied first, because
    // GetTeamConnectionList only appends.
    m_TmpList.clear();
    // Nobody is excluded, so a sender listed in the team gets his own words back.
    team->GetTeamConnectionList(m_TmpList);
    ZMessageBuffer message = Said(ChatChannel::Team, text);
    m_Server.SendMessageToListConnection(m_TmpList, message, MessageChannel::Chat);
}

}  // namespace ZNetworkLayer
