#pragma once

#include "session/library/ConnectionFollower.h"

namespace ZClientV2 {

// Fetches configuration texts by their names, one after the other. The device keeps a copy of each, and the
// server sends it again only when it has changed. What is asked without a connection, or loses it, waits for
// the next.
class ZGameConfig final : public ConnectionFollower {
public:
    enum class ZGameConfigState { None, Ready, WaitingRequest };
    // The text; "" after a failure or for an unknown name; none when the server counts on a copy that is
    // gone.
    using Completion = engine::Callback<const std::optional<std::string>&>;

    static constexpr std::string_view CONFIGDATA_PREFIX_FILENAME = "Xpkk0NHdrI";

    ZGameConfig() : ConnectionFollower("[ZGameConfig]") {}
    static ZGameConfig* GetInstance();

    void GetConfig(std::string name, Completion callback);
    void Refresh() { m_ProcessingState = ZGameConfigState::Ready; }
    void Shutdown() { m_ProcessingState = ZGameConfigState::None; }

    // The device's copy and its checksum; none and "" without one.
    static std::optional<std::string> LoadCacheData(std::string_view name, std::string& checksum);
    static void SaveCacheData(std::string_view name, std::string_view text);
    // Of the copy's file.
    static std::string GetConfigName(std::string_view name);

private:
    struct WorkingQueue {
        std::string ConfigName;
        std::string CheckSum;
        Completion Callback;
    };

    void FixedStep(float seconds) override;
    void _OnStateChange(ConnectorState state) override;
    void ConfigRefreshCallback(ZServerRequestTypeEnum type, int code, const std::string& text);

    ZGameConfigState m_ProcessingState = ZGameConfigState::None;
    std::deque<WorkingQueue> m_WorkingQueue;
    std::optional<WorkingQueue> m_ProcessingWork;
};

}  // namespace ZClientV2
