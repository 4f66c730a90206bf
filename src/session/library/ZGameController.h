#pragma once

#include "session/library/ConnectionFollower.h"

namespace ZClientV2 {

// The hosts that the server reports, fetched whenever somebody logs in.
class ZGameController final : public ConnectionFollower {
public:
    enum class ZGameControllerState {
        None,
        Refresh,
        Waiting,
        Complete,
        ErrorWhileRefreshing,
        ErrorWhileParseRefreshingData
    };

    struct GameController {
        // Where a request for that path goes.
        std::string URL(std::string_view path) const;

        std::string ID;
        std::string Type;     // "GSC" hosts rooms; the others are named as their game service
        std::string Address;  // host and port
        int NumRoomAllive = 0;
    };
    using Controllers = std::vector<std::shared_ptr<GameController>>;

    ZGameController() : ConnectionFollower("[ZGameController]") {}
    static ZGameController* GetInstance();

    void Refresh() { m_ProcessingState = ZGameControllerState::Refresh; }
    void Shutdown() { m_ProcessingState = ZGameControllerState::None; }
    ZGameControllerState State() const { return m_ProcessingState; }

    // The first one with that ID or of that kind, however busy it is; or none.
    std::shared_ptr<GameController> GetGameController(std::string_view id) const;
    std::shared_ptr<GameController> ChoiceGameController(std::string_view type) const;
    Controllers GetGameControllerByType(std::string_view type) const;

private:
    void FixedStep(float seconds) override;
    void _OnStateChange(ConnectorState state) override;
    void OnAnswer(ZServerRequestTypeEnum type, int code, const std::string& text);
    // The state that the answer leads to.
    ZGameControllerState TakeAnswer(const std::string& text);

    ZGameControllerState m_ProcessingState = ZGameControllerState::None;
    Controllers m_Database;
};

}  // namespace ZClientV2
