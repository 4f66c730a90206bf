#pragma once

#include <cstdint>
#include <string_view>

// Hooks for what a platform brings of its own. The platforms of this game need none of them: they do nothing.
namespace ZCore::ZSystem {

inline void OpenURL(std::string_view) {}
inline void ComposeEmail(std::string_view /*to*/, std::string_view /*title*/, std::string_view /*content*/) {}
inline void ShowLoadingIndicator() {}
inline void HideLoadingIndicator() {}
inline void ShowMessageBox(std::string_view /*title*/, std::string_view /*content*/) {}
inline void OnMessageBoxDismiss(int /*button*/) {}
inline void ShowRateGame() {}
inline void RegisterLocalPush(std::string_view /*content*/, int64_t /*time*/) {}
inline void OnReceiveOnlinePush(std::string_view /*content*/) {}

}  // namespace ZCore::ZSystem
