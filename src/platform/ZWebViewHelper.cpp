/*
 * Passes web page requests on to a bridge class on the device. Init must run first and settles two
 * shared flags: a ready bridge takes the calls, and after a failed Init a popup goes to the
 * device's own Open instead.
 */
#include "platform/ZWebViewHelper.h"

#include "engine/Guard.h"
#include "engine/Log.h"
#include "engine/device/Device.h"

namespace ZWebViewHelper {

namespace {

// Before Init both flags are false, so a popup then reaches Call and is logged as an error.
struct Bridge : engine::Singleton<Bridge> {
    bool isReady = false;
    bool hasFailed = false;
};

void Call(std::string_view method, std::vector<engine::DeviceArgument> arguments = {}) {
    if (!Bridge::Instance()->isReady) return engine::LogError("ZWebViewHelper.Init must be call first");
    engine::GameDevice().Call(BridgeClass, method, std::move(arguments));
}

}  // namespace

void Init() {
    engine::Guarded("the web view", [] {
        engine::Device& device = engine::GameDevice();
        device.Call(BridgeClass, "SetContext", {device.Activity()});
        // Set before the WhoAreYou query, so trouble in that test call does not mark the bridge as
        // failed.
        Bridge::Instance()->isReady = true;
        const engine::DeviceAnswer answer = device.Call(BridgeClass, "WhoAreYou");
        if (const auto* name = std::get_if<std::string>(&answer)) engine::LogInfo("Test: " + *name);
    });
    Bridge::Instance()->hasFailed = !Bridge::Instance()->isReady;
}

void ShowWebViewPopup(const std::string& url) {
    if (url.empty()) return;
    if (Bridge::Instance()->hasFailed) {
        engine::GameDevice().Open(url);
    } else {
        Call("ShowWebViewPopup", {url});
    }
}

void RegisterEvent(const std::string& eventName, const std::string& objName, const std::string& methodName) {
    Call("RegisterEvent", {eventName, objName, methodName});
}

void SendEvent(const std::string& eventName, const std::string& jsonArg) {
    Call("SendEvent", {eventName, jsonArg});
}

void ClearAllEvent() { Call("ClearAllEvent"); }

}  // namespace ZWebViewHelper
