#include "session/library/ZGMManagerServer.h"

#include "core/Common.Root.h"
#include "core/web/HttpStatus.h"
#include "core/web/ZHttpService.h"
#include "engine/scene/ComponentSingleton.h"

namespace ZClientV2 {

namespace {

ZGMManagerServer::GMErrorCode Classify(int code, const std::string& text) {
    using enum ZGMManagerServer::GMErrorCode;
    if (code == HttpOk) return Success;
    if (code == HttpTimeOut) return TimeOut;
    return text.empty() || text.starts_with('0') ? GMNotFound : UnknowError;
}

}  // namespace

ZGMManagerServer* ZGMManagerServer::GetInstance() {
    return engine::OnlyComponent<ZGMManagerServer, ZGMManagerServerV2>("ZGMManagerServer",
                                                                       Common::GetRootNode());
}

void ZGMManagerServer::FixedStep(float) {
    if (!m_ResponseQueue.empty()) {
        const GMResponse response = std::move(m_ResponseQueue.front());
        m_ResponseQueue.pop_front();
        response.Request->Callback(response);
    }
    if (m_ProcessingState == GMManagerState::Waiting || m_RequestQueue.empty()) return;
    const RequestPointer request = std::move(m_RequestQueue.front());
    m_RequestQueue.pop_front();
    _ProcessRequest(request);
}

void ZGMManagerServer::_ProcessRequest(const RequestPointer& request) {
    if (!m_CurrentGM) return Refuse(request);
    ZHttpService::HTTPRequestData data(m_CurrentGM->URL(request->RequestPath),
                                       ZHttpService::HTTPRequestMethod::POST, request->Payload,
                                       {this, &ZGMManagerServer::HttpRequestCallback});
    data.CustomData = request;
    ZHttpService::GetInstance()->AddRequest(std::move(data));
    m_ProcessingState = GMManagerState::Waiting;
}

void ZGMManagerServer::Refuse(const RequestPointer& request) {
    request->Callback({request, "", GMErrorCode::GMNotFound});
}

void ZGMManagerServer::OnAnswer(const RequestPointer& request, int code, const std::string& text) {
    m_ResponseQueue.push_back({request, text, Classify(code, text)});
    m_ProcessingState = GMManagerState::None;
}

void ZGMManagerServer::HttpRequestCallback(int code, const std::string& text,
                                           const std::shared_ptr<void>& request) {
    OnAnswer(std::static_pointer_cast<GMRequest>(request), code, text);
}

void ZGMManagerServerV2::FixedStep(float seconds) {
    // The connector drops the answers of a log-in that is over, and the queue would wait for ever.
    const bool isOver = mSentUnder != ZServerConnector::GetInstance()->LoginNumber();
    if (m_ProcessingState == GMManagerState::Waiting && isOver) OnAnswer(m_ProcessingRequest, 0, "");
    ZGMManagerServer::FixedStep(seconds);
}

void ZGMManagerServerV2::_ProcessRequest(const RequestPointer& request) {
    request->Payload.Set("service", GameName);
    if (!request->RequestPath.starts_with('/')) request->RequestPath.insert(0, "/");
    ZServerConnector* connector = ZServerConnector::GetInstance();
    const bool accepted = connector->Request(request->RequestPath, request->Payload,
                                             {this, &ZGMManagerServerV2::OnGMRequestCallback});
    if (!accepted) return Refuse(request);
    m_ProcessingState = GMManagerState::Waiting;
    m_ProcessingRequest = request;
    mSentUnder = connector->LoginNumber();
}

void ZGMManagerServerV2::OnGMRequestCallback(ZServerRequestTypeEnum, int code, const std::string& text) {
    OnAnswer(m_ProcessingRequest, code, text);
}

}  // namespace ZClientV2
