#pragma once

#include "core/web/FormData.h"
#include "engine/Callback.h"
#include "engine/Event.h"
#include "engine/scene/Component.h"
#include "session/SNSType.h"
#include "session/connection/ZServerRequestTypeEnum.h"

#include <boost/describe/enum.hpp>

#include <deque>
#include <functional>
#include <map>

namespace ZClientV2 {

// The connection to the game server: logs the player in and stamps every later request with the access
// token. The game always uses its ticket form, ZServerConnectorV2; this class alone takes the first answer as
// the answer.
class ZServerConnector : public engine::Component {
public:
    enum class ZServerConnectorState { None, Discovery, Initialled, Connected, Disconnected };
    BOOST_DESCRIBE_NESTED_ENUM(ZServerConnectorState, None, Discovery, Initialled, Connected, Disconnected)

    // Gets 200 and the answer, or a code and mostly no text. Requests are answered once each, except that
    // answers of an older log-in reach nobody.
    using RequestCallback = engine::Callback<ZServerRequestTypeEnum, int, const std::string&>;

    static ZServerConnector* GetInstance();

    // Refused, and answered with false, while somebody is logged in.
    virtual bool Login(SNSType type, const std::string& userName, const std::string& password,
                       const std::string& gameName, const FormData::Value& cp, const FormData::Value& os,
                       RequestCallback callback);
    bool Logout();
    // Refused while nobody is logged in.
    bool Request(ZServerRequestTypeEnum requestType, FormData payload, RequestCallback callback);
    bool Request(const std::string& endPoint, FormData payload, RequestCallback callback);

    ZServerConnectorState GetState() const { return m_CurrentState; }
    // Which log-in this is; 0 while nobody is logged in. What was asked under another number is over.
    int LoginNumber() const { return m_CurrentState == ZServerConnectorState::Connected ? m_Login : 0; }
    const std::string& AccessToken() const { return m_AccessToken; }
    // The kind of credential, ':' and the user name.
    const std::string& UserCredential() const { return m_UserCredential; }
    SNSType UserCredentialType() const { return m_UserCredentialType; }
    const std::string& ServerProtocol() const { return m_ServerProtocol; }
    const std::string& ServerAddress() const { return m_ServerAddress; }
    void SetServer(std::string protocol, std::string address);

    void _SetState(ZServerConnectorState state);
    void OnServerModeStart();

    engine::Event<ZServerConnectorState> OnStateChange;
    // How many answers may fail in a row before the player counts as logged out.
    uint8_t MaxContinuousRequestFailed = 5;

protected:
    struct ZServerRequest {
        ZServerRequestTypeEnum RequestType = ZServerRequestTypeEnum::ZServiceCustomEndPoint;
        RequestCallback Callback;
        int LoginNumber = 0;  // under which it was sent; a log-in has a number of its own
        // Of a log-in: who logs in.
        SNSType CredentialType = SNSType::Anonymous;
        std::string Credential;

        bool IsLogin() const;
    };

    void Created() override;
    void FixedStep(float seconds) override;
    virtual std::string _GetRequestPath(ZServerRequestTypeEnum requestType) const;
    virtual std::string _GetRequestPath(const std::string& endPoint) const;
    virtual void _StartDiscovery();
    // Posts the form and takes care of the answer.
    virtual void Send(const std::string& url, FormData form, ZServerRequest request);

    static std::string CredentialTypeText(SNSType type);
    // Sends the form of a log-in, if one is accepted at present.
    bool SendLogin(SNSType type, const std::string& userName, FormData form, RequestCallback callback);
    // Whether its log-in is over, or a later one has taken its place.
    bool IsOver(const ZServerRequest& request) const;
    // The same as a question that can be asked later.
    std::function<bool()> IsOverCheck(std::shared_ptr<const ZServerRequest> request) const;
    void OnLoggedIn(const ZServerRequest& login, std::string accessToken);

    uint8_t m_DisconnectCount = 0;  // failures in a row

private:
    struct ZServerResponse {
        int ResponseCode;
        std::string ResponseData;
        std::shared_ptr<ZServerRequest> Request;
    };

    void _InitRoutePath();
    bool SendWithToken(const std::string& url, FormData payload, ZServerRequest request);
    void OnResponse(int code, const std::string& text, const std::shared_ptr<void>& request);
    void _GatherResult(const ZServerResponse& response);

    std::map<ZServerRequestTypeEnum, std::string> m_RoutePath;
    std::deque<ZServerResponse> m_ResponseQueue;
    ZServerConnectorState m_CurrentState = ZServerConnectorState::None;
    // The last log-in that succeeded. 1 is that of server mode, where nobody has to log in.
    int m_Login = 1;
    int m_LoginCount = 1;  // with those that did not succeed
    std::string m_ServerProtocol;
    std::string m_ServerAddress;
    std::string m_AccessToken;
    std::string m_UserCredential;
    SNSType m_UserCredentialType = SNSType::Anonymous;
};

}  // namespace ZClientV2
