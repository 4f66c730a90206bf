/*
 * Reports on a room over HTTP and measures how long it has been empty. ParseCommandline fills in
 * the room's ID and the links that Post needs, SetRoomInfo collects what is to be told, and
 * SendStartupInfo and Update send it. They share m_HasDataChanged, which SetRoomInfo raises,
 * SerializeRoomInfo reads and Post clears.
 */
#include "realtime/server/ZServerComunicateCompoment.h"

#include "core/ZLog.h"
#include "engine/Json.h"
#include "realtime/server/ZBaseGameServer.h"

#include <boost/json.hpp>

namespace ZNetworkLayer {

using ZClientV2::ZHttpService;
using ZCore::ZLog::Log;

namespace {

using Link = ZServerComunicateCompoment;

// Ties an option to the string it fills, so another text option needs only a field and a row
// below. The log level is a number and is handled in ParseCommandline itself.
struct TextOption {
    std::string_view name;
    std::string Link::*setting;
};
constexpr TextOption TextOptions[] = {
    {"-gamename", &Link::GameName},
    {"-roomid", &Link::RoomID},
    {"-keepallivelink", &Link::KeepAlliveLink},
    {"-startuplink", &Link::StartupLink},
    {"-externalip", &Link::ExternalIP},
};

}  // namespace

ZServerComunicateCompoment::ZServerComunicateCompoment(ZBaseGameServer& server, int keepAlliveInterval,
                                                       int maximumIdleTime)
    : KeepAlliveInterval(keepAlliveInterval),
      MaximumIdleTime(maximumIdleTime),
      m_Server(server),
      RoomInfo(std::make_unique<engine::JsonObject>()) {
    // The first report is due after one second, and Update then sets the full interval. With an
    // interval of 30, reports fall at about 1, 31 and 61 seconds.
    m_KeepAlliveTimer.SetCountDown(1);
    m_ExitTimer.SetCountDown(static_cast<float>(maximumIdleTime));
}

// Defined here because the header only declares the JSON object, and its unique_ptr needs the
// complete type to destroy it.
ZServerComunicateCompoment::~ZServerComunicateCompoment() = default;

bool ZServerComunicateCompoment::ParseCommandline(std::string_view commandline) {
    Log(ZCore::ZLog::LOG_FUNCTION, "[ZServerComunicateCompoment] Parse CommandLine Input {0}", commandline);
    // Only these two start afresh. The links, the external IP and the log level keep their values
    // when the text does not name them.
    RoomID.clear();
    GameName.clear();
    const std::vector<std::string_view> tokens = engine::Split(commandline, ' ');
    for (size_t i = 0; i < tokens.size(); ++i) {
        const auto option = std::ranges::find(TextOptions, tokens[i], &TextOption::name);
        const bool isLogLevel = tokens[i] == "-loglevel";
        if (option == std::end(TextOptions) && !isLogLevel) continue;
        // The value is the token right after the option. A failure leaves the options read before
        // it in place.
        if (i + 1 == tokens.size()) return false;
        if (!isLogLevel) {
            this->*option->setting = tokens[i + 1];
            continue;
        }
        const std::optional<int> level = engine::ParseNumber<int>(tokens[i + 1]);
        if (!level) return false;
        LogLevel = *level;
    }
    Log(ZCore::ZLog::LOG_FUNCTION,
        "[ZServerComunicateCompoment] Parse CommandLine Output {0} - {1} - {2} - {3} - {4} - {5}", GameName,
        RoomID, LogLevel, KeepAlliveLink, StartupLink, ExternalIP);
    return true;
}

void ZServerComunicateCompoment::SetRoomInfo(const std::string& key, const engine::Json& value) {
    RoomInfo->insert_or_assign(key, value);
    m_HasDataChanged = true;
}

std::string ZServerComunicateCompoment::SerializeRoomInfo() {
    // The text is written again only after a change. The flag stays up, since Post has yet to
    // report it.
    if (m_HasDataChanged) m_SerializeRoomInfo = engine::WriteJson(*RoomInfo);
    return m_SerializeRoomInfo;
}

void ZServerComunicateCompoment::SendStartupInfo() {
    Post(StartupLink, {this, &ZServerComunicateCompoment::_StartupCallback});
}

void ZServerComunicateCompoment::_StartupCallback(int, const std::string& answer,
                                                  const std::shared_ptr<void>&) {
    Log(ZCore::ZLog::LOG_WARNING, "[ZServerComunicateCompoment] _StartupCallback Result " + answer);
}

void ZServerComunicateCompoment::Post(const std::string& url, ZHttpService::HTTPCallback callback) {
    if (RoomID.empty() || url.empty()) return;
    const std::string info = SerializeRoomInfo();
    // After a change, room 7 sends OK@@7@@1@@ and the JSON; with nothing new it sends OK@@7@@0@@
    // and the same JSON. The flag may be cleared only after both the text and the digit have used
    // it.
    const std::string data = engine::Format("OK@@{0}@@{1}@@{2}", RoomID, m_HasDataChanged ? 1 : 0, info);
    m_HasDataChanged = false;
    ZHttpService::GetInstance()->AddRequest(
        {url, ZHttpService::HTTPRequestMethod::POST, {{"id", RoomID}, {"data", data}}, std::move(callback)});
}

void ZServerComunicateCompoment::Update(float dt) {
    m_KeepAlliveTimer.Update(dt);
    if (m_KeepAlliveTimer.IsJustDone()) {
        // Without a room ID or a link Post sends nothing, yet the timer starts again.
        Post(KeepAlliveLink, nullptr);
        m_KeepAlliveTimer.SetCountDown(static_cast<float>(KeepAlliveInterval));
    }
    // A single connection sets the idle time back to its full length, so only an unbroken stretch
    // without any raises NeedQuit.
    if (m_Server.GetConnectionCount() > 0)
        return m_ExitTimer.SetCountDown(static_cast<float>(MaximumIdleTime));
    m_ExitTimer.Update(dt);
    if (!m_ExitTimer.IsJustDone()) return;
    NeedQuit = true;
    Log(ZCore::ZLog::LOG_WARNING, "[ZServerComunicateCompoment] _ExitServer");
}

}  // namespace ZNetworkLayer
