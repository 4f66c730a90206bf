#pragma once

#include "ui/framework/FadingPopup.h"

// The settings of this device. Every change counts at once.
class COptionPopup : public FadingPopup {
public:
    COptionPopup() : FadingPopup("FXPopupOption_Appear", "FXPopupOption_Disappear") {}

protected:
    void OnInit() override;
    void OnEnter() override;
    void OnBack() override { Close(); }

private:
    void OnChangeValue(float value);
    void SwitchLanguage();
    void OnClickAbout();
    void Refresh();
};
