/*
 * Runs the journal's tabs and leaves their content to CAchievementMainPanel. On entry the default
 * tab goes to SetTab, which stores the sub-tab and selects an index; that selection leads to
 * ShowTab, which fills the page and renews the marks. On exit the default falls back to "main", so
 * another tab has to be chosen anew for each visit.
 */
#include "ui/screens/journal/CAchievementPanel.h"

#include "features/ZQuestManager.h"
#include "platform/publisher/CIAPManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/journal/CAchievementMainPanel.h"

namespace {

constexpr std::string_view PanelName = "AchievementPanel";

struct Tab {
    std::string_view button;
    std::string_view name;
    std::string_view questType;
};
// The position links a button to its page: OnInit binds the five buttons in this order, and
// ShowTab uses the index to look up the name. A further tab needs an entry in both places. The
// quest type is what TaskDoneType is searched for, and it can differ from the name, as "invest"
// does.
constexpr Tab Tabs[] = {
    {"Main", "main", "main"},
    {"Daily", "daily", "daily"},
    {"Achievement", "achievement", "achievement"},
    {"InviteFriend", "invitefriend", "invitefriend"},
    {"Investment", "investment", "invest"},
};

}  // namespace

CAchievementPanel::CAchievementPanel() {
    // Who has bought a subscription is led to its first reward.
    CIAPManager::Instance()->OnJournalShown.Add(this, [this] { SetDefaultTab("daily", ""); });
}

// Defined here, where CAchievementMainPanel is a complete type, as the unique_ptr needs to delete
// it.
CAchievementPanel::~CAchievementPanel() = default;

void CAchievementPanel::Open(std::string tab, std::string subTab) {
    CUxManager* screens = CUxManager::Instance();
    const auto choose = [screens, tab = std::move(tab), subTab = std::move(subTab)] {
        // The journal is looked up when the callback runs. If there is none by then, the choice is
        // dropped.
        if (auto* journal = screens->GetPanel<CAchievementPanel>(PanelName))
            journal->SetDefaultTab(tab, subTab);
    };
    screens->ShowPanelOfScene(PanelName, {screens, choose});
}

void CAchievementPanel::SetDefaultTab(std::string tab, std::string subTab) {
    mDefaultTab = std::move(tab);
    mDefaultSubTab = std::move(subTab);
}

void CAchievementPanel::OnInit() {
    mMainPanel = std::make_unique<CAchievementMainPanel>(Need("Main"), *this);
    mTabs.Bind(Need("Tabs/BG_Left"),
               {{Tabs[0].button}, {Tabs[1].button}, {Tabs[2].button}, {Tabs[3].button}, {Tabs[4].button}},
               Own<int>(&CAchievementPanel::ShowTab));
}

void CAchievementPanel::OnEnter() {
    using enum CHUDPanel::Part;
    CUxManager::Instance()->PushFlow(this);
    CHUDPanel::Arrange({Back, Menu, Energy, Gold, Diamond});
    mMainPanel->OnVisible();
    SetTab(mDefaultTab, mDefaultSubTab, true);
}

void CAchievementPanel::SetTab(std::string_view tab, std::string_view subTab, bool force) {
    const Tab* found = std::ranges::find(Tabs, tab, &Tab::name);
    // "daily" gives 1. A name that is not in the table gives 0, and so does the empty default of a
    // journal for which no tab has been chosen yet.
    const int index = found == std::end(Tabs) ? 0 : static_cast<int>(found - Tabs);
    if (!force && index == mTabs.Current()) return;
    // Has to be set before the selection, because ShowTab reads it.
    mSubTab = subTab;
    mTabs.Select(index);
}

void CAchievementPanel::ShowTab(int index) {
    // Taking the sub-tab empties it, so a later tap on the tab does not open the same offer again.
    mMainPanel->SetQuest(Tabs[index].name, std::exchange(mSubTab, ""));
    RefreshNotify();
}

void CAchievementPanel::RefreshNotify() {
    const std::vector<std::string>& waiting = ZQuestManager::Instance()->TaskDoneType;
    for (const Tab& tab : Tabs)
        May(engine::Format("Tabs/BG_Left/{0}/Noti", tab.button))
            .Show(std::ranges::count(waiting, tab.questType) > 0);
}

void CAchievementPanel::OnUpdateUx(float) { mMainPanel->OnUpdate(); }

void CAchievementPanel::OnExit() {
    mMainPanel->OnInvisible();
    SetDefaultTab("main", "");
}

void CAchievementPanel::OnBack() { CUxManager::Instance()->GoBack(); }
