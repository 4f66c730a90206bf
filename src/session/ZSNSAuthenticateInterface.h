#pragma once

#include "core/web/FormData.h"
#include "engine/Callback.h"

namespace ZClientV2 {

struct ZSNSAuthenticateCallback {
    // Whether it worked, the user name, and what proves it to the server.
    using ResultCallback = engine::Callback<bool, const std::string&, const std::string&>;
};

// One way of proving who the player is.
class ZSNSAuthenticateInterface {
public:
    using ResultCallback = ZSNSAuthenticateCallback::ResultCallback;

    virtual ~ZSNSAuthenticateInterface() = default;
    virtual void DoLogin(const std::string& userName, const std::string& password, const FormData& extraData,
                         ResultCallback callback) = 0;
    virtual void DoRegister(const std::string& userName, const std::string& password,
                            const FormData& extraData, ResultCallback callback) = 0;
    // Every fixed step. After so many seconds a sign-in has failed.
    virtual void Update(float seconds, int timeLimit) = 0;
    virtual bool IsReady() const = 0;
};

// Believes everybody.
class ZAnonymousAuthenticate : public ZSNSAuthenticateInterface {
public:
    void DoLogin(const std::string& userName, const std::string& password, const FormData& extraData,
                 ResultCallback callback) override;
    void DoRegister(const std::string& userName, const std::string& password, const FormData& extraData,
                    ResultCallback callback) override;
    void Update(float seconds, int timeLimit) override;
    bool IsReady() const override { return !m_Callback; }

private:
    std::string m_UserName;
    std::string m_Pass;
    ResultCallback m_Callback;  // while one waits for its answer
};

}  // namespace ZClientV2
