/*
 * Opens each registered panel of one scene twice, taps through its tabs and checks that no list
 * has fewer rows the second time. Visitor adds the tour to Player: Visit opens the panel, Turn
 * taps one tab, and CountRows sums the lists then on screen.
 */
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Tab.h"
#include "support/Player.h"
#include "support/Sight.h"
#include "ui/framework/CUxBase.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/UxCatalog.h"
#include "ui/framework/UxRegistry.h"
#include "ui/framework/lists/CUxScrollView.h"

namespace {

// By the tab that was tapped last; "" on a screen without tabs.
using Rows = std::map<std::string, int>;

int CountRows() {
    int rows = 0;
    for (const CUxScrollView* list : Sight::AllShown<CUxScrollView>()) rows += list->Count();
    return rows;
}

class Visitor : public Player {
public:
    using Player::Player;

    Rows Visit(std::string_view panel) {
        Open(panel);
        Rows rows;
        const std::vector<engine::Tab*> tabs = Sight::AllShown<engine::Tab>();
        if (tabs.empty()) rows[""] = CountRows();
        // Backwards first, so that each visit begins at the same ones.
        for (auto tab = tabs.rbegin(); tab != tabs.rend(); ++tab) Turn(panel, **tab);
        for (const engine::Tab* tab : tabs) rows[tab->Owner()->Name()] = Turn(panel, *tab);
        Open("MainMenuPanel");
        return rows;
    }

private:
    void Open(std::string_view panel) {
        ShowPanel(panel);
        Settle();
    }
    int Turn(std::string_view panel, const engine::Tab& tab) {
        if (!tab.IsActiveNow()) Open(panel);
        // The click is raised on the button itself, so nothing lying over the tab can catch it.
        tab.Owner()->Get<engine::Button>()->onClick.Raise(nullptr);
        Settle();
        // Counted before the panel is reopened, since the rows belong to where the tab led.
        const int rows = CountRows();
        // Some lead to another screen.
        if (Screen() != panel) Open(panel);
        return rows;
    }
};

TEST(Visits, NoListIsShorterTheNextTime) {
    Visitor player{Profile().Level(30).Won(20023).Hero("h3", 20).Hero("p1", 20).Item("itm_11", 5)};
    player.Tap("Guild").Settle().Tap("Scroll/Apply").Settle();
    for (const UxCatalog::Panel& panel : UxCatalog::Scenes()[1].panels) {
        if (!UxRegistry::Get().Find(panel.name)) continue;
        const Rows first = player.Visit(panel.name);
        // Not const, because a tab missing from the second visit is added by [] with 0 rows:
        // against 3 the first time it fails.
        Rows next = player.Visit(panel.name);
        for (const auto& [tab, rows] : first) EXPECT_GE(next[tab], rows) << panel.name << ", " << tab;
    }
}

}  // namespace
