/*
 * Leads each way of logging in to one path. Typed names, guests and the publisher's SDK all end in
 * DoLogin, whose answer goes to OnLoginComplete, then to the account request, and from
 * OnAccountComplete to the intro or the main menu. The loading screen doubles as the lock against
 * a second log-in, so the failing branches have to hide it. A guest goes through the same input
 * fields as a typed name, and RememberLogin stores what stands in them.
 */
#include "ui/screens/startup/CLoginPanel.h"

#include "core/ZSystem.h"
#include "core/crypto/ZCrypto.h"
#include "core/web/HttpStatus.h"
#include "data/CDlcUtility.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "data/CUserCache.h"
#include "engine/Frame.h"
#include "engine/Random.h"
#include "engine/device/Preferences.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Label.h"
#include "features/ZTournamentManager.h"
#include "features/chat/ZChatManager.h"
#include "features/mail/ZEmailManager.h"
#include "match/MatchRecords.h"
#include "model/profile/ZUserProfile.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "platform/analytics/CAnalyticReportHandler.h"
#include "session/ZAccount.h"
#include "session/ZAccountManager.h"
#include "session/ZServerManager.h"
#include "session/connection/ZResponse.h"
#include "tables/CDataManager.h"
#include "tutorial/TutorialSteps.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/common/CChatEvent.h"
#include "ui/screens/startup/ServerPopups.h"

using CLanguageManager::LoadKey;
using CUserCache::GetCustomData;
using CUserCache::SetCustomData;
using namespace ZClientV2;

namespace {

using Server = ZServerManager::LogicGameServer;

// Base64 turns each 3 bytes into 4 characters, so 18 bytes make a password of 24 characters
// without padding.
constexpr int GuestPasswordBytes = 18;

ZServerManager& Hub() { return *ZServerManager::Instance(); }

// None when the directory lists no server at all.
const Server* OrFirst(const Server* wanted) {
    const std::vector<Server>& all = Hub().GetAllLogicGameServer();
    // A server that was found is passed through. Null is replaced by the first of the list, or
    // stays null if the list is empty. The result points into the list, so callers use it at once
    // and do not keep it.
    return wanted || all.empty() ? wanted : &all.front();
}

const Server* CurrentServer() {
    return OrFirst(Hub().GetLogicGameServerByLogicName(ZServerManager::GAMENAME));
}

const Server* RememberedServer() {
    const std::string name = GetCustomData("RememberServer");
    // Without a stored name the default server is asked for. A stored name that is no longer
    // listed gives null, and OrFirst then takes the first server.
    return OrFirst(name.empty() ? Hub().GetDefaultLogicGameServer()
                                : Hub().GetLogicGameServerByLogicName(name));
}

void _ShowErrorPopup(std::string message) { Dialogs::Refuse("_login_titleError", std::move(message)); }

void ShowNetworkError() { Dialogs::Refuse("_main_titleNetworkError", LoadKey("_main_contentNetworkError")); }

// The device does not offer a log-in again that has failed.
void RejectLogin(std::string message) {
    _ShowErrorPopup(std::move(message));
    Hub().OnManualLogout();
}

// With no answer at all a general text is shown; with an answer, its own reason. An answer whose
// ErrorMessage is empty opens no dialog.
void ShowProfileError() {
    const ZResponse* answer = ZAccount::Instance()->LastFlushActionResponse.get();
    if (!answer) return Dialogs::Refuse("_main_titleGetProfileError", LoadKey("_main_titleGetProfileError"));
    if (!answer->ErrorMessage.empty()) _ShowErrorPopup(Dialogs::ReasonOf(*answer));
}

void BeginSession(const ZUserProfile& player) {
    Hub().Manager<ZEmailManager>()->Refresh(nullptr);
    // So that the bar finds what the chat has said before the lobby stands.
    CChatEvent::Listen();
    Hub().Manager<ZChatManager>()->OnLoginComplete();
    CAnalyticReportHandler* analytics = CAnalyticReportHandler::Instance();
    analytics->DoStartPlayTime = analytics->DoLogin = true;
    CUserCache::SetCurUserLevel(player.Level());
}

void PlayIntro() {
    CAnalyticTrackingMethod::_SendProgressionTutorialAnalyticReport("01001_CreateProfile(1st)");
    CDataManager* data = CDataManager::Instance();
    // Must come before the line below, which reads the scene's ID from what is loaded here.
    data->LoadHookMatchInfo();
    CUxManager::Instance()->SwitchPlayScene(data->HookMatchInfo->SceneID);
}

}  // namespace

void CLoginPanel::OnInit() {
    mUsername = Need<engine::InputField>("Login_01//Username");
    mPassword = Need<engine::InputField>("Login_01//Password");
    // The return key in the password field does the same as the log-in button.
    mPassword->onReturn.Set(this, [this](const std::string&) { OnClickLogin(); });
    OnTap("//TypeGuest", &CLoginPanel::OnClickGuestLogin);
    OnTap("//TypeWin32", &CLoginPanel::OnClickWin32Login);
    OnTap("//OtherWays", [this] { ShowFields(false); });
    OnTap("//Login", &CLoginPanel::OnClickLogin);
    OnTap("//Start", &CLoginPanel::OnShowLoginPopup);
    OnTap("//TypeFB", &CLoginPanel::OnClickTAVILogin);
    // The button is kept because OnUpdateUx shows it later, once the SDK is ready.
    mTAVILogin = OnTap("//TypeTAVI", &CLoginPanel::OnClickTAVILogin);
    OnTap("//CurrentServer", &CLoginPanel::OnShowSelectServerPopup);
    // Each button's handler holds its own copy of the letter, so all four can share one function.
    for (const char letter : {'L', 'R', 'A', 'B'})
        OnTap(std::string("DebugServer/Btn_") + letter, [this, letter] { OnClickDebugServer(letter); });
}

void CLoginPanel::OnEnter() {
    ShowFields(false);
    mUsername->SetText(GetCustomData("RememberUserName"));
    mPassword->SetText(GetCustomData("RememberPass"));
    // The remembered server is chosen before RefreshBuildInfo, which displays the current one. If
    // no server is listed, no switch is made.
    if (const Server* server = RememberedServer()) ZServerManager::SwitchServer(server->LogicName);
    RefreshBuildInfo();
    CUserCache::SetDoShowGiftBoxNotification(0);
}

// Readiness is polled on each update, so the button appears even if the SDK is ready only after
// the panel has opened.
void CLoginPanel::OnUpdateUx(float) {
    if (ZServerManager::IsSDKReady()) mTAVILogin.Show();
}

bool CLoginPanel::OnInvisible() {
    // Drops a log-in still pending in the SDK, so that a late result does not reach a hidden
    // panel.
    Hub().OffLoginCallback(this, &CLoginPanel::FacebookSdk_OnLoginResult);
    return true;
}

void CLoginPanel::OnBack() { engine::Frame::Quit(); }

// Exactly one of the two groups is visible: the choice of log-in types, or the fields for name and
// password.
void CLoginPanel::ShowFields(bool shown) {
    Need("//LoginTypeMode").Show(!shown);
    Need("//LoginWin32Mode").Show(shown);
}

void CLoginPanel::RefreshBuildInfo() {
    const std::string build =
        engine::Format("DLC:{0}:{1}{2}:{3}\n{4}", ZServerManager::GAMENAME,
                       ZServerManager::CLIENT_VERSION_MAJOR, ZServerManager::CLIENT_VERSION_MINOR,
                       AUTOGENERATED::BUILD_ID, engine::Trim(CDlcUtility::GetConfigID().value_or("")));
    Need<engine::Label>("//GameServer")->SetText(engine::Plain(build));
    const Server* server = CurrentServer();
    // With no server listed the whole row is hidden and the rest is skipped, since there is no
    // name or load to show.
    Need("//CurrentServer").Show(server != nullptr);
    if (!server) return;
    Need<engine::Label>("//CurrentServer/Servername")->SetText(engine::Plain(server->DisplayName));
    ShowServerLoad(Need("//CurrentServer/status"), server->GetServerStatus());
}

void CLoginPanel::OnShowSelectServerPopup() {
    const auto list = ShowPopup<CServerListPopup>("ServerListPopup");
    // Closing the list redraws the server row, so a newly chosen server shows at once.
    if (list) list->OnClose.Add(this, &CLoginPanel::RefreshBuildInfo);
}

void CLoginPanel::OnClickDebugServer(char letter) {
    mEnterCode += letter;
    if (mEnterCode == CDebugServerPopup::TapSequence) {
        mEnterCode.clear();
        ShowPopupOnTop("DebugServerPopup");
    } else if (!CDebugServerPopup::TapSequence.starts_with(mEnterCode)) {
        mEnterCode.clear();
    }
}

void CLoginPanel::OnClickLogin() {
    if (mUsername->Text().empty() || mPassword->Text().empty())
        return _ShowErrorPopup(LoadKey("_login_empty"));
    DoLogin(SNSType::Anonymous, mUsername->Text(), mPassword->Text());
}

void CLoginPanel::OnClickGuestLogin() {
    // Both halves must be stored for a silent log-in. If either is missing, a device that has
    // never had a guest gets one at once, while one that has is asked first.
    if (!GetCustomData("GuestLoginAccount").empty() && !GetCustomData("GuestLoginPass").empty())
        return LogInAsGuest();
    if (GetCustomData("HasGuest").empty()) return CreateGuest();
    // The device has lost the password. A new account must not look like an empty old one.
    Dialogs::AskYesNo("_main_titleNotification", LoadKey("_login_guestLost"),
                      {this, &CLoginPanel::CreateGuest});
}

void CLoginPanel::CreateGuest() {
    SetCustomData("GuestLoginAccount", engine::ToText(ZCore::ZSystem::GetUnixLocalTime()));
    SetCustomData("GuestLoginPass", ZCore::ZCrypto::Base64(engine::SecretBytes(GuestPasswordBytes)));
    // The password must be saved before the server hears of the account, or the guest could not
    // come back after a restart.
    if (engine::Secrets::Save()) return LogInAsGuest();
    // Blanks the password that was not saved, so the next tap does not find a complete pair and
    // log in with it.
    SetCustomData("GuestLoginPass", "");
    _ShowErrorPopup(LoadKey("_login_guestNotKept"));
}

void CLoginPanel::LogInAsGuest() {
    // Set before the server answers. From here on, a lost password leads to the question in
    // OnClickGuestLogin instead of a new account.
    SetCustomData("HasGuest", "1");
    mUsername->SetText(GetCustomData("GuestLoginAccount"));
    mPassword->SetText(GetCustomData("GuestLoginPass"));
    OnClickLogin();
}

void CLoginPanel::OnShowLoginPopup() {
    const Server* server = CurrentServer();
    // A server closed to log-ins stops here, before the SDK is opened. With no server listed the
    // test is passed over.
    if (server && !server->IsAllowLogin) return _ShowErrorPopup(LoadKey("txt_server_full"));
    OnClickTAVILogin();
}

void CLoginPanel::OnClickTAVILogin() {
    // Removing before adding leaves a single registration however often the button is tapped, so
    // one result starts one log-in.
    Hub().OffLoginCallback(this, &CLoginPanel::FacebookSdk_OnLoginResult);
    Hub().OnLoginCallback(this, &CLoginPanel::FacebookSdk_OnLoginResult);
    Hub().LoginSDK();
}

void CLoginPanel::FacebookSdk_OnLoginResult(bool success, const std::string&) {
    // Taken off first, so each attempt handles one result.
    Hub().OffLoginCallback(this, &CLoginPanel::FacebookSdk_OnLoginResult);
    if (!success) return RejectLogin(LoadKey("_login_publisherFailed"));
    // The SDK's ID and token take the places of the name and the password.
    DoLogin(ZServerManager::GetSDKSns(), Hub().GetSdkID(), Hub().GetSdkToken());
}

void CLoginPanel::DoLogin(SNSType type, const std::string& userName, const std::string& password) {
    CUxManager* screens = CUxManager::Instance();
    if (screens->IsShowLoading()) return;
    const bool isSent = ZServerConnector::GetInstance()->Login(
        type, userName, password, ZServerManager::GAMENAME, ZServerManager::CP, ZServerManager::OS,
        {this, &CLoginPanel::OnLoginComplete});
    // Shown only for a request that went out. If Login refuses, no answer will come to hide the
    // screen, and it would block every later attempt.
    if (isSent) screens->ShowLoading();
}

void CLoginPanel::OnLoginComplete(ZServerRequestTypeEnum, int status, const std::string& text) {
    const std::shared_ptr<ZResponse> answer = status == HttpOk ? ZResponse::Parse(text) : nullptr;
    if (!answer || !answer->IsSuccess()) {
        CUxManager::Instance()->HideLoading();
        // A refusal from the server also makes the device forget the log-in, through RejectLogin.
        // A bad status or an unreadable answer is only reported as a network error.
        return answer ? RejectLogin(Dialogs::ReasonOf(*answer)) : ShowNetworkError();
    }
    const ZAccountManager* accounts = ZAccountManager::GetInstance();
    // The account is built from what the connection holds, not from the input fields. The loading
    // screen stays up until OnAccountComplete.
    ZAccount::Instance()->SetAccount(accounts->GetCurrentUserSnS(), accounts->GetCurrentCredential(),
                                     ZServerConnector::GetInstance()->AccessToken(),
                                     {this, &CLoginPanel::OnAccountComplete});
    ZTournamentManager::RemindUpdateTournamentGeneral();
}

void CLoginPanel::OnAccountComplete(bool success) {
    if (!success) {
        CUxManager::Instance()->HideLoading();
        // The server had already accepted the log-in, so the connection is logged out again when
        // the profile cannot be had.
        ZServerConnector::GetInstance()->Logout();
        return ShowProfileError();
    }
    // Stored only after both the log-in and the profile have succeeded, so a failed attempt does
    // not replace the details that worked last time.
    RememberLogin();
    const ZUserProfile& player = Me();
    BeginSession(player);
    // A brand new player goes straight into the intro match and does not see the main menu first.
    if (TutorialSteps::IsBrandNew(player)) return PlayIntro();
    CUxManager::Instance()->ShowPanelOfScene("MainMenuPanel", false);
}

void CLoginPanel::RememberLogin() {
    const SNSType type = ZAccountManager::GetInstance()->GetCurrentUserSnS();
    SetCustomData("RememberLoginType", engine::ToText(static_cast<int>(type)));
    // Name and password are read from the fields. After a log-in through the SDK this is whatever
    // stood there, not the SDK's ID and token.
    SetCustomData("RememberUserName", mUsername->Text());
    SetCustomData("RememberPass", mPassword->Text());
    // Read back by RememberedServer when the panel is next entered.
    SetCustomData("RememberServer", ZServerManager::GAMENAME);
}
