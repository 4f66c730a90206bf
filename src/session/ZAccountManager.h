#pragma once

#include "engine/Event.h"
#include "engine/scene/Component.h"
#include "session/connection/ZServerConnector.h"

namespace ZClientV2 {

// Who is logged in. It can also log in by itself: first with whoever vouches for the player, then with the
// server.
class ZAccountManager : public engine::Component {
public:
    enum class ZAccountProcessingState {
        None,
        WaitingForSNSLogin,
        WaitingForZServerLogin,
        ProcessingForZServerLogin,
        LoginComplete
    };
    BOOST_DESCRIBE_NESTED_ENUM(ZAccountProcessingState, None, WaitingForSNSLogin, WaitingForZServerLogin,
                               ProcessingForZServerLogin, LoginComplete)
    enum class ZAccountManagerResponseCode { Success, WrongUsernameOrPass, ZServerLoginFailed, ServiceBusy };

    static ZAccountManager* GetInstance();

    bool IsLoggedIn() const;
    // Not as a guest.
    bool IsLoggedInSns() const;
    SNSType GetCurrentUserSnS() const;
    // The kind of credential, ':' and the user name.
    std::string GetCurrentCredential() const;
    void LogOut();
    // False when it cannot begin; the event tells how it ended.
    bool LoginAccount(SNSType type, const std::string& userName, const std::string& password,
                      const std::string& gameName);

    engine::Event<bool, ZAccountManagerResponseCode> OnLoginResult;
    std::string LastError;  // "" after a success

protected:
    void Created() override;
    void FixedStep(float seconds) override;

private:
    void ZAccountManager_OnStateChange(ZServerConnector::ZServerConnectorState state);
    void _SnsLoginCallback(bool result, const std::string& userName, const std::string& token);
    void _ZServerLoginCallback(ZServerRequestTypeEnum type, int code, const std::string& text);
    void Fail(ZAccountManagerResponseCode code, std::string error);

    ZAccountProcessingState m_ProcessingState = ZAccountProcessingState::None;
    // The log-in that the server has not answered yet. The next one waits for that answer.
    enum class Pending { None, Wanted, Abandoned };
    Pending mPending = Pending::None;
    SNSType m_AccType = SNSType::Anonymous;
    std::string m_UserName;
    std::string m_Pass;
    std::string m_gameName;
};

}  // namespace ZClientV2
