/*
 * Passes events of one chat socket on as game events, and the player's words on to the server.
 * Update moves all that the socket has into mEventQueue through Receive, then gives Handle one
 * message, so a burst is spread over frames in its order. The connection handlers share mIsBehind:
 * a break, an error or EndConnect sets it, and the next "open" clears it and asks for what was
 * missed. OnInit must have set URL before BeginConnect builds a socket from it.
 */
#include "features/chat/ZChatManager.h"

#include "core/ZLog.h"
#include "data/CLanguageManager.h"
#include "engine/device/Http.h"
#include "features/chat/SocketIOClient.h"
#include "model/account/ZVIP.h"
#include "model/guild/ZGuild.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZServerManager.h"
#include "session/connection/ZServerConnector.h"

#include <boost/json.hpp>

using engine::Json;
using engine::ToText;
using ERoom = ZChatInfo::ERoom;
using EType = ZChatInfo::EType;

namespace {

void Log(const std::string& text) { ZCore::ZLog::Log(ZCore::ZLog::LOG_FUNCTION, "[ZChatManager] " + text); }
void LogError(const std::string& text) {
    ZCore::ZLog::Log(ZCore::ZLog::LOG_EXCEPTION, "[ZChatManager] " + text);
}

// Callers pass the short name: with a GAMENAME of "abc", "guild_7" becomes "abc.guild_7". A name
// that has the prefix already would get it twice.
std::string RoomOnServer(std::string_view room) { return ZServerManager::GAMENAME + "." + std::string(room); }

// A line of the player; all its values are texts.
Json ContentOf(std::string_view text) {
    const ZUserProfile* player = ZUserProfile::Instance();
    // Without a profile the line still goes out, but with its text alone.
    if (!player) return {{"c", text}};
    return {{"n", player->Name()},
            {"c", text},
            {"v", ToText(player->VIP()._VIP)},
            {"lv", ToText(player->Level())},
            {"avatarID", ToText(player->AvatarID())},
            {"frameID", ToText(player->FrameID())}};
}

}  // namespace

ZChatManager::ZChatManager() = default;
ZChatManager::~ZChatManager() = default;

// A socket that is open keeps the address it was built with; the new one counts from the next
// socket on. Events still waiting are dropped.
void ZChatManager::OnInit(std::string url) {
    mEventQueue.clear();
    URL = std::move(url);
}

void ZChatManager::OnLoginComplete() {
    EndConnect();
    // This must follow EndConnect, which has just set the mark. Otherwise the first "open" after a
    // log-in would run CatchUp as if a connection had been lost.
    mIsBehind = false;
    BeginConnect();
}

void ZChatManager::BeginConnect() {
    const std::string& token = ZClientV2::ZServerConnector::GetInstance()->AccessToken();
    // The socket object counts, not its state: after a break it still exists, and reconnecting is
    // left to it.
    if (mSocket || token.empty()) return;
    IsSameAccountLogin = false;
    const ZUserProfile* player = ZUserProfile::Instance();
    const std::string name = "&displayName=" + engine::UrlEncode(player ? player->Name() : "");
    // EndConnect leaves its events to Update, but a new connection starts without them. An old
    // "disconnect" would otherwise tell listeners of a break that is already over.
    mEventQueue.clear();
    // URL must already hold a query, since the parameters are joined with "&". Token and name are
    // encoded, so that a "&" in a name does not begin another parameter.
    mSocket =
        std::make_unique<SocketIOClient>(URL + "&token=" + engine::UrlEncode(token) + name,
                                         SocketIOClient::Settings{.reconnectDelay = ReconnectTimeInSec});
    Log("Begin Connect: " + URL + name);
}

void ZChatManager::EndConnect() {
    mSocket = nullptr;
    mIsBehind = true;
}

void ZChatManager::Emit(std::string_view name, const Json& argument) {
    if (mSocket) mSocket->Emit(name, argument);
}

void ZChatManager::SendChat(std::string_view message) { Emit("chat message", ContentOf(message)); }

void ZChatManager::SendChatRoom(std::string_view room, std::string_view content) {
    Emit("chat group", {{"r", RoomOnServer(room)}, {"c", ContentOf(content)}});
}

void ZChatManager::SendChatTo(std::string_view jid, std::string_view content) {
    Emit("chat single", {{"t", jid}, {"c", ContentOf(content)}});
}

void ZChatManager::JoinRoom(std::string_view room) { Emit("joinroom", Json(RoomOnServer(room))); }
void ZChatManager::LeaveRoom(std::string_view room) { Emit("leaveroom", Json(RoomOnServer(room))); }

engine::SharedJson ZChatManager::PostSystemNoticeToChat(std::string_view msg) {
    return engine::Share({{"h", 2},
                          {"f", "system"},
                          {"r", ZServerManager::GAMENAME},
                          {"c", {{"n", CLanguageManager::LoadKey("_txt_[system]")}, {"c", msg}}}});
}

void ZChatManager::Receive(std::string_view name, engine::SharedJson argument) {
    using enum EEventType;
    static constexpr std::pair<std::string_view, EEventType> Listened[] = {
        {"open", Connected},      {"error", Error},   {"disconnect", Disconnect}, {"public", ChatPublic},
        {"private", ChatPrivate}, {"notice", Notice}, {"system", System},
    };
    // An event whose name is not in the table is dropped without a log entry.
    for (const auto& [event, type] : Listened) {
        if (event == name) return mEventQueue.push_back({type, std::move(argument)});
    }
}

void ZChatManager::Update(float) {
    if (mSocket) {
        // The socket is emptied each frame although one message is handled: of five events that
        // arrive together at an empty queue, the fifth waits four more frames.
        for (const SocketIOClient::Event& event : mSocket->Pump()) Receive(event.name, event.argument);
    }
    if (mEventQueue.empty()) return;
    // The message leaves the queue before it is handled, because a listener may cause a reconnect,
    // which clears the queue. A reference to its front would then dangle.
    const CMessage message = std::move(mEventQueue.front());
    mEventQueue.pop_front();
    Handle(message);
}

void ZChatManager::Handle(const CMessage& message) {
    const std::string text = message.Argument ? engine::Text(*message.Argument) : "";
    switch (message.EventType) {
        case EEventType::Connected: return OnConnected(text);
        case EEventType::ChatPublic: return OnLine(text, ERoom::Unidentify, "ChatPublic: ");
        case EEventType::ChatPrivate: return OnLine(text, ERoom::Private, "ChatPrivate: ");
        case EEventType::System: return Log("System: " + text);
        case EEventType::Notice: RouteNotice(text); return Log("Notice: " + text);
        case EEventType::Disconnect:
            // The socket is kept, since it reconnects by itself; the mark makes its next "open"
            // catch up.
            mIsBehind = true;
            OnChatReceived.Raise(nullptr, EType::Disconnected, ERoom::Global);
            return LogError("Disconnect");
        case EEventType::Error:
            mIsBehind = true;
            if (message.Argument) OnError(text);
            return;
    }
}

void ZChatManager::OnConnected(const std::string& sid) {
    Log("Connected SID: " + sid);
    // The mark is cleared as it is read, so one break leads to one CatchUp, however many "open"
    // events follow.
    if (std::exchange(mIsBehind, false)) CatchUp();
    OnChatConnected.Raise();
    OnChatReceived.Raise(nullptr, EType::Connected, ERoom::Global);
    const ZUserProfile* player = ZUserProfile::Instance();
    if (player && !player->Guild()._ID.empty()) JoinRoom("guild_" + player->Guild()._ID);
}

// Without a listener the line is neither parsed nor logged. A text that holds no object, such as
// "[1]", is still raised, but with none as its message, so listeners must check for that.
void ZChatManager::OnLine(const std::string& text, ERoom room, std::string_view kind) {
    if (!OnChatReceived.Any()) return;
    const engine::SharedJson line = engine::ParseShared(text);
    OnChatReceived.Raise(line && line->is_object() ? line : nullptr, EType::Chat, room);
    Log(std::string(kind) + text);
}

void ZChatManager::OnError(const std::string& text) {
    LogError(text);
    // Only the start of the text is compared, so words may follow the number. The flag stays until
    // BeginConnect gets as far as building a new socket.
    if (text.starts_with("409")) IsSameAccountLogin = true;
}
