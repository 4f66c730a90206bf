#pragma once

#include <string>
#include <string_view>

// The calls into the publisher's component of the device. Before Tavi_Init they do nothing.
namespace TaviSDKWrapper {

inline constexpr std::string_view BridgeClass = "com.rix.LinkBridge";

// Its answers will come as messages to the scene object of this name.
void Tavi_Init(const std::string& objectName);
void Tavi_Login();
void Tavi_Logout();
void Tavi_Config(const std::string& areaId, const std::string& roleId, const std::string& roleName,
                 const std::string& currentLevel);
void Tavi_Payment();
void Tavi_Payment_MonthlyCard();
void Tavi_FB_Invite();

// The publisher offers no sharing.
inline void Tavi_FB_Default() {}
inline void Tavi_FB_Photo() {}
inline void Tavi_FB_Text(std::string_view) {}

}  // namespace TaviSDKWrapper
