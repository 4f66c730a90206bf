/*
 * Holds the four pages of the arena and decides which one is seen. Page changes run through
 * SetTab, which notes the page, shows its root and lets it refresh itself. Open and Turning reach
 * the panel from outside, and a wish that comes before the panel is open waits in mPanel until
 * OnEnter uses it up. While the cup or its teams are shown, each frame is passed on to the
 * tournament page, which keeps the state of both.
 */
#include "ui/screens/arena/CArenaV1Panel.h"

#include "data/CUserCache.h"
#include "engine/widgets/Tab.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/screens/arena/CArenaV1SinglePanel.h"
#include "ui/screens/arena/CArenaV1TeamPanel.h"
#include "ui/screens/arena/CArenaV1TournamentPanel.h"
#include "ui/screens/common/CHUDPanel.h"

namespace {

constexpr char PanelName[] = "ArenaV1Panel";

// In the order of EPanel. The teams belong to the cup, and have no tab of their own.
struct Page {
    const char* root;
    const char* tab;
};
// OnInit and ShowPage index this with the value of EPanel, so a new value needs its row at the
// same place. EPanel::Team is 2 and finds "TabTournament/Team", which lights the tab "Tournament".
constexpr Page Pages[] = {{"TabSingle", "Single"},
                          {"TabTournament/Tournament", "Tournament"},
                          {"TabTournament/Team", "Tournament"},
                          {"TabRule", "Rule"}};

}  // namespace

// Both stand here because the header only declares the page classes, and unique_ptr needs them
// complete to delete them.
CArenaV1Panel::CArenaV1Panel() = default;
CArenaV1Panel::~CArenaV1Panel() = default;

engine::Callback<> CArenaV1Panel::Turning(EPanel tab) {
    CUxManager* screens = CUxManager::Instance();
    const auto shown = [screens, tab] {
        auto* arena = screens->GetPanel<CArenaV1Panel>(PanelName);
        // An open panel turns at once. One that is not open yet keeps the wish for its OnEnter.
        if (arena) arena->IsOpen() ? arena->SetTab(tab) : arena->SetDefaultTab(tab);
    };
    return {screens, shown};
}

void CArenaV1Panel::Open(EPanel tab) { CUxManager::Instance()->ShowPanelOfScene(PanelName, Turning(tab)); }

void CArenaV1Panel::OnInit() {
    const auto page = [this](EPanel tab) { return Need(Pages[static_cast<size_t>(tab)].root); };
    mSinglePanel = std::make_unique<CArenaV1SinglePanel>(page(EPanel::Single));
    mTournamentPanel = std::make_unique<CArenaV1TournamentPanel>(page(EPanel::Tournament), *this);
    mTeamPanel = std::make_unique<CArenaV1TeamPanel>(page(EPanel::Team), *this);
    OnTap("Tabs//Single", [this] { SetTab(EPanel::Single); });
    OnTap("Tabs//Tournament", [this] { SetTab(EPanel::Tournament); });
    OnTap("Tabs//Rule", [this] { SetTab(EPanel::Rule); });
}

void CArenaV1Panel::OnEnter() {
    using enum CHUDPanel::Part;
    CUxManager::Instance()->PushFlow(this);
    CHUDPanel::Arrange({Back, Menu, Gold, Diamond, PkTicket}, Own(&CArenaV1Panel::OnClickBack));
    const EPanel usual = Me().Notice().Tournament >= 1 ? EPanel::Tournament : EPanel::Single;
    // The exchange empties mPanel, so a wish counts for one entry. Forcing makes the page refresh
    // even if mShown already names it.
    SetTab(std::exchange(mPanel, std::nullopt).value_or(usual), /*force=*/true);
}

void CArenaV1Panel::SetTab(EPanel tab, bool force) {
    if (!force && tab == mShown) return;
    mShown = tab;
    ShowPage(tab);
    // The rules and the teams leave the game mode as it was.
    if (tab == EPanel::Single) {
        CUserCache::SetGameMode(VORN::EGameMode::ArenaV1_Defense);
        mSinglePanel->Refresh();
    } else if (tab == EPanel::Tournament) {
        CUserCache::SetGameMode(VORN::EGameMode::ArenaV1_Tournament);
        mTournamentPanel->OnVisible();
    } else if (tab == EPanel::Team) {
        mTeamPanel->OnVisible();
    }
}

void CArenaV1Panel::ShowPage(EPanel tab) {
    const Page& shown = Pages[static_cast<size_t>(tab)];
    for (const Page& page : Pages) {
        // The page is compared by its address but the tab by its text: the cup and the teams share
        // a tab, and for either of them both rows must light it.
        Need(page.root).Show(&page == &shown);
        May<engine::Tab>(std::string("Tabs//") + page.tab)
            ->SetCurrent(std::string_view(page.tab) == shown.tab);
    }
}

// The state of the cup goes on while the player chooses his teams.
void CArenaV1Panel::OnUpdateUx(float seconds) {
    if (mShown != EPanel::Tournament && mShown != EPanel::Team) return;
    mTournamentPanel->OnUpdateUx(seconds);
    if (mShown == EPanel::Team) mTeamPanel->ShowNotice(mTournamentPanel->GetNotice());
}

void CArenaV1Panel::OnExit() {
    // With nothing shown, the next SetTab is not taken for a repetition, and OnUpdateUx rests.
    mShown.reset();
    mTournamentPanel->SetAutoClickTeam(false);
}

void CArenaV1Panel::OnClickBack() { CUxManager::Instance()->GoBack(); }
