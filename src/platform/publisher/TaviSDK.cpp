/*
 * Passes the game's log-in, log-out and payment requests to the wrapper and turns the JSON that
 * comes back into events. Init names the hub's scene object as the receiver of the answers, so it
 * has to run before the other requests. A log-in answer is parsed here and leaves ID and Token
 * behind, while log-out and payment answers go on as raw text for the listeners to read.
 */
#include "platform/publisher/TaviSDK.h"

#include "core/ZLog.h"
#include "engine/Json.h"
#include "engine/scene/SceneObject.h"
#include "model/profile/ZUserProfile.h"
#include "platform/publisher/TaviSDKWrapper.h"
#include "session/ZAccount.h"
#include "session/ZServerManager.h"

namespace {

// Only that it came: the answers hold tokens and orders.
void LogAnswer(std::string_view callback) { ZCore::ZLog::Log(ZCore::ZLog::LOG_FUNCTION, "[{0}]", callback); }

}  // namespace

void TaviSDK::Init() {
    if (const ZServerManager* hub = ZServerManager::Instance())
        TaviSDKWrapper::Tavi_Init(hub->Owner()->Name());
}

void TaviSDK::Login() { TaviSDKWrapper::Tavi_Login(); }
void TaviSDK::Logout() { TaviSDKWrapper::Tavi_Logout(); }
void TaviSDK::Payment(std::string_view) { TaviSDKWrapper::Tavi_Payment(); }
void TaviSDK::PaymentMonthlyCard(std::string_view) { TaviSDKWrapper::Tavi_Payment_MonthlyCard(); }

void TaviSDK::SetConfig() {
    const ZUserProfile* player = ZUserProfile::Instance();
    // Without a profile there is no name or level to send, so the publisher is told nothing.
    if (!player) return;
    TaviSDKWrapper::Tavi_Config(ZServerManager::GAMENAME, ZAccount::Instance()->_ID(), player->Name(),
                                engine::ToText(player->Level()));
}

void TaviSDK::OnLoginSuccessfulCallback(std::string_view json) {
    LogAnswer("OnLoginSuccessfulCallback");
    const engine::SharedJson answer = engine::ParseShared(json);
    const engine::Json* id = answer ? engine::Find(*answer, "_id") : nullptr;
    const engine::Json* token = answer ? engine::Find(*answer, "token") : nullptr;
    // An answer that lacks either key counts as a failed log-in. ID and Token then keep what the
    // last successful one left.
    if (!id || !token) return OnLoginComplete.Raise(false, "");
    ID = engine::Text(*id);
    Token = engine::Text(*token);
    // Both fields are set before the event, so a listener can already read them.
    OnLoginComplete.Raise(true, Token);
}

void TaviSDK::OnLogoutSuccessfulCallback(std::string_view json) {
    LogAnswer("OnLogoutSuccessfulCallback");
    OnLogoutComplete.Raise(std::string(json));
}

void TaviSDK::OnPaymentSuccessfulCallback(std::string_view json) {
    LogAnswer("OnPaymentSuccessfulCallback");
    OnPaymentComplete.Raise(std::string(json));
}
