#pragma once

#include "ui/framework/CUxBase.h"

// The account has reached a level: what that gives, what it opens, and what opens next.
class CUpAccPopup final : public CUxBase {
public:
    // The player has seen it.
    void HidePopup();

private:
    void OnInit() override;
    void OnEnter() override;
    bool OnInvisible() override;
    void OnBack() override { HidePopup(); }

    void ShowFigures();
    void ShowUnlocks();
    // An empty one takes no room.
    void ShowLine(std::string_view name, std::string text);
};
