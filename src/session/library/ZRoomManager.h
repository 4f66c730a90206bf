#pragma once

#include "core/ZTimer.h"
#include "engine/Json.h"
#include "session/connection/ZServerConnector.h"

namespace ZClientV2 {

// The rooms that the server reports, the founding of new ones, and the quick match that finds one. Lists and
// foundings do not disturb a quick match.
class ZRoomManager final : public engine::Component {
public:
    enum class RoomManagerState {
        None,
        Processing,
        QuickMatchRequest,
        QuickMatchRequestDone,
        QuickMatchCheckResponse,
        QuickMatchWaitingResponse,
        QuickMatchDone
    };

    struct GameRoom {
        std::string ID, GameVer, GameName;
        engine::SharedJson CustomInfo;  // an object, or none
    };

    // Seconds before each question for the result; when the wait ends for the sixth time it gives up.
    static constexpr float QUICK_MATCH_CHECK_RESPONSE_INTERVAL_MIN = 3;
    static constexpr float QUICK_MATCH_CHECK_RESPONSE_INTERVAL_MAX = 10;
    static constexpr int QUICK_MATCH_MAX_CHECK_RESULT = 6;

    static ZRoomManager* GetInstance();

    // These three tell whether their request went out. A quick match begins only while nothing is under way.
    bool RefreshRoomList(const std::string& filter = "{}");
    bool CreateRoom(const std::string& gameName, const std::string& gameVersion,
                    std::span<const std::string> args);
    bool QuickMatch(int quickmatchGroupID, const std::string& gameName, const std::string& gameVersion);

    const std::vector<std::shared_ptr<GameRoom>>& GetAllRooms() const { return m_Database; }
    std::shared_ptr<GameRoom> GetRoomByID(std::string_view id) const;

    engine::Event<> OnRoomListChange;
    // Whether a room was found; then the server's answer, or why there is none.
    engine::Event<bool, const std::string&> OnQuickMatchResult;

private:
    using Answer = void (ZRoomManager::*)(ZServerRequestTypeEnum, int, const std::string&);

    void FixedStep(float seconds) override;
    bool Ask(ZServerRequestTypeEnum type, FormData payload, Answer answer);
    void ForgetOlderLogin();
    void SetProcessing(bool isProcessing);
    void RoomListCallback(ZServerRequestTypeEnum type, int code, const std::string& text);
    void CreateRoomCallback(int code, const std::string& text, const std::shared_ptr<void>& customData);

    void QuickMatchRequestCallback(ZServerRequestTypeEnum type, int code, const std::string& text);
    void QuickMatchResultCallback(ZServerRequestTypeEnum type, int code, const std::string& text);
    void BeginChecks();
    void WaitForCheck();
    void CheckWhenDue(float seconds);
    void EndQuickMatch(bool found, std::string text);

    std::vector<std::shared_ptr<GameRoom>> m_Database;
    RoomManagerState m_ProcessingState = RoomManagerState::None;
    int mAskedUnder = 0;  // the log-in of the last request, or 0
    std::string m_QuickMatchRequestTicket;
    ZCore::ZTimer m_QuickMatchCheckResponseTimer;
    int m_QuickMatchResultCheckCount = 0;
    std::string m_QuickMatchResult;
};

}  // namespace ZClientV2
