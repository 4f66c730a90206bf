/*
 * Sends queued web requests and hands their answers back on fixed steps. A request goes from
 * m_RequestQueue through _PerformRequest into the routine WaitForRequest, which puts the outcome
 * into m_ResponseData, from where a later step calls the callback. m_Availble is the lock between
 * them: _PerformRequest takes it, and the routine gives it back when it ends or when nobody waits
 * for the answer any more.
 */
#include "core/web/ZHttpService.h"

#include "core/Common.Root.h"
#include "core/Inflate.h"
#include "core/web/HttpStatus.h"
#include "engine/Clock.h"
#include "engine/device/Http.h"
#include "engine/scene/ComponentSingleton.h"
#include "engine/scene/Routine.h"

namespace ZClientV2 {

ZHttpService* ZHttpService::GetInstance() {
    return engine::OnlyComponent<ZHttpService>("ZHttpService", Common::GetRootNode());
}

// An empty text still counts as a value and is sent. Only fields without a value are left out.
std::vector<std::pair<std::string, std::string>> ZHttpService::HTTPRequestData::GetPayload() const {
    std::vector<std::pair<std::string, std::string>> form;
    for (const auto& [name, value] : Data) {
        if (value) form.emplace_back(name, *value);
    }
    return form;
}

void ZHttpService::AddRequest(HTTPRequestData request) { m_RequestQueue.push_back(std::move(request)); }

void ZHttpService::FixedStep(float) {
    // Delivers at most one answer per step, and does so before the queue is looked at, so a
    // request that the callback adds can start in this same step if the lock is free.
    _ResponseProcess();
    if (!m_Availble || m_RequestQueue.empty()) return;
    HTTPRequestData request = std::move(m_RequestQueue.front());
    m_RequestQueue.pop_front();
    _PerformRequest(std::move(request));
}

void ZHttpService::_ResponseProcess() {
    if (m_ResponseData.empty()) return;
    // Taken out of the queue before the call, so the callback finds the queue without it.
    const ResponseData response = std::move(m_ResponseData.front());
    m_ResponseData.pop_front();
    response.Callback(response.ResultCode, response.Result, response.CustomData);
}

void ZHttpService::_PerformRequest(HTTPRequestData request) {
    m_Availble = false;
    engine::HttpQuery query{.url = request.URL,
                            .followsRedirections = request.FollowsRedirections,
                            .largestAnswer = LargestAnswer};
    if (request.Method == HTTPRequestMethod::POST) {
        query.post = true;
        query.headers = m_Headers;
        query.form = request.GetPayload();
    }
    // The query has its own copies of the address and the form, so the request itself can move
    // into the routine, which needs its callback and custom data later.
    StartRoutine(WaitForRequest(std::move(request), engine::StartHttp(std::move(query))));
}

engine::Routine ZHttpService::WaitForRequest(HTTPRequestData request,
                                             std::shared_ptr<engine::HttpRequest> transfer) {
    const double start = engine::SecondsSinceStart();
    // Whether this transfer still owns m_Availble. Once it has let go, a later request may have
    // taken the lock.
    bool holdsOthers = true;
    while (!transfer->Done() && engine::SecondsSinceStart() - start <= LIMIT_HTTP_REQUEST_SEC) {
        if (holdsOthers && request.IsOver && request.IsOver()) {
            // It goes on all the same: what the player did last shall reach the server.
            holdsOthers = false;
            m_Availble = true;
        }
        co_await engine::NextFrame();
    }
    int code = HttpTimeOut;
    std::string result = "Time out";
    // Asked again because the loop also ends on the time limit. A transfer that is done by now
    // counts even if the limit has passed as well.
    if (transfer->Done()) {
        const bool failed = !transfer->Error().empty();
        code = failed ? HttpTimeOut : HttpOk;
        result = failed ? transfer->Error() : GZipDecode(*transfer);
    }
    m_ResponseData.push_back({code, std::move(result), request.Callback, request.CustomData});
    // After an early release the lock may belong to a later transfer, and freeing it here would
    // let a third one start beside that.
    if (holdsOthers) m_Availble = true;
}

// Unpacks only when the header says exactly "gzip". If Inflate gives nothing, the body is passed
// on as it was received.
std::string ZHttpService::GZipDecode(const engine::HttpRequest& transfer) {
    const auto encoding = transfer.Headers().find("CONTENT-ENCODING");
    if (encoding == transfer.Headers().end() || encoding->second != "gzip") return transfer.Body();
    return ZCore::Inflate(transfer.Body(), LargestAnswer).value_or(transfer.Body());
}

}  // namespace ZClientV2
