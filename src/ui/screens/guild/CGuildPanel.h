#pragma once

#include "core/ZTimer.h"
#include "ui/framework/CUxBase.h"
#include "ui/framework/buttons/UxTabs.h"

class CGuildApprovalPanel;
class CGuildHistoryPanel;
class CGuildLobbyPanel;
class CGuildMemberPanel;
class CGuildMissionPanel;
class CGuildSettingPanel;

// The guildhall: the board with all that goes on, the members, the common work, and for those who lead the
// guild its applicants and settings. Whoever has no guild is led to the list of guilds.
class CGuildPanel final : public CUxBase {
public:
    // In the order of the buttons.
    enum class ETab { Lobby, Member, Mission, Shop, Approval, Setting, History };

    CGuildPanel();
    ~CGuildPanel() override;

    CGuildLobbyPanel& LobbyPanel() const { return *mLobbyPanel; }
    CGuildMemberPanel& MemberPanel() const { return *mMemberPanel; }
    CGuildMissionPanel& MissionPanel() const { return *mMissionPanel; }
    CGuildSettingPanel& SettingPanel() const { return *mSettingPanel; }

    // Shows the tabs that the player's role opens, and marks those where something waits.
    void RefreshNotitication();
    void OnClickBack();
    // To what only members may ask. A lost line tells nothing about that.
    void OnRefused(const Answer& answer);
    // The player is no longer a member.
    static void OutGuild();

private:
    void OnInit() override;
    void OnEnter() override;
    bool OnVisible() override;
    void OnUpdateUx(float seconds) override;
    bool OnInvisible() override;
    void OnBack() override { OnClickBack(); }

    void _LoadFeature();
    void _SetTab(int tab);
    void CloseTabs();

    std::unique_ptr<CGuildLobbyPanel> mLobbyPanel;
    std::unique_ptr<CGuildMemberPanel> mMemberPanel;
    std::unique_ptr<CGuildMissionPanel> mMissionPanel;
    std::unique_ptr<CGuildApprovalPanel> mApprovalPanel;
    std::unique_ptr<CGuildSettingPanel> mSettingPanel;
    std::unique_ptr<CGuildHistoryPanel> mHistoryPanel;
    UxTabs mTabs;
    int mTab = -1;  // that is open
    ZCore::ZTimer mNotiTimer;
};
