/*
 * Turns each request into a call of a named method on the device's bridge class. The Bridge
 * singleton holds no data: its existence is the mark that Tavi_Init has run, and Call drops
 * whatever comes before that.
 */
#include "platform/publisher/TaviSDKWrapper.h"

#include "engine/device/Device.h"

namespace TaviSDKWrapper {

namespace {

// Exists from Tavi_Init on.
struct Bridge : engine::Singleton<Bridge> {};

void Call(std::string_view method, std::vector<engine::DeviceArgument> arguments = {}) {
    if (Bridge::Existing()) engine::GameDevice().Call(BridgeClass, method, std::move(arguments));
}

}  // namespace

void Tavi_Init(const std::string& objectName) {
    // Has to come first, or Call would drop Init as well.
    Bridge::Instance();
    Call("Init", {objectName});
}

void Tavi_Login() { Call("Login"); }
void Tavi_Logout() { Call("Logout"); }

void Tavi_Config(const std::string& areaId, const std::string& roleId, const std::string& roleName,
                 const std::string& currentLevel) {
    Call("SetConfig", {areaId, roleId, roleName, currentLevel});
}

void Tavi_Payment() { Call("Pay"); }
void Tavi_Payment_MonthlyCard() { Call("PayMonthCard"); }
void Tavi_FB_Invite() { Call("vInitInvite"); }

}  // namespace TaviSDKWrapper
