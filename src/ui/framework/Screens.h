#pragma once

#include <memory>
#include <string_view>

class CUxBase;
class ZUserProfile;

// The player, who is logged in.
ZUserProfile& Me();

void ShowPanel(std::string_view name);
std::shared_ptr<CUxBase> ShowPopup(std::string_view name);
// The popup below stands still until this one has left.
std::shared_ptr<CUxBase> ShowPopupOnTop(std::string_view name);

// Ready to be filled in the same frame:
//     if (const auto popup = ShowPopup<CRewardPopup>("RewardPopup")) popup->SetReward(reward);
template <class T>
std::shared_ptr<T> ShowPopup(std::string_view name) {
    return std::dynamic_pointer_cast<T>(ShowPopup(name));
}
template <class T>
std::shared_ptr<T> ShowPopupOnTop(std::string_view name) {
    return std::dynamic_pointer_cast<T>(ShowPopupOnTop(name));
}
