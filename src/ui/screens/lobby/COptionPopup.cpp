/*
 * Turns taps and the quality slider into stored settings and redraws the popup from what is
 * stored. One table of getters and setters drives the on/off switches: OnInit binds a tap to each
 * row, and Refresh reads each row back to choose which face its button shows. No copy of a setting
 * is kept here, so a handler that changes one must end in Refresh.
 */
#include "ui/screens/lobby/COptionPopup.h"

#include "data/CDlcUtility.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "engine/Numbers.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "presentation/quality/ZAutoQualitySetting.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/buttons/CUxButton.h"

namespace {

void SetPowerSaving(int on) {
    CUserCache::SetPowerSaving(on);
    ZAutoQualitySetting::GetInstance()->updateTargetFPS();
}

struct Switch {
    std::string_view button;
    int (*get)();
    void (*set)(int);
    // Music and sound are stored as muted, so their rows use 0. A tap that turns a mute of 0 into
    // 1 makes Refresh compare 1 with 0 and show the button as off.
    int on = 1;  // what is stored while it is on
};

constexpr Switch Switches[] = {
    {"//Music_Button", CUserCache::GetMuteMusic, CUserCache::SetMuteMusic, 0},
    {"//SoundFx_Button", CUserCache::GetMuteSound, CUserCache::SetMuteSound, 0},
    {"//PowerSaving_Button", CUserCache::GetPowerSaving, SetPowerSaving},
    {"//GetNotification_Button", CUserCache::GetGetNotification, CUserCache::SetGetNotification},
    {"//Vibrate_Button", CUserCache::GetVibrate, CUserCache::SetVibrate},
    {"//Effect_Button", CUserCache::GetEffect, CUserCache::SetEffect},
};

int Quality() { return ZAutoQualitySetting::GetInstance()->getQuality(); }

}  // namespace

void COptionPopup::OnInit() {
    CloseWith({"Dim", "//Exit"});
    for (const char* button : {"//L", "//R"}) OnTap(button, &COptionPopup::SwitchLanguage);
    OnTap("//About", &COptionPopup::OnClickAbout);
    for (const Switch& setting : Switches) {
        // The lambda may hold a reference to the row because the table lives as long as the
        // program.
        OnTap(setting.button, [this, &setting] {
            setting.set(setting.get() == 1 ? 0 : 1);
            Refresh();
        });
    }
}

void COptionPopup::OnEnter() {
    const auto quality = Need<engine::Slider>("//QualityControl");
    quality->SetValue(static_cast<float>(Quality()));
    quality->onChange.Set(this, &COptionPopup::OnChangeValue);
    Need<engine::Label>("//Version")
        ->SetText(std::string(engine::Trim(CDlcUtility::GetConfigID().value_or(""))));
    Refresh();
    FadingPopup::OnEnter();
}

void COptionPopup::OnChangeValue(float value) {
    ZAutoQualitySetting::GetInstance()->setQuality(engine::Truncate(value));
    Refresh();
}

void COptionPopup::SwitchLanguage() {
    using enum VORN::ELanguage;
    // Either arrow swaps the two languages; any other one leads to EN. Refresh comes last because
    // the quality text is set from code, in the language just loaded.
    CLanguageManager::LoadLanguage(CLanguageManager::defaultLanguage == EN ? VI : EN);
    CUserCache::SetLanguageChosen();
    CLanguageManager::RefreshLocalize();
    Refresh();
}

void COptionPopup::OnClickAbout() {
    Close();
    CUxManager::Instance()->ShowPanelOfScene("AboutPanel");
}

void COptionPopup::Refresh() {
    Need<engine::Label>("//QualityText")
        ->SetText(CLanguageManager::LoadKey("_main_txtQuality" + engine::ToText(Quality())));
    for (const Switch& setting : Switches) {
        const bool isOn = setting.get() == setting.on;
        engine::Need(Need(setting.button), "Enable").Show(isOn);
        engine::Need(Need(setting.button), "Disable").Show(!isOn);
    }
}
