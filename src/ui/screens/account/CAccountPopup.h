#pragma once

#include "ui/framework/FadingPopup.h"

// Who the player is and how far the account has come, with the ways to change that and to log out.
class CAccountPopup : public FadingPopup {
public:
    CAccountPopup() : FadingPopup("FXPopupAcccountAppear", "FXPopupAcccountDisappear") {}

    // Name, picture or frame have changed: this popup, if it is open, and the lobby's bar show the new ones.
    static void ShowChanges();
    void Refresh();

protected:
    void OnInit() override;
    void OnEnter() override;
    void OnBack() override;
};
