/*
 * Takes the first answer to a post as the final one. Send posts the form, and OnResponse queues
 * the answer and lets _GatherResult change the log-in state straight away. The callback comes
 * later, from FixedStep, one answer a step, so the state has already changed when the caller of a
 * log-in hears of it.
 */
#include "session/connection/ZServerConnector.h"

#include "core/ZLog.h"
#include "core/ZSystem.h"
#include "core/web/HttpStatus.h"
#include "core/web/ZHttpService.h"

// Servers that answer at once, without tickets.
namespace ZClientV2 {

bool ZServerConnector::Login(SNSType type, const std::string& userName, const std::string& password,
                             const std::string& gameName, const FormData::Value& cp,
                             const FormData::Value& os, RequestCallback callback) {
    return SendLogin(type, userName,
                     {{"type", CredentialTypeText(type)},
                      {"username", userName},
                      {"pass", password},
                      {"gamename", gameName},
                      {"mac", ZCore::ZSystem::GetDeviceUniqueID()},
                      {"cp", cp},
                      {"os", os}},
                     std::move(callback));
}

void ZServerConnector::Send(const std::string& url, FormData form, ZServerRequest request) {
    const char* const what = request.IsLogin() ? "Login Request" : "Request";
    ZCore::ZLog::Log(ZCore::ZLog::LOG_FUNCTION, "[ZServerConnector] {0} :{1}", what, url);
    ZHttpService::HTTPRequestData data(url, ZHttpService::HTTPRequestMethod::POST, std::move(form),
                                       {this, &ZServerConnector::OnResponse});
    // Shared, because both the answer's handler and the IsOver question need the request after
    // this method has returned.
    const auto sent = std::make_shared<ZServerRequest>(std::move(request));
    data.CustomData = sent;
    data.IsOver = IsOverCheck(sent);
    ZHttpService::GetInstance()->AddRequest(std::move(data));
}

void ZServerConnector::OnResponse(int code, const std::string& text, const std::shared_ptr<void>& custom) {
    const auto request = std::static_pointer_cast<ZServerRequest>(custom);
    // Has to come before _GatherResult, or a late answer from an earlier log-in would change the
    // state of the present one.
    if (IsOver(*request)) return;
    ZCore::ZLog::Log(ZCore::ZLog::LOG_FUNCTION, "[ZServerConnector] Response - {0}",
                     request->IsLogin() ? "" : text);
    m_ResponseQueue.push_back({code, text, request});
    _GatherResult(m_ResponseQueue.back());
}

void ZServerConnector::_GatherResult(const ZServerResponse& response) {
    if (response.Request->IsLogin()) {
        // "0", a separator and the token.
        if (response.ResponseData.starts_with('0')) {
            // "0|abc" gives the token "abc". A bare "0" gives an empty one, since substr would
            // throw for a start beyond the end.
            OnLoggedIn(*response.Request,
                       response.ResponseData.substr(std::min<size_t>(2, response.ResponseData.size())));
        } else {
            _SetState(ZServerConnectorState::Disconnected);
        }
    }
    // Only timeouts while connected count, and any other answer starts again from 0. With a limit
    // of 5, the first five in a row raise the count to 5 and the sixth logs the player out.
    if (response.ResponseCode != HttpTimeOut || m_CurrentState != ZServerConnectorState::Connected) {
        m_DisconnectCount = 0;
    } else if (m_DisconnectCount < MaxContinuousRequestFailed) {
        ++m_DisconnectCount;
    } else {
        // Logout works only while connected, so it has to come before the change to Disconnected.
        Logout();
        _SetState(ZServerConnectorState::Disconnected);
    }
}

void ZServerConnector::FixedStep(float) {
    if (m_ResponseQueue.empty()) return;
    // Taken off the queue before the callback runs, so that nothing the callback does can deliver
    // it twice.
    const ZServerResponse response = std::move(m_ResponseQueue.front());
    m_ResponseQueue.pop_front();
    response.Request->Callback(response.Request->RequestType, response.ResponseCode, response.ResponseData);
}

}  // namespace ZClientV2
