/*
 * Keeps the rooms the server last listed, asks a game controller to start new ones, and runs a
 * quick match as a state machine. The match's callbacks only store an answer and set the state;
 * FixedStep acts on it, so listeners hear the outcome from there. Lists and match requests go
 * through Ask, which notes their log-in, and ForgetOlderLogin uses that to end waits whose answer
 * will not come. All of them share m_ProcessingState, where SetProcessing keeps lists and room
 * creation from overwriting a match.
 */
#include "session/library/ZRoomManager.h"

#include "core/Common.Root.h"
#include "core/ZLog.h"
#include "core/web/HttpStatus.h"
#include "core/web/ZHttpService.h"
#include "engine/Random.h"
#include "engine/scene/ComponentSingleton.h"
#include "session/library/Documents.h"
#include "session/library/ZGameController.h"

namespace ZClientV2 {

using namespace ZCore;
using enum ZRoomManager::RoomManagerState;
using enum ZServerRequestTypeEnum;

namespace {

using Room = ZRoomManager::GameRoom;
constexpr auto Required = engine::Presence::Required;

constexpr std::string_view NoTicket = "-1";
// Before the ticket stand a "0" and a separator.
constexpr size_t TicketBegin = 2;

const engine::JsonField<Room> RoomFields[] = {
    {"m_GameName", Documents::ReadText<&Room::GameName>, Required},
    {"m_CustomInfo", Documents::ReadObject<&Room::CustomInfo>, Required},
    {"m_GameVer", Documents::ReadText<&Room::GameVer>, Required},
    {"m_ID", Documents::ReadText<&Room::ID>, Required},
};

}  // namespace

ZRoomManager* ZRoomManager::GetInstance() {
    return engine::OnlyComponent<ZRoomManager>("ZRoomManager", Common::GetRootNode());
}

void ZRoomManager::FixedStep(float seconds) {
    // Runs before the switch, so a ticket request lost with its log-in becomes
    // QuickMatchRequestDone here and is ended as failed in this same step.
    ForgetOlderLogin();
    switch (m_ProcessingState) {
        case QuickMatchRequestDone: return BeginChecks();
        case QuickMatchCheckResponse: return CheckWhenDue(seconds);
        case QuickMatchDone: return EndQuickMatch(true, m_QuickMatchResult);
        default: return;
    }
}

bool ZRoomManager::Ask(ZServerRequestTypeEnum type, FormData payload, Answer answer) {
    ZServerConnector* connector = ZServerConnector::GetInstance();
    if (!connector->Request(type, std::move(payload), {this, answer})) return false;
    mAskedUnder = connector->LoginNumber();
    return true;
}

// The connector drops the answers of a log-in that is over: they count as failures.
void ZRoomManager::ForgetOlderLogin() {
    if (mAskedUnder == 0 || mAskedUnder == ZServerConnector::GetInstance()->LoginNumber()) return;
    // Zero makes this run once per change of log-in; the next accepted Ask sets the number again.
    mAskedUnder = 0;
    SetProcessing(false);
    // A lost ticket request ends the match. A lost question for the result only goes back to
    // counting down, since the ticket is kept and CheckWhenDue has already restarted the timer.
    if (m_ProcessingState == QuickMatchRequest)
        QuickMatchRequestCallback(ZServiceMpMatchingRequest, HttpTimeOut, "");
    if (m_ProcessingState == QuickMatchWaitingResponse) m_ProcessingState = QuickMatchCheckResponse;
}

void ZRoomManager::SetProcessing(bool isProcessing) {
    // A match owns the state from QuickMatchRequest to QuickMatchDone. A room list asked for
    // during QuickMatchWaitingResponse leaves that state alone, both when it goes out and when its
    // answer arrives.
    const bool isMatching = m_ProcessingState != None && m_ProcessingState != Processing;
    if (!isMatching) m_ProcessingState = isProcessing ? Processing : None;
}

std::shared_ptr<Room> ZRoomManager::GetRoomByID(std::string_view id) const {
    return Documents::WithID(m_Database, id);
}

bool ZRoomManager::RefreshRoomList(const std::string& filter) {
    // The server knows this key with its blank.
    if (!Ask(ZServiceGetRoomlist, {{"query ", filter}}, &ZRoomManager::RoomListCallback)) return false;
    SetProcessing(true);
    return true;
}

void ZRoomManager::RoomListCallback(ZServerRequestTypeEnum, int code, const std::string& text) {
    SetProcessing(false);
    // Any other code, and any text that is no list, leaves m_Database as it was, and nobody is
    // told.
    const engine::SharedJson list = code == HttpOk ? engine::ParseShared(text) : nullptr;
    if (!list || !engine::IsList(*list)) return;
    const auto [added, removed] = Documents::Merge(m_Database, engine::Items(*list), RoomFields);
    for (const std::string& id : added) ZLog::Log(ZLog::LOG_FUNCTION, "[ZRoomManager] Add Game Room {0}", id);
    for (const std::string& id : removed) {
        ZLog::Log(ZLog::LOG_FUNCTION, "[ZRoomManager] Remove Game Room {0}", id);
    }
    OnRoomListChange.Raise();
}

bool ZRoomManager::CreateRoom(const std::string& gameName, const std::string& gameVersion,
                              std::span<const std::string> args) {
    const auto host = ZGameController::GetInstance()->ChoiceGameController("GSC");
    if (!host) return false;
    const FormData form{{"game_name", gameName},
                        {"game_ver", gameVersion},
                        {"keepallive_mode", "http"},
                        {"att", engine::Join(args, ",")}};
    ZHttpService::GetInstance()->AddRequest({host->URL("start_process"),
                                             ZHttpService::HTTPRequestMethod::POST,
                                             form,
                                             {this, &ZRoomManager::CreateRoomCallback}});
    SetProcessing(true);
    return true;
}

// The code is not looked at: any answer ends Processing. m_Database changes only with the next
// room list.
void ZRoomManager::CreateRoomCallback(int, const std::string& text, const std::shared_ptr<void>&) {
    ZLog::Log(ZLog::LOG_FUNCTION, "[ZRoomManager] CreateRoomCallback {0}", text);
    SetProcessing(false);
}

bool ZRoomManager::QuickMatch(int quickmatchGroupID, const std::string& /*gameName*/,
                              const std::string& gameVersion) {
    if (m_ProcessingState != None) return false;
    m_QuickMatchRequestTicket.clear();
    m_QuickMatchResult.clear();
    const FormData form{{"group", engine::ToText(quickmatchGroupID)}, {"gamever", gameVersion}};
    if (!Ask(ZServiceMpMatchingRequest, form, &ZRoomManager::QuickMatchRequestCallback)) return false;
    m_ProcessingState = QuickMatchRequest;
    return true;
}

void ZRoomManager::QuickMatchRequestCallback(ZServerRequestTypeEnum, int code, const std::string& text) {
    m_ProcessingState = QuickMatchRequestDone;
    // An answer such as "0-abc" gives the ticket "abc"; "0" alone is too short and counts as a
    // failure. The character after the zero is skipped without being tested.
    const bool hasTicket = code == HttpOk && text.starts_with('0') && text.size() >= TicketBegin;
    m_QuickMatchRequestTicket = hasTicket ? std::string_view(text).substr(TicketBegin) : NoTicket;
    ZLog::Log(ZLog::LOG_FUNCTION, "[ZRoomManager]QuickMatchRequestCallback {0}", text);
}

void ZRoomManager::BeginChecks() {
    if (m_QuickMatchRequestTicket == NoTicket) return EndQuickMatch(false, "-1-Quick Match Request Failed");
    m_ProcessingState = QuickMatchCheckResponse;
    m_QuickMatchResultCheckCount = 0;
    WaitForCheck();
}

void ZRoomManager::WaitForCheck() {
    m_QuickMatchCheckResponseTimer.SetCountDown(
        engine::Random(QUICK_MATCH_CHECK_RESPONSE_INTERVAL_MIN, QUICK_MATCH_CHECK_RESPONSE_INTERVAL_MAX));
}

void ZRoomManager::CheckWhenDue(float seconds) {
    m_QuickMatchCheckResponseTimer.Update(seconds);
    if (!m_QuickMatchCheckResponseTimer.IsJustDone()) return;
    // Counted before asking: the first five expiries each try a question and the sixth gives up,
    // so a match asks five times at most, with a wait of 3 to 10 seconds before each.
    if (++m_QuickMatchResultCheckCount >= QUICK_MATCH_MAX_CHECK_RESULT) {
        return EndQuickMatch(false, "-1-Maximum Number Checking Result Reached");
    }
    // Restarted before asking, so that a refused request or an answer without a room finds a fresh
    // wait. A refused request has still used up one of the tries.
    WaitForCheck();
    const FormData form{{"reqid", m_QuickMatchRequestTicket}};
    if (Ask(ZServiceMpMatchingResult, form, &ZRoomManager::QuickMatchResultCallback)) {
        m_ProcessingState = QuickMatchWaitingResponse;
    }
}

void ZRoomManager::QuickMatchResultCallback(ZServerRequestTypeEnum, int code, const std::string& text) {
    // A failed request and these two answers mean asking again later, under the same ticket.
    const bool namesRoom = code == HttpOk && text != "-1-Room Not Found" && text != "-2-Room Not Ready";
    if (namesRoom) m_QuickMatchResult = text;
    m_ProcessingState = namesRoom ? QuickMatchDone : QuickMatchCheckResponse;
    ZLog::Log(ZLog::LOG_FUNCTION, "[ZRoomManager]QuickMatchResultCallback {0}", text);
}

// Whoever listens may begin the next one at once.
void ZRoomManager::EndQuickMatch(bool found, std::string text) {
    // None comes before the event because QuickMatch refuses any other state. The text is a copy
    // because a listener that calls QuickMatch clears m_QuickMatchResult, which FixedStep passes
    // in.
    m_ProcessingState = None;
    OnQuickMatchResult.Raise(found, text);
}

}  // namespace ZClientV2
