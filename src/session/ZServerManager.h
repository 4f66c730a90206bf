#pragma once

#include "engine/Component.h"
#include "engine/Event.h"
#include "session/BuildConfig.h"
#include "session/HubManager.h"

#include <optional>

// The hub of the online game. It stands in the first scene, lives as long as the game, holds the settings
// around the server, and owns and drives the online managers.
class ZServerManager : public engine::Component {
public:
    // Of this build, until the server or the player chooses others.
    static inline std::string CLIENT_VERSION_MAJOR, CLIENT_VERSION_MINOR, PVP_VERSION, GAMEHUB;
    static inline std::string GAMENAME;  // the game server that the player chose
    static inline std::string BASE_ADDRESS, FRONT_END_PORT;
    static inline std::string DLC_BASE_ADDRESS, DLC_VERSION, DLC_PORT, BUILD_DLC_ENTRY;
    static inline std::string GAME_CONFIG_KEY;
    static inline std::optional<std::string> CP, OS;  // for log-ins; never set so far
    static inline bool DEBUG = false;                 // the test game service
    static inline std::string DEFAULT_ZSERVER_PROTOCOL, DEFAULT_ZSERVER_ADDRESS;
    static inline std::string DEFAULT_ZPUSH_SERVER_URL;  // chat

    // None before the first scene.
    static ZServerManager* Instance();

    // The content packages that ship with the game are in use.
    void OnBootComplete();
    // The sound settings of this device are heard from now on.
    void UpdateSetting();
    // Connects the game to a server; without a chat address to the chat of this build. May be called again.
    void ZServerStarting(const std::string& protocol, const std::string& address,
                         const std::optional<std::string>& pushURL);
    static void SwitchServer(const std::string& gameName);
    static const std::string& GetVideoAdsRewardUDID() { return _BuildConfig::REWARDED_ANDROID_AD_ID; }

    // One of the registered managers, by its class.
    template <class T>
    T* Manager() const;

    enum class ConnectionLoss { RequestFailed, AccessTokenInvalid };
    engine::Event<ConnectionLoss> OnConnectionLost;

protected:
    void Created() override;
    void FrameStep(float seconds) override;
    void ApplicationPause(bool begins) override;
    void ApplicationQuit() override;

private:
    static void TakeBuildSettings();
    static void FillSlots();
    void ZServerManager_OnAccessTokenExpired();
    void ZServerManager_OnRequestError();

    std::vector<std::unique_ptr<HubManager>> mManagers;
};

template <class T>
T* ZServerManager::Manager() const {
    for (const auto& manager : mManagers) {
        if (T* found = dynamic_cast<T*>(manager.get())) return found;
    }
    return nullptr;
}
