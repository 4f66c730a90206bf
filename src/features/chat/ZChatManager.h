#pragma once

#include "engine/Event.h"
#include "features/chat/ZChatInfo.h"
#include "session/HubManager.h"

#include <deque>

class SocketIOClient;

// The player's connection to the chat server: lines go out and come in, and the server's notices reach the
// features that they concern. It handles one event a frame. The game goes on without it.
class ZChatManager final : public HubManager {
public:
    ZChatManager();
    ~ZChatManager() override;

    // Where the chat server is. It does not connect yet.
    void OnInit(std::string url);
    // The profile has been loaded: connects anew.
    void OnLoginComplete();
    // Does nothing while it is connected, or nobody is logged in. A connection that breaks mends itself.
    void BeginConnect();
    // What has come so far is still handled.
    void EndConnect();

    // Without a connection these do nothing. Rooms are named without the game: "guild_7".
    void SendChat(std::string_view message);
    void SendChatRoom(std::string_view room, std::string_view content);
    void SendChatTo(std::string_view jid, std::string_view content);
    void JoinRoom(std::string_view room);
    void LeaveRoom(std::string_view room);
    // A line of the game's own, in the form of a received one. It is neither sent nor raised.
    static engine::SharedJson PostSystemNoticeToChat(std::string_view msg);

    // Takes an event as the socket hands it over: its name, and its argument or none.
    void Receive(std::string_view name, engine::SharedJson argument);

    void OnServerStarting(const std::string& pushURL) override { OnInit(pushURL); }
    void Update(float seconds) override;
    void OnApplicationPause() override { EndConnect(); }
    void OnApplicationResume() override { BeginConnect(); }

    // The one screen that listens uses Set. It gets the message, or none; the room of a public line is
    // Unidentify. While nobody listens, lines and most notices are dropped.
    engine::Event<const engine::SharedJson&, ZChatInfo::EType, ZChatInfo::ERoom> OnChatReceived;
    engine::Event<> OnChatConnected;
    // A real-time battle has been found, at "ip" and "port".
    engine::Event<const engine::Json&> OnPKMatchingResult;

    std::string URL;
    int ReconnectTimeInSec = 5;
    // The account has logged in on another device, since the last BeginConnect.
    bool IsSameAccountLogin = false;

private:
    enum class EEventType { Error, Connected, ChatPublic, ChatPrivate, Notice, System, Disconnect };
    struct CMessage {
        EEventType EventType;
        engine::SharedJson Argument;  // or none
    };

    void Emit(std::string_view name, const engine::Json& argument);
    void Handle(const CMessage& message);
    void OnConnected(const std::string& sid);
    void OnLine(const std::string& text, ZChatInfo::ERoom room, std::string_view kind);
    void OnError(const std::string& text);

    // Asks for what notices have told while there was no connection: nobody repeats them.
    static void CatchUp();
    void RouteNotice(const std::string& text);
    static void ProcessNoticeType1(std::string_view msgContent);
    void ProcessNoticeType2(const engine::SharedJson& full, const engine::Json& notice);
    void LookUpAttacker(const engine::Json& notice);
    void _OnQueryVcardComplete();

    std::unique_ptr<SocketIOClient> mSocket;
    std::deque<CMessage> mEventQueue;
    bool mIsBehind = false;        // notices may have been missed since the log-in
    engine::SharedJson NoticeDic;  // the latest attack on the player, which waits for the attacker's card
};
