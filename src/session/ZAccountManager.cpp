/*
 * Runs the log-in as a chain of states. LoginAccount asks ZSnsAuthenticate, whose callback stores
 * a name and token; FixedStep hands these to ZServerConnector, whose callback ends the attempt and
 * raises OnLoginResult. mPending follows the request to the server apart from m_ProcessingState,
 * because a log-out resets the state at once while the answer is still on its way.
 */
#include "session/ZAccountManager.h"

#include "core/Common.Root.h"
#include "core/ZLog.h"
#include "core/web/HttpStatus.h"
#include "engine/Enum.h"
#include "engine/scene/ComponentSingleton.h"
#include "session/ZSnsAuthenticate.h"

namespace ZClientV2 {

using ConnectorState = ZServerConnector::ZServerConnectorState;

ZAccountManager* ZAccountManager::GetInstance() {
    return engine::OnlyComponent<ZAccountManager>("ZAccountManager", Common::GetRootNode());
}

void ZAccountManager::Created() {
    ZServerConnector::GetInstance()->OnStateChange.Add(this, &ZAccountManager::ZAccountManager_OnStateChange);
}

bool ZAccountManager::IsLoggedIn() const {
    return ZServerConnector::GetInstance()->GetState() == ConnectorState::Connected;
}

bool ZAccountManager::IsLoggedInSns() const {
    return IsLoggedIn() && GetCurrentUserSnS() != SNSType::Anonymous;
}

SNSType ZAccountManager::GetCurrentUserSnS() const {
    return ZServerConnector::GetInstance()->UserCredentialType();
}

std::string ZAccountManager::GetCurrentCredential() const {
    return ZServerConnector::GetInstance()->UserCredential();
}

void ZAccountManager::LogOut() {
    ZServerConnector::GetInstance()->Logout();
    m_ProcessingState = ZAccountProcessingState::None;
    // Not None, since the answer is still due: FixedStep holds back the next log-in until it has
    // come.
    if (mPending == Pending::Wanted) mPending = Pending::Abandoned;
}

void ZAccountManager::ZAccountManager_OnStateChange(ConnectorState state) {
    ZCore::ZLog::Log(ZCore::ZLog::LOG_FUNCTION, "[ZAccountManager]_OnStateChange {0}",
                     engine::EnumName(state));
    // While a log-in is pending, its own callback reports the failure. A LogOut here would mark it
    // as abandoned, and OnLoginResult would stay silent.
    if (state == ConnectorState::Disconnected && mPending == Pending::None) LogOut();
}

bool ZAccountManager::LoginAccount(SNSType type, const std::string& userName, const std::string& password,
                                   const std::string& gameName) {
    // A finished log-in blocks as well: from LoginComplete, too, LogOut has to come first.
    if (m_ProcessingState != ZAccountProcessingState::None) {
        LastError = "Please Logout before Login again! " + engine::EnumName(m_ProcessingState);
        OnLoginResult.Raise(false, ZAccountManagerResponseCode::ServiceBusy);
        return false;
    }
    m_AccType = type;
    m_gameName = gameName;
    LastError.clear();
    // Set before, because some may answer at once.
    m_ProcessingState = ZAccountProcessingState::WaitingForSNSLogin;
    const bool begins = ZSnsAuthenticate::GetInstance()->PerformLogin(
        type, userName, password, {}, {this, &ZAccountManager::_SnsLoginCallback});
    // Otherwise the next attempt would be refused as busy.
    if (!begins) m_ProcessingState = ZAccountProcessingState::None;
    return begins;
}

void ZAccountManager::_SnsLoginCallback(bool result, const std::string& userName, const std::string& token) {
    // The player has logged out meanwhile.
    if (m_ProcessingState != ZAccountProcessingState::WaitingForSNSLogin) return;
    if (!result) {
        return Fail(ZAccountManagerResponseCode::WrongUsernameOrPass,
                    "Sns Login Failed. Wrong Username or Pass");
    }
    // What came back goes to the server, not what LoginAccount was given: the token takes the
    // place of the password.
    m_UserName = userName;
    m_Pass = token;
    m_ProcessingState = ZAccountProcessingState::WaitingForZServerLogin;
}

void ZAccountManager::FixedStep(float) {
    if (m_ProcessingState != ZAccountProcessingState::WaitingForZServerLogin) return;
    if (mPending != Pending::None) return;
    // When the connector does not take the request, the state stays as it is and the next step
    // tries again.
    if (ZServerConnector::GetInstance()->Login(m_AccType, m_UserName, m_Pass, m_gameName, "1", "win",
                                               {this, &ZAccountManager::_ZServerLoginCallback})) {
        m_ProcessingState = ZAccountProcessingState::ProcessingForZServerLogin;
        mPending = Pending::Wanted;
    }
}

void ZAccountManager::_ZServerLoginCallback(ZServerRequestTypeEnum, int code, const std::string& text) {
    // Clears mPending on every path, or no later log-in could be sent. An abandoned one may still
    // have connected, hence the second Logout, and it raises no result.
    if (std::exchange(mPending, Pending::None) == Pending::Abandoned) {
        ZServerConnector::GetInstance()->Logout();
        return;
    }
    // The connector's state decides about success; the code only chooses the error text.
    if (!IsLoggedIn()) {
        return Fail(ZAccountManagerResponseCode::ZServerLoginFailed,
                    code == HttpTimeOut ? "No Internet Connection" : text);
    }
    m_ProcessingState = ZAccountProcessingState::LoginComplete;
    LastError.clear();
    OnLoginResult.Raise(true, ZAccountManagerResponseCode::Success);
}

void ZAccountManager::Fail(ZAccountManagerResponseCode code, std::string error) {
    // State and error are set before the event, so a listener can read LastError and call
    // LoginAccount again at once.
    m_ProcessingState = ZAccountProcessingState::None;
    LastError = std::move(error);
    OnLoginResult.Raise(false, code);
}

}  // namespace ZClientV2
