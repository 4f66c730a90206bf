#pragma once

#include "engine/Json.h"

// A row of "PopupInfo": a promotion that a task shows when it is done.
class ZPopupInfo {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    std::string PopupInfoID;
    std::string PopupName;
    std::string ImgURL;
    std::string ForwardPanel;  // which its button opens
    int Priority = 999;        // lower ones first
    std::string Time;          // until which it is shown; "null" for ever
    std::string Avatar;        // in the menu, while it waits
};
