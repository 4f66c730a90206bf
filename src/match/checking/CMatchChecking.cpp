/*
 * Takes requests to check replays and moves each through a ring of slots, where the slot's index
 * is the ticket. Process hands out a ticket, Update starts its download, and DownloadComplete
 * stores the text; the checker then calls NextReplay and CheckingComplete, and a reminder collects
 * the verdict and frees the slot. mCurrentIndex is the last ticket given out and mCompleteIndex
 * the last one finished, so checking follows the order of the requests. The methods that take
 * mLock call helpers that rely on it being held.
 */
#include "match/checking/CMatchChecking.h"

#include "core/web/ZHttpService.h"
#include "engine/Clock.h"
#include "engine/Enum.h"
#include "engine/Log.h"

using engine::Format;
using engine::LogInfo;
using VORN::EGameCheckField;
using VORN::EGameCheckResponse;
using VORN::EGameCheckTag;
using ZClientV2::ZHttpService;
using enum EGameCheckResponse;

namespace {

// Wraps at the end of the ring: behind REQUEST_LIMIT - 1 comes 0.
int After(int ticket) { return (ticket + 1) % CMatchChecking::REQUEST_LIMIT; }

std::string Body(EGameCheckResponse response) { return Format("{0}.", static_cast<int>(response)); }

bool HasTag(std::string_view path, EGameCheckTag tag) {
    return path.starts_with("/" + engine::EnumName(tag) + "/");
}

// None when the query has this field and no other.
std::optional<EGameCheckResponse> FaultOf(const ZSimpleHTTPServer::Query& query, EGameCheckField field) {
    if (query.size() != 1) return IncorrectNumberOfFields;
    const std::string_view name = field == EGameCheckField::Replay ? "ReplayFile" : "Ticket";
    if (query.front().first != name) return IncorrectFieldName;
    return std::nullopt;
}

}  // namespace

CMatchChecking::CMatchChecking(uint16_t port, std::vector<std::string> replayHosts, std::string address)
    : ZSimpleHTTPServer(port, std::move(address)), mReplayHosts(std::move(replayHosts)) {}

std::string CMatchChecking::Process(const Request& request) {
    const std::lock_guard guard(mLock);
    if (request.method != "GET") return Body(IncorrectRequestMethod);
    if (HasTag(request.path, EGameCheckTag::GameCheck_Request)) return RequestCheck(request.query);
    if (HasTag(request.path, EGameCheckTag::GameCheck_Remind)) return Body(Remind(request.query));
    return Body(IncorrectTagName);
}

std::string CMatchChecking::RequestCheck(const Query& query) {
    if (const auto fault = FaultOf(query, EGameCheckField::Replay)) return Body(*fault);
    const std::string& address = query.front().second;
    if (!IsAllowed(address)) return Body(IncorrectFieldType);
    const int ticket = After(mCurrentIndex);
    // A set replay marks a taken slot, even before its text has arrived. Only the next slot in
    // turn is tried, so one uncollected ticket there means busy although others may be free;
    // mCurrentIndex then stays, and the next request tries the same slot.
    if (SlotOf(ticket).replay) return Body(ServerBusy);
    mCurrentIndex = ticket;
    SlotOf(ticket) = {.replay = "", .result = ResultsNotYetComputed, .addressToFetch = address};
    LogInfo(Format("TicketNumber={0}", ticket));
    Announce(query);
    // The reply is the response's number, a dot and then the ticket.
    return Body(TicketNumber) + engine::ToText(ticket);
}

// The slash behind the host keeps "https://good.net@evil.net/" and "https://good.net.evil.net/" out.
bool CMatchChecking::IsAllowed(std::string_view address) const {
    return std::ranges::any_of(mReplayHosts, [address](const std::string& host) {
        return !host.empty() &&
               (address.starts_with("http://" + host + "/") || address.starts_with("https://" + host + "/"));
    });
}

// A verdict is given out once: collecting it frees the slot, and asking again answers
// TicketDontExist. A ticket still waiting keeps its slot and can be asked about repeatedly.
EGameCheckResponse CMatchChecking::Remind(const Query& query) {
    if (const auto fault = FaultOf(query, EGameCheckField::Ticket)) return *fault;
    const std::optional<int> ticket = engine::ParseNumber<int>(query.front().second);
    if (!ticket) return IncorrectFieldType;
    if (*ticket < 0 || *ticket >= REQUEST_LIMIT) return TicketDontExist;
    const EGameCheckResponse result = SlotOf(*ticket).result;
    if (result == ResultResponded) return TicketDontExist;
    if (result == ResultsNotYetComputed) return result;
    LogInfo(Format("{0} (ticket={1})", engine::EnumName(result), *ticket));
    SlotOf(*ticket) = {.result = ResultResponded};
    return result;
}

void CMatchChecking::Update() {
    {
        // The inner block releases the lock before the server's own Update runs, since Process
        // takes it for itself.
        const std::lock_guard guard(mLock);
        // The oldest first.
        for (int turn = 0; turn < REQUEST_LIMIT; ++turn) Download(After(mCurrentIndex + turn));
        FreeOverdue();
    }
    ZSimpleHTTPServer::Update();
}

void CMatchChecking::Download(int ticket) {
    Slot& slot = SlotOf(ticket);
    // Taking the address out of the slot makes sure that later frames do not start the same
    // download again.
    const std::optional<std::string> address = std::exchange(slot.addressToFetch, std::nullopt);
    if (!address) return;
    // The time limit runs from the start of the download, not from the request.
    slot.deadline = engine::SecondsSinceStart() + TicketLifetime;
    const auto onAnswer = [this, ticket](int status, const std::string& text, const std::shared_ptr<void>&) {
        DownloadComplete(status, text, ticket);
    };
    ZHttpService::HTTPRequestData request(*address, ZHttpService::HTTPRequestMethod::GET, {this, onAnswer});
    request.FollowsRedirections = false;  // they could lead to any host
    ZHttpService::GetInstance()->AddRequest(std::move(request));
}

void CMatchChecking::FreeOverdue() {
    const double now = engine::SecondsSinceStart();
    const auto isOverdue = [now](const Slot& slot) { return slot.deadline && now > *slot.deadline; };
    for (Slot& slot : mSlots) {
        // A verdict that nobody collected in time can go from anywhere in the ring, as its ticket
        // is already behind mCompleteIndex.
        if (isOverdue(slot) && slot.result != ResultsNotYetComputed) slot = {.result = ResultResponded};
    }
    // Those without a verdict leave in their order, so that the next verdict finds its ticket.
    while (isOverdue(SlotOf(After(mCompleteIndex)))) {
        mCompleteIndex = After(mCompleteIndex);
        SlotOf(mCompleteIndex) = {.result = ResultResponded};
        mIsFree = !SlotOf(After(mCompleteIndex)).replay;
    }
}

void CMatchChecking::DownloadComplete(int /*status*/, const std::string& text, int ticket) {
    const std::lock_guard guard(mLock);
    LogInfo(Format("___DownloadComplete (ticket = {0})", ticket));
    // A ticket that was freed meanwhile stays free.
    if (ticket < 0 || ticket >= REQUEST_LIMIT || !SlotOf(ticket).replay) return;
    SlotOf(ticket).replay = text;
    SlotOf(ticket).isDownloaded = true;
    if (std::exchange(mIsFree, false)) LogInfo("___DownloadComplete (check immediately)");
}

std::optional<std::string> CMatchChecking::NextReplay() {
    const std::lock_guard guard(mLock);
    // Only the ticket behind the last finished one is offered. If ticket 5 is downloaded before 4,
    // it waits until 4 has a verdict or is overdue.
    Slot& slot = SlotOf(After(mCompleteIndex));
    if (slot.result != ResultsNotYetComputed || !slot.isDownloaded) return std::nullopt;
    // Without a deadline, FreeOverdue can't free the ticket while it is being checked, which would
    // give its verdict to the next one.
    slot.deadline.reset();
    return slot.replay;
}

void CMatchChecking::CheckingComplete(bool isCorrect) {
    const std::lock_guard guard(mLock);
    // The same ticket that NextReplay offered, as long as mCompleteIndex has not moved in between.
    const int ticket = After(mCompleteIndex);
    LogInfo(Format("_____CheckingComplete (ticket = {0})", ticket));
    Slot& slot = SlotOf(ticket);
    if (slot.result != ResultsNotYetComputed) return;
    mCompleteIndex = ticket;
    slot.result = isCorrect ? ResultCorrect : ResultIncorrect;
    // A new time limit begins, now for collecting the verdict.
    slot.deadline = engine::SecondsSinceStart() + TicketLifetime;

    const int next = After(ticket);
    if (SlotOf(next).replay) return LogInfo(Format("_____CheckingComplete (check ticket = {0})", next));
    LogInfo(Format("_____CheckingComplete (can't check ticket = {0} because Results={1}", next,
                   engine::EnumName(SlotOf(next).result)));
    mIsFree = true;
}
