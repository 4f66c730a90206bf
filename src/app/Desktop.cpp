/*
 * Answers the game's device calls on a computer. A web popup goes to the browser, and calls to the
 * publisher's bridge are answered at once with a message to a scene object. "Init" names that
 * object, so it has to come before "Login" and the payments.
 */
#include "app/Desktop.h"

#include "engine/Log.h"
#include "engine/Text.h"
#include "engine/scene/Scene.h"
#include "platform/ZWebViewHelper.h"
#include "platform/publisher/TaviSDKWrapper.h"

#include <SDL_error.h>
#include <SDL_misc.h>

#include <random>

namespace {

// The server takes each order once.
std::string MakeUpOrder() {
    // Two random draws make it very unlikely that two orders share an id.
    std::random_device dice;
    return engine::Format(R"({{"orderId": "play-{0}-{1}", "productId": "play"}})", dice(), dice());
}

}  // namespace

engine::DeviceAnswer Desktop::Call(std::string_view type, std::string_view method,
                                   std::vector<engine::DeviceArgument> arguments) {
    // Null when the first argument is missing or is not a string; the popup and "Init" are then
    // passed over.
    const std::string* text = arguments.empty() ? nullptr : std::get_if<std::string>(&arguments.front());
    if (type == ZWebViewHelper::BridgeClass && method == "ShowWebViewPopup" && text) Open(*text);
    if (type == TaviSDKWrapper::BridgeClass) {
        if (method == "Init" && text) mListener = *text;
        // The player goes on without an account of the publisher's: a computer has none to offer.
        if (method == "Login") engine::Scene::Send(mListener, "onLoginSuccessful");
        // Without play money the message carries an empty text in place of an order.
        if (method == "Pay" || method == "PayMonthCard")
            engine::Scene::Send(mListener, "onPaySuccessful", mIsPlayMoney ? MakeUpOrder() : "");
    }
    return {};
}

void Desktop::OpenSafe(const std::string& address) {
    DeviceRecorder::OpenSafe(address);
    if (SDL_OpenURL(address.c_str()) != 0) {
        engine::LogWarning(std::string("the browser does not open: ") + SDL_GetError());
    }
}
