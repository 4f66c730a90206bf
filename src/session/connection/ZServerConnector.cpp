/*
 * Keeps the state, the server address and the log-in data that both ways of sending share.
 * Creation leads through Discovery to Initialled; a log-in is accepted there or when Disconnected,
 * and other requests only when Connected. Each request carries the number of its log-in, and
 * comparing that with the present number tells whether its answer still matters. The actual
 * posting is left to the virtual Send.
 */
#include "session/connection/ZServerConnector.h"

#include "core/Common.Root.h"
#include "engine/scene/ComponentSingleton.h"
#include "session/connection/ZServerConnectorV2.h"

namespace ZClientV2 {

using enum ZServerRequestTypeEnum;

ZServerConnector* ZServerConnector::GetInstance() {
    return engine::OnlyComponent<ZServerConnector, ZServerConnectorV2>("ZServerConnector",
                                                                       Common::GetRootNode());
}

// The order matters: _InitRoutePath ends in Discovery and _StartDiscovery moves on from there, so
// the other way round no log-in would be accepted.
void ZServerConnector::Created() {
    _InitRoutePath();
    _StartDiscovery();
}

void ZServerConnector::_InitRoutePath() {
    m_RoutePath = {
        {ZServiceAuthenticate, "/auth"},
        // Those of session/library, which the game never sends.
        {ZServiceGetConfig, "/get_config"},
        {ZServiceGetControllers, "/get_controllers"},
        {ZServiceGetRoomlist, "/get_roomlist"},
        {ZServiceMpMatchingRequest, "/mp_matching_request"},
        {ZServiceMpMatchingResult, "/mp_matching_result"},
        {ZServiceGetMessage, "/get_message"},
        {ZServiceSetMessageStatus, "/set_message_status"},
        {ZServiceSendMessage, "/send_message"},
        {ZServiceShop, "/get_shop"},
        {ZServiceProfile, "/get_profile"},
    };
    _SetState(ZServerConnectorState::Discovery);
}

// The hub names the real server before anybody logs in.
void ZServerConnector::_StartDiscovery() {
    SetServer("http", "127.0.0.1");
    _SetState(ZServerConnectorState::Initialled);
}

void ZServerConnector::SetServer(std::string protocol, std::string address) {
    m_ServerProtocol = std::move(protocol);
    m_ServerAddress = std::move(address);
}

void ZServerConnector::_SetState(ZServerConnectorState state) {
    m_CurrentState = state;
    OnStateChange.Raise(state);
}

// Connects without a log-in and without raising OnStateChange. LoginNumber then gives m_Login,
// which is 1 at the start, so requests are accepted.
void ZServerConnector::OnServerModeStart() { m_CurrentState = ZServerConnectorState::Connected; }

// Token and credential are cleared before the state changes, so listeners find nothing left of the
// old player. m_Login stays, but LoginNumber gives 0 from here on, which makes the requests still
// under way count as over.
bool ZServerConnector::Logout() {
    if (m_CurrentState != ZServerConnectorState::Connected) return false;
    m_AccessToken.clear();
    m_UserCredential.clear();
    m_UserCredentialType = SNSType::Anonymous;
    _SetState(ZServerConnectorState::Initialled);
    return true;
}

std::string ZServerConnector::_GetRequestPath(ZServerRequestTypeEnum requestType) const {
    const auto route = m_RoutePath.find(requestType);
    return route == m_RoutePath.end() ? "" : _GetRequestPath(route->second);
}

std::string ZServerConnector::_GetRequestPath(const std::string& endPoint) const {
    return m_ServerProtocol + "://" + m_ServerAddress + endPoint;
}

std::string ZServerConnector::CredentialTypeText(SNSType type) {
    switch (type) {
        case SNSType::Anonymous: return "anonymous";
        case SNSType::Email: return "email";
        case SNSType::Facebook: return "facebook";
        case SNSType::Tavi: return "tavi";
        default: return "";
    }
}

// Sending leaves the state alone, so several log-ins can be under way together. Each takes the
// next number, the first one 2, whether or not it succeeds.
bool ZServerConnector::SendLogin(SNSType type, const std::string& userName, FormData form,
                                 RequestCallback callback) {
    if (m_CurrentState != ZServerConnectorState::Initialled &&
        m_CurrentState != ZServerConnectorState::Disconnected) {
        return false;
    }
    Send(_GetRequestPath(ZServiceAuthenticate), std::move(form),
         {.RequestType = ZServiceAuthenticate,
          .Callback = std::move(callback),
          .LoginNumber = ++m_LoginCount,
          .CredentialType = type,
          .Credential = CredentialTypeText(type) + ":" + userName});
    return true;
}

bool ZServerConnector::Request(ZServerRequestTypeEnum requestType, FormData payload,
                               RequestCallback callback) {
    return SendWithToken(_GetRequestPath(requestType), std::move(payload),
                         {requestType, std::move(callback)});
}

bool ZServerConnector::Request(const std::string& endPoint, FormData payload, RequestCallback callback) {
    return SendWithToken(_GetRequestPath(endPoint), std::move(payload),
                         {ZServiceCustomEndPoint, std::move(callback)});
}

// On false nothing was sent and the callback is not called, so the caller has to deal with the
// refusal itself.
bool ZServerConnector::SendWithToken(const std::string& url, FormData payload, ZServerRequest request) {
    if (m_CurrentState != ZServerConnectorState::Connected) return false;
    payload.Set("token", m_AccessToken);
    request.LoginNumber = LoginNumber();
    Send(url, std::move(payload), std::move(request));
    return true;
}

bool ZServerConnector::ZServerRequest::IsLogin() const {
    return RequestType == ZServiceAuthenticate || RequestType == ZServiceAutologin;
}

// Log-ins are compared by age: once number 3 has succeeded, an answer to number 2 is over, while
// number 4 may still replace it. Other requests need the very number that is valid now.
bool ZServerConnector::IsOver(const ZServerRequest& request) const {
    return request.IsLogin() ? request.LoginNumber < m_Login : request.LoginNumber != LoginNumber();
}

// The connector is tested first, because the question may be asked when it no longer exists; the
// request then counts as over.
std::function<bool()> ZServerConnector::IsOverCheck(std::shared_ptr<const ZServerRequest> request) const {
    return
        [self = engine::Ref(this), request = std::move(request)] { return !self || self->IsOver(*request); };
}

// The state comes last: listeners may send requests at once, and these need the new number and
// token.
void ZServerConnector::OnLoggedIn(const ZServerRequest& login, std::string accessToken) {
    m_Login = login.LoginNumber;
    m_AccessToken = std::move(accessToken);
    m_UserCredentialType = login.CredentialType;
    m_UserCredential = login.Credential;
    _SetState(ZServerConnectorState::Connected);
}

}  // namespace ZClientV2
