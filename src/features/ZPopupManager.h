#pragma once

#include "engine/Singleton.h"

#include <string>
#include <vector>

class ZPopupInfo;

// What every popup of a promotion is, so that each shows its own, also when several wait in the queue.
class PromotionPopup {
public:
    virtual ~PromotionPopup() = default;
    // Before it is entered.
    virtual void SetPopupInfo(std::shared_ptr<ZPopupInfo> popupInfo) = 0;
};

// The promotions that the player's open tasks point to, the most urgent first.
class ZPopupManager : public engine::Singleton<ZPopupManager> {
public:
    // The player's tasks have changed.
    void OnPopupInfoListRefresh();

    // Whether one is pending, and whether the task of the first is done as well.
    bool CheckAvailablePopup() const { return !mPopupInfoList.empty(); }
    bool CheckAvailableShow() const;
    // The picture of the first, or else the game's logo.
    std::string GetAvatarPopup() const;
    void PreloadWebTexture() const;

    // The first, unless its time is over.
    void ShowAvailablePopup();
    static void ShowPopup(const std::shared_ptr<ZPopupInfo>& popup);

private:
    void UpdateFromListTask();

    std::vector<std::shared_ptr<ZPopupInfo>> mPopupInfoList;
};
