/*
 * Exercises lists that are filled from data and panels that arrange blocks handed to them. The
 * fixture fills a list with cells whose number equals their index, so a label on screen tells
 * which item is there and a tap reports it. Filling takes several frames, so tests on long lists
 * wait for it before they count. The custom panels are laid out by an explicit Reposition call
 * after their blocks have been added.
 */
#include "engine/widgets/Rectangle.h"
#include "engine/widgets/ScrollRect.h"
#include "presentation/pools/CPoolerManager.h"
#include "ui/framework/UxFixture.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/cells/RewardCells.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/framework/lists/CustomViews.h"
#include "ui/framework/lists/GridLayoutGroups.h"

#include <numeric>

namespace {

using engine::Need;
using engine::SceneObject;
using engine::Vector2;

class Lists : public EmptyLobby {
protected:
    // Of cells that show their numbers, and tell them when they are tapped.
    void Fill(CUxScrollView& list, int count) {
        // Holds 0 to count - 1, so value, label and index are the same.
        std::vector<int> numbers(static_cast<size_t>(count));
        std::iota(numbers.begin(), numbers.end(), 0);
        const auto show = [this](CUxSampleItem& cell, int number) {
            cell.SetAmount(number);
            // The number is captured by value, as the parameter is gone by the time a tap comes.
            cell.Owner()->GetOrAdd<CUxButton>()->onClick.Set(this, [this, number](auto) { tapped = number; });
        };
        list.Fill<CUxSampleItem>(this, numbers, show, {this, [this] { ++filled; }});
    }
    static SceneObject* Block(float height) {
        // Doubled braces come out as single ones; only {0} is replaced, by the height.
        return Put("Block", engine::Format(R"({{".": "cell 100x{0}"}})", height));
    }

    int tapped = -1;
    int filled = 0;
};

TEST_F(Lists, FillOverSeveralFramesAndScroll) {
    const auto list =
        Need<CUxScrollView>(Put("Bag", R"({".": "panel", "List": "list of SampleItem"})"), "List");
    const auto scroll = Need<engine::ScrollRect>(list.Owner(), "");
    Fill(*list, 200);
    // The call itself adds only the first portion of rows; the others follow frame by frame.
    EXPECT_EQ(list->Count(), list->rowsPerFrame);
    // Starts while the first filling is still under way. The list must end with 150 items, not
    // 350, and the abandoned filling must not report its end, so the counter stays at 1.
    Fill(*list, 150);  // in place of the first
    player.WaitUntil([&] { return !list->IsFilling(); });
    EXPECT_EQ(list->Count(), 150);
    EXPECT_EQ(filled, 1);
    EXPECT_NEAR(scroll->Vertical(), 1, 0.001f);

    // Lies below the view at first. Tapping it by name still works, since the player brings it
    // into reach before tapping.
    EXPECT_FALSE(player.CanTap("149"));
    player.Tap("149").Picture("End");
    EXPECT_EQ(tapped, 149);
    player.Drag("130", {0, -300}).Wait(3);
    EXPECT_EQ(tapped, 149) << "a drag is no tap";
    list->MoveToIndexInstance(80);
    EXPECT_TRUE(player.CanTap("80"));
    // The target counts from the top, so 0.25 ends at a scroll position of 0.75. The wait is a
    // little longer than the half second given for the move.
    list->Move(0.25f, 0.5f);
    player.Wait(0.6f);
    EXPECT_NEAR(scroll->Vertical(), 0.75f, 0.001f);

    list->RemoveItem(0);
    // Removed cells go back to the pool and are not destroyed: first one, then all 150 lie there
    // free.
    EXPECT_EQ(CPoolerManager::Instance()->CountFreeUx("SampleItem"), 1);
    list->RemoveAllItem();
    EXPECT_EQ(CPoolerManager::Instance()->CountFreeUx("SampleItem"), 150);
}

TEST_F(Lists, ScrollSideways) {
    const auto list =
        Need<CUxScrollView>(Put("Strip", R"({".": "panel", "List": {".": "list of SampleItem 900x172",
        ".ScrollRect": {"Horizontal": true, "Vertical": false},
        "Grid": {".LineGroup": {"Spacing": 5, "Padding": "4 6 0 0"}}}})"),
                            "List");
    Fill(*list, 10);
    EXPECT_EQ(Need(list.Owner(), "Grid")->Rect()->Size(), (Vector2{10 * (10 + 140 + 5) - 5, 140}));
    EXPECT_TRUE(player.Settle().Picture("Start").CanTap("0"));
    // The last cell starts out of view to the side, and the tap has to bring it in horizontally.
    EXPECT_FALSE(player.CanTap("9"));
    player.Tap("9");
    EXPECT_EQ(tapped, 9);
}

TEST_F(Lists, SizeTheirGrid) {
    const auto list =
        Need<CUxScrollView>(Put("Bag", R"({".": "panel", "List": {".": "list of SampleItem 700x400",
        "Grid": {".CUxGridLayoutGroup": {"fakeCellSize": "200 150", "Spacing": "10 10", "isStretch": true}}}})"),
                            "List");
    const auto grid = Need<CUxGridLayoutGroup>(list.Owner(), "Grid");
    Fill(*list, 7);
    // Three cells of 200 with gaps of 10 need 620 of the 668 units, a fourth does not fit. Seven
    // cells thus take three rows: 3 * 150 + 2 * 10 = 470.
    EXPECT_EQ(grid->minRows, 3);
    EXPECT_EQ(grid.Owner()->Rect()->Size(), (Vector2{668, 470}));
    // The items keep their 200 by 150 from fakeCellSize whatever is set here. Item 6 stands alone
    // in the lowest row, hence its corner at 0, 0.
    grid->SetCellSize({1, 1});
    player.Settle().Picture("Grid");
    EXPECT_EQ(list->GetItem(6)->Rect()->InParent(), (engine::Rect{0, 0, 200, 150}));
    EXPECT_TRUE(player.CanTap("0"));
    // The grid is 470 high in a list of 400, so its last row reaches past the lower edge until the
    // list moves to its end.
    EXPECT_FALSE(player.CanTap("6"));
    list->MoveToEndInstance();
    EXPECT_TRUE(player.CanTap("6"));
}

TEST_F(Lists, CustomOnesAreAsHighAsTheirItems) {
    auto* panel = Put("Panel", R"({".": "300x10", ".CUxCustomPanel": {}})")->Get<CUxCustomPanel>();
    SceneObject* const blocks[] = {Block(50), Block(30), Block(100), Block(999)};
    panel->AddFixed(blocks[0]);
    panel->Add(blocks[1]);
    panel->AddFirst(blocks[2]);
    panel->AddLast(blocks[3]);
    // An inactive block takes no room: the height is 50 + 100 + 30 = 180 without the 999.
    blocks[3]->SetActive(false);
    panel->Reposition();
    EXPECT_EQ(panel->Owner()->Rect()->Size().y, 180);
    // Fixed blocks stay ahead even of those added first, so the order is 50, 100, 30. Measured
    // from the middle, the top is at 90 and the centres lie at 90 - 25 = 65, 40 - 50 = -10 and -60
    // - 15 = -75.
    EXPECT_EQ(blocks[0]->LocalPosition().y, 65);
    EXPECT_EQ(blocks[2]->LocalPosition().y, -10);
    EXPECT_EQ(blocks[1]->LocalPosition().y, -75);

    auto* grid =
        Put("Grid", R"({".": "330x10", ".GridGroup": {"Spacing": "10 10"}, ".CUxCustomGridView": {}})")
            ->Get<CUxCustomGridView>();
    // Three blocks of 100 with gaps of 10 fit into 330, so seven blocks make three rows; the last
    // row has no gap after it.
    for (int count = 0; count < 7; ++count) grid->Add(Block(100));
    grid->Reposition();
    EXPECT_EQ(grid->Owner()->Rect()->Size().y, 3 * 110 - 10);
}

TEST_F(Lists, CustomOnesBringAnItemIntoFocus) {
    const auto view = Need<CUxCustomScrollView>(Put("Page", R"({".": "panel", "View": {".": "list 400x500",
        ".CUxCustomScrollView": {}, "Grid": "", "Focus": "cover 400x200"}})"),
                                                "View");
    for (int count = 0; count < 20; ++count) view->Add(Block(100));
    view->Reposition();
    // An item counts as focused when its centre lies within the Focus area, even if its edges
    // stick out.
    const auto isInFocus = [&](int index) {
        return player.Find("Focus")->Rect()->OnCanvas().Contains(
            view->Item(index)->Rect()->OnCanvas().Center());
    };
    player.Settle();
    EXPECT_FALSE(isInFocus(12));
    view->SetFocus(view->Item(12));
    // Focusing glides there over time, whereas BackToTop below is checked without any wait.
    player.Wait(2);
    EXPECT_TRUE(isInFocus(12));
    view->BackToTop();
    EXPECT_TRUE(isInFocus(2));
}

}  // namespace
