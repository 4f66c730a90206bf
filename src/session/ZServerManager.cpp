#include "session/ZServerManager.h"

#include "core/ZHttpService.h"
#include "core/ZLog.h"
#include "core/ZSystemScheduler.h"
#include "core/ZThread.h"
#include "data/CDlcUtility.h"
#include "data/CUserCache.h"
#include "data/HubSlots.h"
#include "data/ZDLCManager.h"
#include "engine/Guard.h"
#include "engine/SceneObject.h"
#include "session/Common.h"
#include "session/ServerSetting.h"
#include "session/ZGMManagerClient.h"

using ZClientV2::ZGMManagerClient;

namespace {

// One that fails does not stop the others.
template <class Call>
void TellAll(const std::vector<std::unique_ptr<HubManager>>& managers, Call call) {
    for (const auto& manager : managers) engine::Guarded("online manager", [&] { call(*manager); });
}

engine::Ref<ZServerManager>& TheHub() {
    static engine::Ref<ZServerManager> hub;
    return hub;
}

}  // namespace

ZServerManager* ZServerManager::Instance() { return TheHub().Get(); }

void ZServerManager::Created() {
    // The first scene may be loaded again.
    if (Instance()) return Owner()->Destroy();
    TheHub() = this;
    Owner()->SurviveSceneLoads();
    TakeBuildSettings();
    FillSlots();
    for (const HubManager::Factory make : HubManager::Registered()) mManagers.push_back(make());
}

void ZServerManager::TakeBuildSettings() {
    CLIENT_VERSION_MAJOR = _BuildConfig::CLIENT_VERSION_MAJOR;
    CLIENT_VERSION_MINOR = _BuildConfig::CLIENT_VERSION_MINOR;
    PVP_VERSION = _BuildConfig::PVP_VERSION;
    GAMEHUB = _BuildConfig::GAMEHUB;
    GAMENAME = _BuildConfig::GAMENAME;
    DLC_BASE_ADDRESS = _BuildConfig::DLC_BASE_ADDRESS;
    DLC_VERSION = _BuildConfig::DLC_VERSION;
    DLC_PORT = _BuildConfig::DLC_PORT;
    BUILD_DLC_ENTRY = DLC_BASE_ADDRESS + DLC_VERSION + "/Android";
    GAME_CONFIG_KEY = _BuildConfig::GAME_CONFIG_KEY;
    DEBUG = false;

    const ServerSetting server = ServerSetting::Chosen();
    BASE_ADDRESS = server.host;
    FRONT_END_PORT = server.port;
    DEFAULT_ZSERVER_PROTOCOL = server.protocol;
    DEFAULT_ZSERVER_ADDRESS = server.Address();
    // Chat is as private as the rest.
    DEFAULT_ZPUSH_SERVER_URL = (server.protocol == "https" ? "wss://" : "ws://") + server.host +
                               ":3000/socket.io/?EIO=3&transport=websocket";
}

void ZServerManager::FillSlots() {
    HubSlots& slots = *HubSlots::Instance();
    slots.gameName = [] { return GAMENAME; };
    slots.onBootComplete = [] {
        if (Instance()) Instance()->OnBootComplete();
    };
}

void ZServerManager::UpdateSetting() {
    CUserCache::SetMuteMusic(CUserCache::GetMuteMusic());
    CUserCache::SetMuteSound(CUserCache::GetMuteSound());
    CUserCache::SetVolumeMusic(CUserCache::GetVolumeMusic());
    CUserCache::SetVolumeSound(CUserCache::GetVolumeSound());
}

void ZServerManager::OnBootComplete() {
    UpdateSetting();
    TellAll(mManagers, [](HubManager& manager) { manager.OnBootComplete(); });
}

void ZServerManager::ZServerStarting(const std::string& protocol, const std::string& address,
                                     const std::optional<std::string>& pushURL) {
    ZClientV2::ZHttpService::GetInstance();
    ZClientV2::Common::Init(protocol, address, GAMENAME, DEBUG);
    const std::string chat = pushURL.value_or(DEFAULT_ZPUSH_SERVER_URL);
    TellAll(mManagers, [&](HubManager& manager) { manager.OnServerStarting(chat); });
    ZGMManagerClient* queue = ZGMManagerClient::GetInstance();
    queue->OnAccessTokenExpired.Remove(this);
    queue->OnAccessTokenExpired.Add(this, &ZServerManager::ZServerManager_OnAccessTokenExpired);
    queue->OnRequestError.Remove(this);
    queue->OnRequestError.Add(this, &ZServerManager::ZServerManager_OnRequestError);
}

void ZServerManager::SwitchServer(const std::string& gameName) {
    GAMENAME = gameName;
    ZClientV2::Common::ChangeServer(gameName, DEBUG);
}

void ZServerManager::ZServerManager_OnAccessTokenExpired() {
    OnConnectionLost.Raise(ConnectionLoss::AccessTokenInvalid);
}

void ZServerManager::ZServerManager_OnRequestError() {
    OnConnectionLost.Raise(ConnectionLoss::RequestFailed);
}

void ZServerManager::FrameStep(float seconds) {
    CDlcUtility::Update(seconds);
    ZDLCManager::Instance()->Update(seconds);
    TellAll(mManagers, [seconds](HubManager& manager) { manager.Update(seconds); });
    ZCore::ZSystemScheduler::Update();
    ZCore::ZThread::Update();
}

void ZServerManager::ApplicationPause(bool begins) {
    ZCore::ZLog::Log(ZCore::ZLog::LOG_FUNCTION, "[ZServerManager] OnApplicationPause {0}", begins);
    TellAll(mManagers, [begins](HubManager& manager) {
        begins ? manager.OnApplicationPause() : manager.OnApplicationResume();
    });
}

void ZServerManager::ApplicationQuit() {
    TellAll(mManagers, [](HubManager& manager) { manager.OnApplicationPause(); });
}
