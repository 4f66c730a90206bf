#pragma once

#include "engine/Json.h"
#include "session/library/ConnectionFollower.h"

namespace ZClientV2 {

// Messages between players. The new ones are fetched whenever somebody logs in.
class ZMessage final : public ConnectionFollower {
public:
    enum class ZMessageState { None, Ready, WaitingRequest };
    enum class ZMessageStatus { New = 1, Read = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(ZMessageStatus, New, Read)

    struct MessageData {
        std::string ToString() const;

        std::string MessageID;
        engine::SharedJson Body;  // an object, or none
        std::string Tag;
        ZMessageStatus Status = ZMessageStatus::New;
        std::string CreateDate;
        std::string FromJID;  // the sender's user ID
    };

    ZMessage() : ConnectionFollower("[ZMessage]") {}
    static ZMessage* GetInstance();

    // Asks for the list, also while an earlier question is under way.
    void Refresh();
    void Shutdown() { m_ProcessingState = ZMessageState::None; }
    const std::vector<MessageData>& GetMessageData() const { return m_MessageData; }

    // These tell whether their request went out. Marking and sending leave the list as it is.
    bool RefreshMessage();
    bool MarkedMessageAsRead(const std::string& messageID, ZServerConnector::RequestCallback callback);
    bool SendMessageToUser(const std::string& ToUserID, const std::string& body,
                           ZServerConnector::RequestCallback callback);

    // A list has been read to its end.
    engine::Event<> OnMessageRefresh;

private:
    void _OnStateChange(ConnectorState state) override;
    void MessageRefreshCallback(ZServerRequestTypeEnum type, int code, const std::string& text);
    // The messages before a fault stay.
    std::optional<engine::ParseError> ReadMessages(const std::string& text);

    ZMessageState m_ProcessingState = ZMessageState::None;
    std::vector<MessageData> m_MessageData;
};

}  // namespace ZClientV2
