/*
 * Sends each request in two steps. The first answer is only a ticket, an id with a waiting time,
 * and the request then sits in m_WaitingToCheckTicket. When its time has come, _ProcessQueue moves
 * it to m_CheckingRequest and asks for the results of all the tickets it took in one post.
 * TakeResults hands out what has arrived, and the rest goes back to waiting or ends as a timeout.
 * A filled m_CheckingRequest also means that a check is under way, which holds back the next one.
 * FixedStep drives this and drops requests whose log-in is over.
 */
#include "session/connection/ZServerConnectorV2.h"

#include "core/ZLog.h"
#include "core/ZSystem.h"
#include "core/web/HttpStatus.h"
#include "core/web/ZHttpService.h"
#include "engine/Guard.h"
#include "engine/Json.h"
#include "session/connection/ZResponse.h"

#include <boost/json.hpp>
#include <fmt/format.h>

namespace ZClientV2 {

using namespace ZCore;

namespace {

// Milliseconds after which an answer is worth a line in the log.
constexpr int64_t SlowAnswer = 5000;
// Milliseconds. A server that names a longer time would let the player wait for ever.
constexpr int LongestWait = 10'000;
// The code of an answer that is no ticket.
constexpr int ServerFault = 500;
constexpr const char* CheckPath = "/check_response";

// A failure is logged however long it took; slowness is looked at only for good answers, from
// exactly 5000 ms upwards.
void LogTransfer(const std::string& url, int64_t sent, int code, const std::string& text) {
    const int64_t passed = ZSystem::RealtimeSinceStartup() - sent;
    if (code != HttpOk) {
        ZLog::Log(ZLog::LOG_EXCEPTION, fmt::format("[ZServerConnector] No answer from {}: {}", url, text));
    } else if (passed >= SlowAnswer) {
        ZLog::Log(ZLog::LOG_WARNING,
                  fmt::format("[ZServerConnector] Slow answer from {}: {} ms", url, passed));
    }
}

void LogDropped(const std::string& url) {
    ZLog::Log(ZLog::LOG_WARNING, "[ZServerConnector] No use for the answer from {0}: its log-in is over",
              url);
}

}  // namespace

void ZServerConnectorV2::ZServerRequest::RaiseResponse(int code, const std::string& text) {
    State = RequestState::Complete;
    Callback(RequestType, code, text);
}

// Doubles the wait, 400 to 800 to 1600, and stops at INT32_MAX where doubling would overflow.
// LongestWait limits only the time named by the ticket, so 10000 becomes 20000 here.
void ZServerConnectorV2::ZServerRequest::Retry() {
    RT = RT > INT32_MAX / 2 ? INT32_MAX : RT * 2;
    WaitForCheck();
}

void ZServerConnectorV2::ZServerRequest::WaitForCheck() {
    TimeToCheck = ZSystem::RealtimeSinceStartup() + RT;
    State = RequestState::WaitingResponse;
}

// The last two values are not part of this form, which names a service and a method instead.
bool ZServerConnectorV2::Login(SNSType type, const std::string& userName, const std::string& password,
                               const std::string& gameName, const FormData::Value&, const FormData::Value&,
                               RequestCallback callback) {
    return SendLogin(type, userName,
                     {{"service", "zauth"},
                      {"method", "login"},
                      {"type", CredentialTypeText(type)},
                      {"userName", userName},
                      {"pass", password},
                      {"gameName", gameName}},
                     std::move(callback));
}

// The request keeps its address and the time of sending for the log, and travels as CustomData so
// that the callback gets the same object back.
void ZServerConnectorV2::Send(const std::string& url, FormData form, ZServerConnector::ZServerRequest sent) {
    const auto request = std::make_shared<ZServerRequest>(ZServerRequest{std::move(sent), url});
    request->Sent = ZSystem::RealtimeSinceStartup();
    ZHttpService::HTTPRequestData data(url, ZHttpService::HTTPRequestMethod::POST, std::move(form),
                                       {this, &ZServerConnectorV2::_ZServerRequestCallback});
    data.CustomData = request;
    data.IsOver = IsOverCheck(request);
    ZHttpService::GetInstance()->AddRequest(std::move(data));
}

void ZServerConnectorV2::_ZServerRequestCallback(int code, const std::string& text,
                                                 const std::shared_ptr<void>& custom) {
    const auto request = std::static_pointer_cast<ZServerRequest>(custom);
    // Checked before the ticket is read, so that a request from an earlier log-in does not enter
    // the queue.
    if (IsOver(*request)) return LogDropped(request->URL);
    LogTransfer(request->URL, request->Sent, code, text);
    _ProccessTicket(code, text, request);
}

// Three ways out: a failed post passes on its code, an answer without "id" or "rt" becomes
// ServerFault, and a ticket puts the request in the queue. The first two go straight to the
// completion without passing through _GatherResult.
void ZServerConnectorV2::_ProccessTicket(int code, const std::string& text, const RequestPointer& request) {
    if (code != HttpOk) return request->RaiseResponse(code, "");
    const std::optional<engine::Json> answer = engine::ParseJson(text);
    const engine::Json* id = answer ? engine::Find(*answer, "id") : nullptr;
    const engine::Json* wait = answer ? engine::Find(*answer, "rt") : nullptr;
    if (!id || !wait) {
        ZLog::Log(ZLog::LOG_EXCEPTION,
                  fmt::format("[ZServerConnector] The answer from {} is no ticket", request->URL));
        return request->RaiseResponse(ServerFault, "");
    }
    request->ResponeTicket = engine::Text(*id);
    // An "rt" of 250 stays 250, 60000 becomes 10000, and a negative or unreadable one becomes 0,
    // which means a check as soon as possible.
    request->RT = std::clamp(engine::ParseNumber<int>(engine::Text(*wait)).value_or(0), 0, LongestWait);
    request->WaitForCheck();
    ZLog::Log(ZLog::LOG_FUNCTION, "[ZServerConnector] Timeout {0}", request->RT);
    m_WaitingToCheckTicket.push_back(request);
}

void ZServerConnectorV2::FixedStep(float) {
    // The next player does not wait for the tickets of the last.
    std::erase_if(m_WaitingToCheckTicket, [this](const RequestPointer& request) {
        if (!IsOver(*request)) return false;
        LogDropped(request->URL);
        return true;
    });
    // Frees the way for the next player's check without waiting for an answer that nobody needs.
    // Should it still arrive, the question kept in _GetResponse turns it away.
    if (AreOver(m_CheckingRequest)) m_CheckingRequest.clear();
    if (!m_WaitingToCheckTicket.empty()) _ProcessQueue();
}

// True for an empty list as well, which does no harm in FixedStep, where it is merely cleared
// again.
bool ZServerConnectorV2::AreOver(const std::vector<RequestPointer>& requests) const {
    return std::all_of(requests.begin(), requests.end(),
                       [this](const RequestPointer& request) { return IsOver(*request); });
}

// The queue is in order of arrival, not of time, and the loop stops at the first ticket that is
// not due. With times 900 and 500 and a clock at 600, both wait.
void ZServerConnectorV2::_ProcessQueue() {
    if (!m_CheckingRequest.empty()) return;
    const int64_t now = ZSystem::RealtimeSinceStartup();
    std::string tickets;
    while (!m_WaitingToCheckTicket.empty() && m_WaitingToCheckTicket.front()->TimeToCheck < now) {
        m_CheckingRequest.push_back(std::move(m_WaitingToCheckTicket.front()));
        m_WaitingToCheckTicket.pop_front();
        tickets += m_CheckingRequest.back()->ResponeTicket + ",";
    }
    if (m_CheckingRequest.empty()) return;
    ZLog::Log(ZLog::LOG_FUNCTION, "[ZServerConnector] _ProcessQueue - {0}", tickets);
    // Removes the comma after the last ticket, "a,b," to "a,b". At least one ticket is there, as
    // an empty list has returned above.
    tickets.pop_back();
    _GetResponse(tickets);
}

void ZServerConnectorV2::_GetResponse(const std::string& tickets) {
    m_CheckSent = ZSystem::RealtimeSinceStartup();
    const std::string url = _GetRequestPath(CheckPath);
    // Holds a copy of the list, because m_CheckingRequest shrinks as results are taken and may
    // already belong to a later check when this answer comes.
    const auto isOver = [self = engine::Ref(this), asked = m_CheckingRequest] {
        return !self || self->AreOver(asked);
    };
    const auto onAnswer = [this, url, isOver](int code, const std::string& text, const auto&) {
        if (isOver()) {
            LogDropped(url);
        } else {
            _ZServerCheckResponseCallback(code, text);
        }
    };
    ZHttpService::HTTPRequestData data(url, ZHttpService::HTTPRequestMethod::POST, {{"ids", tickets}},
                                       {this, onAnswer});
    data.IsOver = isOver;
    ZHttpService::GetInstance()->AddRequest(std::move(data));
}

void ZServerConnectorV2::_ZServerCheckResponseCallback(int code, const std::string& text) {
    // Has to be made before TakeResults, which removes requests from the list that ForLog uses to
    // recognise log-ins.
    const std::string shown = ForLog(text);
    ZLog::Log(ZLog::LOG_FUNCTION, "[ZServerConnector] Res {0}", shown);
    LogTransfer(_GetRequestPath(CheckPath), m_CheckSent, code, text);
    if (code == HttpOk && !TakeResults(text)) {
        ZLog::Log(ZLog::LOG_EXCEPTION,
                  "[ZServerConnector] _ZServerCheckResponseCallback Wrong Format " + shown);
    }
    // What the answer has not settled is asked for again.
    const std::vector<RequestPointer> unsettled = std::exchange(m_CheckingRequest, {});
    // The member list is already empty here, so requests can go back to the waiting queue without
    // the finished check blocking the next one. After a failed post this loop sees the whole
    // batch.
    for (const RequestPointer& request : unsettled) {
        engine::Guarded("completion", [&] { CheckRetry(request); });
    }
}

// Each element needs a status "s", a result "r" and a ticket "t". The first one that lacks any of
// them ends the reading with false, but results before it have been handed out; the remaining
// requests are left in m_CheckingRequest for the caller to retry.
bool ZServerConnectorV2::TakeResults(const std::string& text) {
    const std::optional<engine::Json> answer = engine::ParseJson(text);
    if (!answer || !answer->is_array()) return false;
    for (const engine::Json& element : answer->get_array()) {
        const engine::Json* status = engine::Find(element, "s");
        const engine::Json* result = engine::Find(element, "r");
        const engine::Json* ticket = engine::Find(element, "t");
        const auto number = status ? engine::ParseNumber<int>(engine::Text(*status)) : std::nullopt;
        if (!number || !result || !ticket) return false;
        engine::Guarded("completion",
                        [&] { TakeResult(*number, engine::Text(*result), engine::Text(*ticket)); });
    }
    return true;
}

void ZServerConnectorV2::TakeResult(int status, const std::string& text, const std::string& ticket) {
    const auto found = GetCheckingRequestByTicket(ticket);
    if (found == m_CheckingRequest.end()) {
        ZLog::Log(ZLog::LOG_FUNCTION, "[ZServerConnector] CheckResponseCallback Could Not Find Ticket {0}",
                  ticket);
        return;
    }
    // The pointer is copied first, since erasing ends the iterator. Erasing before the completion
    // runs also keeps the caller from retrying a request that has its result.
    const RequestPointer request = *found;
    m_CheckingRequest.erase(found);
    if (status != HttpOk) return CheckRetry(request);
    // Asked for each result, because a completion earlier in the same batch may have logged the
    // player out.
    if (IsOver(*request)) return;
    // Comes before the completion, so that the caller of a log-in already finds the new state and
    // token.
    _GatherResult(text, *request);
    request->RaiseResponse(HttpOk, text);
}

// Any good result ends a row of failures. For a log-in, {"err":0,"data":"abc"} connects with the
// token "abc"; an error, missing or null data, or text that is no envelope leads to Disconnected.
void ZServerConnectorV2::_GatherResult(const std::string& text, const ZServerRequest& request) {
    m_DisconnectCount = 0;
    if (!request.IsLogin()) return;
    const std::shared_ptr<ZResponse> response = ZResponse::Parse(text);
    if (response && response->IsSuccess() && response->Data && !response->Data->is_null()) {
        ZLog::Log(ZLog::LOG_FUNCTION, "[ZServerConnector] AccessToken - ");
        OnLoggedIn(request, engine::Text(*response->Data));
    } else {
        _SetState(ZServerConnectorState::Disconnected);
    }
}

// The failure is counted before CanRetry is asked. A request with tries left goes to the end of
// the queue with the same ticket and twice the wait; otherwise its completion gets HttpTimeOut and
// no text.
void ZServerConnectorV2::CheckRetry(const RequestPointer& request) {
    if (IsOver(*request)) return;
    request->IncFailedTime();
    if (!request->CanRetry()) return request->RaiseResponse(HttpTimeOut, "");
    request->Retry();
    m_WaitingToCheckTicket.push_back(request);
}

// The iterator holds only until m_CheckingRequest is next changed; end() means that the ticket is
// not in this check.
std::vector<ZServerConnectorV2::RequestPointer>::iterator ZServerConnectorV2::GetCheckingRequestByTicket(
    std::string_view ticket) {
    return std::find_if(m_CheckingRequest.begin(), m_CheckingRequest.end(),
                        [ticket](const RequestPointer& request) { return request->ResponeTicket == ticket; });
}

// Keeps access tokens out of the log. Without a log-in in the check the text is returned
// unchanged; with one, text that is no JSON array is withheld entirely, as a token could be
// anywhere in it.
std::string ZServerConnectorV2::ForLog(const std::string& text) {
    const bool hasLogin = std::any_of(m_CheckingRequest.begin(), m_CheckingRequest.end(),
                                      [](const RequestPointer& request) { return request->IsLogin(); });
    if (!hasLogin) return text;
    std::optional<engine::Json> answer = engine::ParseJson(text);
    if (!answer || !answer->is_array()) return "";
    for (engine::Json& element : answer->get_array()) {
        const engine::Json* ticket = engine::Find(element, "t");
        const auto request =
            ticket ? GetCheckingRequestByTicket(engine::Text(*ticket)) : m_CheckingRequest.end();
        // A result stays only if its ticket belongs to a request known not to be a log-in. With
        // log-in "a" and request "b" in the check, "b" keeps its "r", while "a" and an unknown "c"
        // lose theirs.
        const bool isKnown = request != m_CheckingRequest.end() && !(*request)->IsLogin();
        if (!isKnown && element.is_object()) element.get_object().erase("r");
    }
    return engine::WriteJson(*answer);
}

}  // namespace ZClientV2
