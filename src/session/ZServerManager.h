#pragma once

#include "engine/Callback.h"
#include "engine/Event.h"
#include "engine/Json.h"
#include "engine/scene/Component.h"
#include "session/BuildConfig.h"
#include "session/HubManager.h"
#include "session/SNSType.h"

namespace ZClientV2 {
class ZResponse;
}
class FacebookSDK;
class TaviSDK;
class ZCustomerServices;
class ZOnlineParam;

// The hub of the online game. It stands in the first scene, lives as long as the game, holds the settings
// around the server, and owns and drives the online managers.
class ZServerManager : public engine::Component {
public:
    // One game server of the directory.
    struct LogicGameServer {
        // False when it has no names, or a value is of the wrong kind.
        bool LoadData(const engine::Json& data);
        // Which of the four icons shows how full it is: 0 for the fullest.
        int GetServerStatus() const;

        int Full = 0;
        std::string LogicName;  // for SwitchServer
        std::string DisplayName;
        std::string Group = "default";
        bool IsDefault = false;
        bool IsAllowLogin = true;
    };

    // Whether anybody can play at present.
    struct GameServerStatus {
        // False when a switch is no truth value.
        bool Parse(const engine::Json& data);

        bool IsMaintenance = false;
        std::string MaintenanceMsg;
        bool IsNeedToUpdate = false;
        std::string ForceUpdateURL;
    };

    // Whom an event is for: "level", ">=", "10".
    struct Filter {
        std::string subject, comparison, number;
    };

    // Of this build, until the server or the player chooses others.
    static inline std::string CLIENT_VERSION_MAJOR, CLIENT_VERSION_MINOR, PVP_VERSION, GAMEHUB;
    static inline std::string GAMENAME;  // the game server that the player chose
    static inline std::string BASE_ADDRESS, FRONT_END_PORT;
    static inline std::string DLC_BASE_ADDRESS, DLC_VERSION, DLC_PORT, BUILD_DLC_ENTRY;
    static inline std::string GAME_CONFIG_KEY;
    static inline std::optional<std::string> CP, OS;  // for log-ins; this build sets neither
    static inline bool DEBUG = false;                 // the test game service
    static inline std::string DEFAULT_ZSERVER_PROTOCOL, DEFAULT_ZSERVER_ADDRESS;
    static inline std::string DEFAULT_ZPUSH_SERVER_URL;  // chat

    ZServerManager();
    ~ZServerManager() override;
    static void Describe(engine::ClassTable<ZServerManager>& table);
    // None before the first scene.
    static ZServerManager* Instance();

    // One of the registered managers, by its class: `hub->Manager<ZChatManager>()`.
    template <class T>
    T* Manager() const;
    // The same for those who may run without a hub, and then get none.
    template <class T>
    static T* Find() {
        return Instance() ? Instance()->Manager<T>() : nullptr;
    }
    ZCustomerServices& CustomerServices() const { return *mCustomerServices; }

    // Starting.

    // The content packages that ship with the game are in use.
    void OnBootComplete();
    // The sound settings of this device are heard from now on.
    void UpdateSetting();
    // Connects the game to a server; without a chat address to the chat of this build. May be called again.
    // From now on a lost connection shows a dialog, which leads back to the start.
    void ZServerStarting(const std::string& protocol, const std::string& address,
                         const std::optional<std::string>& pushURL);
    // Somebody has logged in: the managers forget what was the last player's.
    void OnAccountChanged();
    // Logs out, closes chat and shows the start-up panel.
    static void ReturnToStart();

    // The directory. What it answers is valid until the next one is parsed.

    // False for a faulty answer; the servers before the fault are listed then.
    bool ParseLogicGameServer(const engine::Json& rawJsonData);
    const std::vector<LogicGameServer>& GetAllLogicGameServer() const { return mGameLogicServerList; }
    const LogicGameServer* GetDefaultLogicGameServer() const;
    const LogicGameServer* GetLogicGameServerByLogicName(std::string_view name) const;
    // Each once, as they appear.
    std::vector<std::string> GetAllGroupServer() const;
    static void SwitchServer(const std::string& gameName);
    static const std::string& GetVideoAdsRewardUDID() { return _BuildConfig::REWARDED_ANDROID_AD_ID; }

    GameServerStatus ServerStatus;

    // Online configurations. "d" of the answer's data is the configuration as a JSON text.

    void GetOnlineConfig(const std::string& id, engine::Callback<const ZClientV2::ZResponse&> callback,
                         bool isFlushNow);
    // Sends all that were asked for without flushing, in one batch.
    void Flush();
    // The request that waits for this key, or none.
    ZOnlineParam* GetOnlineParamater(std::string_view id) const;

    // The publisher's accounts and payments.

    void InitSDK();
    static bool IsSDKReady() { return true; }
    static ZClientV2::SNSType GetSDKSns() { return ZClientV2::SNSType::Tavi; }
    void LoginSDK();
    void LogoutSDK();
    // The player's own wish: the device forgets the remembered log-in as well.
    void OnManualLogout();
    // Of the last log-in that succeeded.
    const std::string& GetSdkID() const;
    const std::string& GetSdkToken() const;
    // Tells the publisher who plays, and where.
    void SetConfig();
    void Payment(std::string_view productID);
    // The operation gets whether the log-in succeeded, and the token.
    template <class T, class Operation>
    void OnLoginCallback(T* owner, Operation operation) {
        mOnLogin.Add(owner, operation);
    }
    template <class T, class Operation>
    void OffLoginCallback(T* owner, Operation operation) {
        mOnLogin.Remove(owner, operation);
    }
    // The operation gets the order.
    template <class T, class Operation>
    void OnPaymentSuccessfulCallback(T* owner, Operation operation) {
        PaymentEvent().Add(owner, operation);
    }

    // Web pages.

    // In the game's own view unless the system's browser is wanted. Only http and https are opened.
    static void ShowWebView(const std::string& url, bool appendParam, bool forceSystemWeb);
    // With who visits it, and from which server.
    static std::string WebViewURLAddParam(const std::string& url);

    // Upkeep of the player's profile between the server's answers. Without a profile they do nothing.

    static void UpdateEnergy();
    static void UpdateAllCurrency() { UpdateEnergy(); }
    // The power of each hero, and their sum.
    static void UpdateAllCharacter();
    static void UpdateNewDay();
    // None for a text that compares nothing.
    static std::optional<Filter> ParseFilter(std::string_view text);
    // True without a filter. One that passes is taken away, so that it passes for good.
    static bool CheckValidFilter(std::optional<Filter>& filter);

protected:
    void Created() override;
    void FrameStep(float seconds) override;
    void ApplicationPause(bool begins) override;
    void ApplicationQuit() override;

private:
    static void TakeBuildSettings();
    static void ForgetSettings();
    static void FillSlots();
    void ZServerManager_OnAccessTokenExpired();
    void ZServerManager_OnRequestError();

    void ListenToLogins();
    engine::Event<const std::string&>& PaymentEvent();
    // The publisher's component sends its answers to these by name.
    void onLoginSuccessful(std::string_view json);
    void onLogoutSuccessful(std::string_view json);
    void onPaySuccessful(std::string_view json);

    std::vector<std::unique_ptr<HubManager>> mManagers;
    std::unique_ptr<ZCustomerServices> mCustomerServices;
    std::vector<std::unique_ptr<ZOnlineParam>> mListOnlineParamater;
    std::vector<LogicGameServer> mGameLogicServerList;
    std::unique_ptr<FacebookSDK> mFacebookSDK;
    std::unique_ptr<TaviSDK> mTaviSDK;
    engine::Event<bool, const std::string&> mOnLogin;  // of either
};

template <class T>
T* ZServerManager::Manager() const {
    for (const auto& manager : mManagers) {
        if (T* found = dynamic_cast<T*>(manager.get())) return found;
    }
    return nullptr;
}
