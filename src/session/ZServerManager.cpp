#include "session/ZServerManager.h"

#include "core/ZLog.h"
#include "core/ZSystemScheduler.h"
#include "core/ZThread.h"
#include "core/web/ZHttpService.h"
#include "data/CDlcUtility.h"
#include "data/CGameUtility.Images.h"
#include "data/CUserCache.h"
#include "data/HubSlots.h"
#include "data/ZDLCManager.h"
#include "engine/Guard.h"
#include "engine/scene/SceneObject.h"
#include "model/account/ZCustomerServices.h"
#include "platform/analytics/CAnalyticReportHandler.h"
#include "platform/publisher/FacebookSDK.h"
#include "platform/publisher/TaviSDK.h"
#include "session/Common.h"
#include "session/Farewell.h"
#include "session/ZAccount.h"
#include "session/ZOnlineParam.h"
#include "session/ZTimeManager.h"
#include "session/connection/ServerSetting.h"
#include "session/connection/ZGMManagerClient.h"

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

ZServerManager::ZServerManager()
    : mCustomerServices(std::make_unique<ZCustomerServices>()),
      mFacebookSDK(std::make_unique<FacebookSDK>()),
      mTaviSDK(std::make_unique<TaviSDK>()) {}

ZServerManager::~ZServerManager() = default;

ZServerManager* ZServerManager::Instance() { return TheHub().Get(); }

void ZServerManager::Created() {
    // The first scene may be loaded again.
    if (Instance()) return Owner()->Destroy();
    TheHub() = this;
    Owner()->SurviveSceneLoads();
    TakeBuildSettings();
    FillSlots();
    ListenToLogins();
    for (const HubManager::Factory make : HubManager::Registered()) mManagers.push_back(make());
}

void ZServerManager::TakeBuildSettings() {
    engine::ResetWithSingletons(ForgetSettings);
    CLIENT_VERSION_MAJOR = _BuildConfig::CLIENT_VERSION_MAJOR;
    CLIENT_VERSION_MINOR = _BuildConfig::CLIENT_VERSION_MINOR;
    PVP_VERSION = _BuildConfig::PVP_VERSION;
    GAMEHUB = _BuildConfig::GAMEHUB;
    GAMENAME = _BuildConfig::GAMENAME;
    DLC_BASE_ADDRESS = _BuildConfig::DLC_BASE_ADDRESS;
    DLC_VERSION = _BuildConfig::DLC_VERSION;
    DLC_PORT = _BuildConfig::DLC_PORT;
    BUILD_DLC_ENTRY = DLC_BASE_ADDRESS + DLC_VERSION + "/" + ZDLCManager::GetPlatformFolder();
    GAME_CONFIG_KEY = _BuildConfig::GAME_CONFIG_KEY;

    const ServerSetting server = ServerSetting::Chosen();
    BASE_ADDRESS = server.host;
    FRONT_END_PORT = server.port;
    DEFAULT_ZSERVER_PROTOCOL = server.protocol;
    DEFAULT_ZSERVER_ADDRESS = server.Address();
    CGameUtility::PictureServer = server.protocol + "://" + server.Address();
    // Chat is as private as the rest.
    DEFAULT_ZPUSH_SERVER_URL = (server.protocol == "https" ? "wss://" : "ws://") + server.host +
                               ":3000/socket.io/?EIO=3&transport=websocket";
}

void ZServerManager::ForgetSettings() {
    for (std::string* setting :
         {&CLIENT_VERSION_MAJOR, &CLIENT_VERSION_MINOR, &PVP_VERSION, &GAMEHUB, &GAMENAME, &BASE_ADDRESS,
          &FRONT_END_PORT, &DLC_BASE_ADDRESS, &DLC_VERSION, &DLC_PORT, &BUILD_DLC_ENTRY, &GAME_CONFIG_KEY,
          &DEFAULT_ZSERVER_PROTOCOL, &DEFAULT_ZSERVER_ADDRESS, &DEFAULT_ZPUSH_SERVER_URL,
          &_BuildConfig::REWARDED_ANDROID_AD_ID}) {
        setting->clear();
    }
    CP = OS = std::nullopt;
    DEBUG = false;
}

void ZServerManager::FillSlots() {
    HubSlots& slots = *HubSlots::Instance();
    slots.accountID = [] { return ZAccount::Instance()->_ID(); };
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
    InitSDK();
    CAnalyticReportHandler::Instance();  // before anybody has something to report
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

void ZServerManager::OnAccountChanged() {
    for (const auto& request : mListOnlineParamater) request->Clear();
    TellAll(mManagers, [](HubManager& manager) { manager.OnAccountChanged(); });
}

void ZServerManager::SwitchServer(const std::string& gameName) {
    engine::ResetWithSingletons(ForgetSettings);
    GAMENAME = gameName;
    ZClientV2::Common::ChangeServer(gameName, DEBUG);
}

void ZServerManager::GetOnlineConfig(const std::string& id, ZOnlineParam::Completion callback,
                                     bool isFlushNow) {
    ZOnlineParam* request = GetOnlineParamater(id);
    if (!request) request = GetOnlineParamater("");
    if (!request) request = mListOnlineParamater.emplace_back(std::make_unique<ZOnlineParam>()).get();
    request->GetOnlineConfig(id, std::move(callback), isFlushNow);
}

void ZServerManager::Flush() {
    if (!mListOnlineParamater.empty()) mListOnlineParamater.back()->Flush();
}

ZOnlineParam* ZServerManager::GetOnlineParamater(std::string_view id) const {
    const auto found = std::ranges::find(mListOnlineParamater, id, &ZOnlineParam::ID);
    return found == mListOnlineParamater.end() ? nullptr : found->get();
}

void ZServerManager::FrameStep(float seconds) {
    CDlcUtility::Update(seconds);
    ZDLCManager::Instance()->Update(seconds);
    TellAll(mManagers, [seconds](HubManager& manager) { manager.Update(seconds); });
    ZCore::ZSystemScheduler::Update();
    ZCore::ZThread::Update();
    mFacebookSDK->Update();
}

void ZServerManager::ApplicationPause(bool begins) {
    ZCore::ZLog::Log(ZCore::ZLog::LOG_FUNCTION, "[ZServerManager] OnApplicationPause {0}", begins);
    begins ? Farewell::Say() : ZTimeManager::OnResume();
    TellAll(mManagers, [begins](HubManager& manager) {
        if (begins) {
            manager.OnApplicationPause();
        } else {
            manager.OnApplicationResume();
        }
    });
}

void ZServerManager::ApplicationQuit() {
    Farewell::Say();
    TellAll(mManagers, [](HubManager& manager) { manager.OnApplicationPause(); });
}
