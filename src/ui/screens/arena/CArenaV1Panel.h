#pragma once

#include "ui/framework/CUxBase.h"

class CArenaV1SinglePanel;
class CArenaV1TeamPanel;
class CArenaV1TournamentPanel;

// The green's notice board: the bouts, the cup with the player's teams for it, and the rules.
class CArenaV1Panel final : public CUxBase {
public:
    enum class EPanel { Single, Tournament, Team, Rule };

    CArenaV1Panel();
    ~CArenaV1Panel() override;
    // From anywhere, also from a battle, on that tab.
    static void Open(EPanel tab);
    // For whoever opens the panel himself: turns it to that tab once it is there.
    static engine::Callback<> Turning(EPanel tab);

    // Nothing when it is shown already, unless forced.
    void SetTab(EPanel tab, bool force = false);
    // Of the next entry only. Else the cup comes first while the player has to do with it.
    void SetDefaultTab(EPanel tab) { mPanel = tab; }
    CArenaV1TournamentPanel* TournamentPanel() const { return mTournamentPanel.get(); }

private:
    void OnInit() override;
    void OnEnter() override;
    void OnUpdateUx(float seconds) override;
    void OnExit() override;
    void OnBack() override { OnClickBack(); }
    void OnClickBack();
    void ShowPage(EPanel tab);

    std::optional<EPanel> mPanel;  // that the next entry was asked to show
    std::optional<EPanel> mShown;
    std::unique_ptr<CArenaV1SinglePanel> mSinglePanel;
    std::unique_ptr<CArenaV1TournamentPanel> mTournamentPanel;
    std::unique_ptr<CArenaV1TeamPanel> mTeamPanel;
};
