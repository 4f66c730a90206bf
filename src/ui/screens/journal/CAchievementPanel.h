#pragma once

#include "ui/framework/CUxBase.h"
#include "ui/framework/buttons/UxTabs.h"

class CAchievementMainPanel;

// The journal. Its tabs are "main", "daily", "achievement", "invitefriend" and "investment"; any other name
// means the first. A sub-tab is the ID of an offer.
class CAchievementPanel : public CUxBase {
public:
    CAchievementPanel();
    ~CAchievementPanel() override;

    // Shows the journal on that tab.
    static void Open(std::string tab, std::string subTab = "");
    // For the next entry only.
    void SetDefaultTab(std::string tab, std::string subTab);
    // Without `force` the tab that is shown stays as it is.
    void SetTab(std::string_view tab, std::string_view subTab, bool force);
    // Marks the tabs in which a reward waits.
    void RefreshNotify();

protected:
    void OnInit() override;
    void OnEnter() override;
    void OnUpdateUx(float seconds) override;
    void OnExit() override;
    void OnBack() override;

private:
    void ShowTab(int index);

    std::unique_ptr<CAchievementMainPanel> mMainPanel;
    UxTabs mTabs;
    std::string mDefaultTab, mDefaultSubTab;
    std::string mSubTab;  // for the tab that is being selected
};
