#pragma once

#include "ui/framework/CUxBase.h"
#include "ui/screens/guild/GuildTab.h"

namespace engine {
class InputField;
}

// What only the leader decides: the name, who may join, and whether the boss is woken by itself. One setting
// can be changed at a time.
class CGuildSettingPanel final : public GuildTab {
public:
    CGuildSettingPanel(CGuildPanel& hall, engine::SceneObject* root);

    // Drops what was not saved.
    void LoadDefault();

private:
    struct Settings {
        int level = 1;
        bool isApproval = false, isBossAutoRegister = false;
    };

    void OnVisible() override;
    void OnInvisible() override;
    static Settings Saved();
    void Change(Settings settings);
    void _Refresh();
    void Save();

    Settings mSettings;
};

// Checks a new name for the guild, and then pays for it.
class CGuildNamePopup final : public CUxBase {
    void OnInit() override;
    void OnEnter() override;
    void OnBack() override { Close(); }
    void OnEndEditName();
    void Offer(const char* caption, bool isUsable, void (CGuildNamePopup::*action)());
    void OnClickCheck();
    void OnClickSave();

    engine::Bound<engine::InputField> mInput;
};

// What all members read in the hall.
class CGuildNoticePopup final : public CUxBase {
    void OnInit() override;
    void OnEnter() override;
    void OnUpdateUx(float seconds) override;
    void OnBack() override { Close(); }
    void OnClickConfirm();

    engine::Bound<engine::InputField> mInput;
};
