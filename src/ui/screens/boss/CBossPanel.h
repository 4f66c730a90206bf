#pragma once

#include "ui/framework/CUxBase.h"

#include <optional>

class ZBossPackageInfo;

// Before the lair of the guild's boss: when he goes to sleep or wakes up, and whether the guild has
// registered to fight him. For some guilds that happens by itself, as soon as a member looks in.
class CBossPanel final : public CUxBase {
private:
    void OnInit() override;
    void OnEnter() override;
    bool OnVisible() override;
    void OnUpdateUx(float seconds) override;
    void OnBack() override { OnClickBack(); }

    // The window that is open, or else the next.
    void ChooseWindow();
    void _LoadInfo();
    // For the boss whose window is open, not for an earlier one.
    bool IsRegistered() const;
    void ShowRegistration();

    void StartByItself();
    void _OnGuildLoad();
    void _OnGuildBossAutoStart();
    void OnClickMain();
    void OnClickRegister();
    void OnClickLeaderboard();
    void OnClickBack();

    std::shared_ptr<ZBossPackageInfo> mBossPackageInfo;
    std::optional<int64_t> mTurn;  // when he goes to sleep, or wakes up
    bool mIsAvailable = false;
    bool mIsRegistered = false;  // as it is shown
};

// How the fight with him goes, and what it earns.
class CBossRulePopup final : public CUxBase {
    void OnInit() override { CloseWith({"Dim", "//Exit"}); }
};
