/*
 * Log-ins and registrations go to the provider registered for their kind, and the answer comes
 * through the callback. The anonymous provider asks nobody: it keeps the name, password and
 * callback, and its next Update, driven by FixedStep, answers true with the same two texts. When
 * ReadyProvider finds nobody, PerformLogin and PerformRegister return false and the callback is
 * never called.
 */
#include "session/ZSnsAuthenticate.h"

#include "core/Common.Root.h"
#include "engine/scene/ComponentSingleton.h"

namespace ZClientV2 {

void ZAnonymousAuthenticate::DoLogin(const std::string& userName, const std::string& password,
                                     const FormData&, ResultCallback callback) {
    m_UserName = userName;
    m_Pass = password;
    m_Callback = std::move(callback);
}

void ZAnonymousAuthenticate::DoRegister(const std::string& userName, const std::string& password,
                                        const FormData& extraData, ResultCallback callback) {
    DoLogin(userName, password, extraData, std::move(callback));
}

void ZAnonymousAuthenticate::Update(float, int) {
    if (!m_Callback) return;
    // Callback and texts are taken out before the call, so the callback runs once and may start
    // another log-in without having it wiped afterwards.
    const ResultCallback callback = std::exchange(m_Callback, nullptr);
    const std::string userName = std::exchange(m_UserName, "");
    const std::string password = std::exchange(m_Pass, "");
    callback(true, userName, password);
}

ZSnsAuthenticate* ZSnsAuthenticate::GetInstance() {
    return engine::OnlyComponent<ZSnsAuthenticate>("ZSnsAuthenticate", Common::GetRootNode());
}

void ZSnsAuthenticate::InitConfig() {
    m_AuthDatabase = {{SNSType::Anonymous, std::make_shared<ZAnonymousAuthenticate>()}};
}

// The pointer in the map is followed without a test, so providers given to InitConfig must not be
// null.
ZSNSAuthenticateInterface* ZSnsAuthenticate::ReadyProvider(SNSType type) const {
    const auto found = m_AuthDatabase.find(type);
    return found != m_AuthDatabase.end() && found->second->IsReady() ? found->second.get() : nullptr;
}

bool ZSnsAuthenticate::PerformLogin(SNSType type, const std::string& userName, const std::string& password,
                                    const FormData& extraData, ResultCallback callback) {
    ZSNSAuthenticateInterface* provider = ReadyProvider(type);
    if (provider) provider->DoLogin(userName, password, extraData, std::move(callback));
    return provider;
}

bool ZSnsAuthenticate::PerformRegister(SNSType type, const std::string& userName, const std::string& password,
                                       const FormData& extraData, ResultCallback callback) {
    ZSNSAuthenticateInterface* provider = ReadyProvider(type);
    if (provider) provider->DoRegister(userName, password, extraData, std::move(callback));
    return provider;
}

void ZSnsAuthenticate::FixedStep(float seconds) {
    // The copy shares ownership, so a provider that a callback replaces through InitConfig lives
    // until this loop has ended.
    const Providers providers = m_AuthDatabase;  // an answer may bring in others
    for (const auto& [type, provider] : providers) provider->Update(seconds, RequestTimeOutSec);
}

}  // namespace ZClientV2
