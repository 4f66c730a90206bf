#pragma once

#include "engine/scene/Component.h"
#include "session/SNSType.h"
#include "session/ZSNSAuthenticateInterface.h"

#include <map>
#include <memory>

namespace ZClientV2 {

// Signs players in with whoever vouches for them.
class ZSnsAuthenticate : public engine::Component {
public:
    using Providers = std::map<SNSType, std::shared_ptr<ZSNSAuthenticateInterface>>;
    using ResultCallback = ZSNSAuthenticateCallback::ResultCallback;

    static ZSnsAuthenticate* GetInstance();

    // The built-in ones, or others in their place.
    void InitConfig();
    void InitConfig(Providers providers) { m_AuthDatabase = std::move(providers); }

    // False when nobody vouches for that kind, or is busy.
    bool PerformLogin(SNSType type, const std::string& userName, const std::string& password,
                      const FormData& extraData, ResultCallback callback);
    bool PerformRegister(SNSType type, const std::string& userName, const std::string& password,
                         const FormData& extraData, ResultCallback callback);

    int RequestTimeOutSec = 20;

protected:
    void Created() override { InitConfig(); }
    void FixedStep(float seconds) override;

private:
    ZSNSAuthenticateInterface* ReadyProvider(SNSType type) const;

    Providers m_AuthDatabase;
};

}  // namespace ZClientV2
