#pragma once

#include <string>

// The device's view for web pages, which opens above the game. Everything but Init is an error before Init.
namespace ZWebViewHelper {

inline constexpr std::string_view BridgeClass = "zwebview.ZWebHelper";

void Init();
// Does nothing for an empty address.
void ShowWebViewPopup(const std::string& url);
// The page's event of that name will come as a message to an operation of a scene object.
void RegisterEvent(const std::string& eventName, const std::string& objName, const std::string& methodName);
void SendEvent(const std::string& eventName, const std::string& jsonArg);
void ClearAllEvent();

}  // namespace ZWebViewHelper
