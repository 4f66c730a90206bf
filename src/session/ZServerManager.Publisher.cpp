#include "session/ZServerManager.h"

#include "core/ZTextHelper.h"
#include "data/CUserCache.h"
#include "engine/scene/ComponentClass.h"
#include "platform/publisher/CIAPManager.h"
#include "platform/publisher/FacebookSDK.h"
#include "platform/publisher/TaviSDK.h"

void ZServerManager::Describe(engine::ClassTable<ZServerManager>& table) {
    table.Call("onLoginSuccessful", &ZServerManager::onLoginSuccessful)
        .Call("onLogoutSuccessful", &ZServerManager::onLogoutSuccessful)
        .Call("onPaySuccessful", &ZServerManager::onPaySuccessful);
}

void ZServerManager::ListenToLogins() {
    const auto passOn = [this](bool succeeded, const std::string& token) {
        mOnLogin.Raise(succeeded, token);
    };
    mFacebookSDK->OnLoginResult.Add(this, passOn);
    mTaviSDK->OnLoginComplete.Add(this, passOn);
}

engine::Event<const std::string&>& ZServerManager::PaymentEvent() { return mTaviSDK->OnPaymentComplete; }

void ZServerManager::InitSDK() {
    mFacebookSDK->Init();
    mTaviSDK->Init();
}

void ZServerManager::LoginSDK() {
    mFacebookSDK->Login();
    mTaviSDK->Login();
}

void ZServerManager::LogoutSDK() {
    mFacebookSDK->Logout();
    mTaviSDK->Logout();
}

void ZServerManager::OnManualLogout() {
    CUserCache::SetCustomData("RememberLoginType", "-1");
    CUserCache::SetCustomData("RememberUserName", "");
    CUserCache::SetCustomData("RememberPass", "");
    LogoutSDK();
}

const std::string& ZServerManager::GetSdkID() const { return mTaviSDK->ID; }
const std::string& ZServerManager::GetSdkToken() const { return mTaviSDK->Token; }
void ZServerManager::SetConfig() { mTaviSDK->SetConfig(); }

void ZServerManager::Payment(std::string_view productID) {
    if (ZCore::ZTextHelper::Contains(productID, "monthly")) {
        mTaviSDK->PaymentMonthlyCard(productID);
    } else {
        mTaviSDK->Payment(productID);
    }
    CIAPManager::Instance()->ResetPayment();
}

void ZServerManager::onLoginSuccessful(std::string_view json) { mTaviSDK->OnLoginSuccessfulCallback(json); }
void ZServerManager::onLogoutSuccessful(std::string_view json) { mTaviSDK->OnLogoutSuccessfulCallback(json); }
void ZServerManager::onPaySuccessful(std::string_view json) { mTaviSDK->OnPaymentSuccessfulCallback(json); }
