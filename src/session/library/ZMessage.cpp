#include "session/library/ZMessage.h"

#include "core/Common.Root.h"
#include "core/ZLog.h"
#include "core/web/HttpStatus.h"
#include "engine/Log.h"
#include "engine/scene/ComponentSingleton.h"
#include "session/library/Documents.h"

namespace ZClientV2 {

using namespace ZCore;
using enum ZServerRequestTypeEnum;

namespace {

using Message = ZMessage::MessageData;
constexpr auto Required = engine::Presence::Required;

std::string NumberOf(ZMessage::ZMessageStatus status) { return engine::ToText(static_cast<int>(status)); }

void ReadStatus(const engine::Json& value, Message& message) {
    int number = 0;
    engine::ReadValue(value, number);
    message.Status = static_cast<ZMessage::ZMessageStatus>(number);
}

const engine::JsonField<Message> MessageFields[] = {
    {"m_ID", Documents::ReadText<&Message::MessageID>, Required},
    {"m_CreateTime", Documents::ReadText<&Message::CreateDate>, Required},
    {"m_FormUserID", Documents::ReadText<&Message::FromJID>, Required},  // as the server spells it
    {"m_Tag", Documents::ReadText<&Message::Tag>, Required},
    {"m_Status", ReadStatus, Required},
    {"m_Body", Documents::ReadObject<&Message::Body>, Required},
};

}  // namespace

std::string Message::ToString() const {
    return engine::Format("{0} : {1} : {2} : {3} : {4} : {5}", MessageID, engine::EnumName(Status),
                          CreateDate, FromJID, Body ? engine::Text(*Body) : "", Tag);
}

ZMessage* ZMessage::GetInstance() {
    return engine::OnlyComponent<ZMessage>("ZMessage", Common::GetRootNode());
}

void ZMessage::Refresh() {
    m_ProcessingState = ZMessageState::Ready;
    RefreshMessage();
}

bool ZMessage::RefreshMessage() {
    if (m_ProcessingState != ZMessageState::Ready) return false;
    const bool accepted = ZServerConnector::GetInstance()->Request(
        ZServiceGetMessage, {{"isattachment", "0"}, {"status", NumberOf(ZMessageStatus::New)}},
        {this, &ZMessage::MessageRefreshCallback});
    if (accepted) m_ProcessingState = ZMessageState::WaitingRequest;
    return accepted;
}

bool ZMessage::MarkedMessageAsRead(const std::string& messageID, ZServerConnector::RequestCallback callback) {
    return ZServerConnector::GetInstance()->Request(
        ZServiceSetMessageStatus, {{"id", messageID}, {"status", NumberOf(ZMessageStatus::Read)}},
        std::move(callback));
}

bool ZMessage::SendMessageToUser(const std::string& ToUserID, const std::string& body,
                                 ZServerConnector::RequestCallback callback) {
    return ZServerConnector::GetInstance()->Request(
        ZServiceSendMessage, {{"to", ToUserID}, {"content", body}}, std::move(callback));
}

void ZMessage::_OnStateChange(ConnectorState state) {
    if (state == ConnectorState::Connected) {
        Refresh();
    } else {
        Shutdown();
    }
}

void ZMessage::MessageRefreshCallback(ZServerRequestTypeEnum, int code, const std::string& text) {
    m_ProcessingState = ZMessageState::Ready;
    if (code != HttpOk)
        return ZLog::Log(ZLog::LOG_EXCEPTION, "[ZMessage]MessageRefreshCallback Error {0}", code);
    if (const std::optional<engine::ParseError> error = ReadMessages(text)) {
        ZLog::Log(ZLog::LOG_EXCEPTION, "[ZMessage] Refresh Message Exception {0}", error->text);
    } else {
        OnMessageRefresh.Raise();
    }
    ZLog::Log(ZLog::LOG_FUNCTION, "[ZMessage]MessageRefreshCallback {0}", text);
}

std::optional<engine::ParseError> ZMessage::ReadMessages(const std::string& text) {
    m_MessageData.clear();
    const engine::SharedJson list = engine::ParseShared(text);
    if (!list || !engine::IsList(*list)) return engine::ParseError{"the answer is no list"};
    for (const engine::Json& element : engine::Items(*list)) {
        Message message;
        if (auto error = engine::ReadRecord(element, message, MessageFields)) return error;
        engine::LogError(message.ToString());
        m_MessageData.push_back(std::move(message));
    }
    return std::nullopt;
}

}  // namespace ZClientV2
