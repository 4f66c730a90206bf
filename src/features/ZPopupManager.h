#pragma once

#include "engine/Singleton.h"

class ZPopupInfo;

// Collects and shows the promotions of tasks.
class ZPopupManager : public engine::Singleton<ZPopupManager> {
public:
    void ShowPopup(const std::shared_ptr<ZPopupInfo>& popup);
};
