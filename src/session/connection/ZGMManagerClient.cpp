/*
 * Requests are sent one at a time from a queue, and their answers wait in a second queue until
 * FixedStep hands them out. AddRequest marks each request with the token and login number of that
 * moment, and whatever belongs to another login is refused or dropped. A step first forgets older
 * logins, then handles at most one answer, then takes up at most one request. The processing state
 * and request change together, since Waiting holds back the queue until OnAnswer or
 * ForgetOlderLogins frees it.
 */
#include "session/connection/ZGMManagerClient.h"

#include "core/Common.Root.h"
#include "core/web/HttpStatus.h"
#include "core/web/ZHttpService.h"
#include "engine/scene/ComponentSingleton.h"
#include "session/connection/ZGMManagerClientV2.h"
#include "session/connection/ZResponse.h"
#include "session/connection/ZServerConnector.h"
#include "session/library/ZGameController.h"

namespace ZClientV2 {

namespace {

constexpr int Forbidden = 403;

// GMNotFound still reaches the asker, whereas TimeOut and UnknowError only raise OnRequestError.
// Code 500 with an empty text is thus GMNotFound, and with "error" it is UnknowError.
ZGMManagerClient::GMErrorCode Classify(int code, const std::string& text) {
    using enum ZGMManagerClient::GMErrorCode;
    if (code == HttpOk) return Success;
    if (code == HttpTimeOut) return TimeOut;
    return text.empty() || text.starts_with('0') ? GMNotFound : UnknowError;
}

void Deliver(const ZGMManagerClient::GMResponse& response) {
    const std::shared_ptr<ZGMManagerClient::GMRequest> request = response.Request;
    request->Callback(response);
    // Letting go of both after the call frees what they hold, even if somebody still keeps the
    // request.
    request->Callback = nullptr;
    request->CustomData = nullptr;
}

}  // namespace

ZGMManagerClient* ZGMManagerClient::GetInstance() {
    return engine::OnlyComponent<ZGMManagerClient, ZGMManagerClientV2>("ZGMManager", Common::GetRootNode());
}

void ZGMManagerClient::AddRequest(RequestPointer request) {
    const ZServerConnector* connector = ZServerConnector::GetInstance();
    // The token is fixed here and not at sending, which is why the login number is kept beside it
    // and compared later.
    request->Payload.Set("token", connector->AccessToken());
    request->LoginNumber = connector->LoginNumber();
    m_RequestQueue.push_back(std::move(request));
}

void ZGMManagerClient::FixedStep(float) {
    ForgetOlderLogins();
    if (!m_ResponseQueue.empty()) {
        // The answer leaves the queue before anybody is called, so a callback may add requests
        // freely and no answer is handled twice.
        const GMResponse response = std::move(m_ResponseQueue.front());
        m_ResponseQueue.pop_front();
        // In both cases the asker's callback is never called, and this step sends nothing.
        if (CheckRequestError(&response) || CheckAccessTokenInvalid(response)) return;
        Deliver(response);
    }
    if (m_ProcessingState == GMManagerState::Waiting || m_RequestQueue.empty()) return;
    const RequestPointer request = std::move(m_RequestQueue.front());
    m_RequestQueue.pop_front();
    // Read only now, because the callback above may have logged somebody out or in.
    const int login = ZServerConnector::GetInstance()->LoginNumber();
    // Login number 0 sends nothing: even a request marked with 0 is refused.
    if (login != 0 && request->LoginNumber == login) {
        _ProcessRequest(request);
    } else {
        Refuse(request);  // never under the token of the next player
    }
}

// Answers and the request under way are dropped without a call to their askers. Requests still in
// the queue stay there, and FixedStep refuses them one by one, which does call their askers.
void ZGMManagerClient::ForgetOlderLogins() {
    const int login = ZServerConnector::GetInstance()->LoginNumber();
    std::erase_if(m_ResponseQueue,
                  [login](const GMResponse& response) { return response.Request->LoginNumber != login; });
    if (!m_ProcessingRequest || m_ProcessingRequest->LoginNumber == login) return;
    // The transfer itself is not stopped; OnAnswer knows its late answer by the pointer that no
    // longer matches.
    m_ProcessingRequest = nullptr;
    m_ProcessingState = GMManagerState::None;
}

void ZGMManagerClient::OnSent(const RequestPointer& request) {
    m_ProcessingState = GMManagerState::Waiting;
    m_ProcessingRequest = request;
}

void ZGMManagerClient::Refuse(const RequestPointer& request) {
    Deliver({request, "", GMErrorCode::GMNotFound});
}

void ZGMManagerClient::OnAnswer(const RequestPointer& request, int code, const std::string& text) {
    // The answer to a request that was forgotten.
    if (request != m_ProcessingRequest) return;
    m_ResponseQueue.push_back({request, text, Classify(code, text)});
    m_ProcessingRequest = nullptr;
    m_ProcessingState = GMManagerState::None;
}

bool ZGMManagerClient::CheckAccessTokenInvalid(const GMResponse& response) {
    const std::shared_ptr<ZResponse> envelope = ZResponse::Parse(response.Response);
    // Code and message must both fit, so any other refusal with 403 goes to the asker.
    if (!envelope || envelope->Error != Forbidden || envelope->ErrorMessage != ERR_ACCESSTOKENINVALID)
        return false;
    OnAccessTokenExpired.Raise();
    return true;
}

bool ZGMManagerClient::CheckRequestError(const GMResponse* response) {
    if (!response) return true;
    if (response->ErrorCode != GMErrorCode::UnknowError && response->ErrorCode != GMErrorCode::TimeOut) {
        return false;
    }
    OnRequestError.Raise();
    return true;
}

void ZGMManagerClient::_ProcessRequest(const RequestPointer& request) {
    const auto controller = ZGameController::GetInstance()->ChoiceGameController(GameName);
    // The refusal is delivered within this step, and as OnSent is not reached, the next request
    // can follow in the next one.
    if (!controller) return Refuse(request);
    ZHttpService::HTTPRequestData data(controller->URL(request->RequestPath),
                                       ZHttpService::HTTPRequestMethod::POST, request->Payload,
                                       {this, &ZGMManagerClient::HttpRequestCallback});
    data.CustomData = request;
    ZHttpService::GetInstance()->AddRequest(std::move(data));
    // OnAnswer accepts only the request noted here, so this relies on AddRequest not answering
    // from within its own call.
    OnSent(request);
}

void ZGMManagerClient::HttpRequestCallback(int code, const std::string& text,
                                           const std::shared_ptr<void>& request) {
    OnAnswer(std::static_pointer_cast<GMRequest>(request), code, text);
}

}  // namespace ZClientV2
