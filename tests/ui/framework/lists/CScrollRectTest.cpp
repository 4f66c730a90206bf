/*
 * Checks a scrolling list that switches off rows outside its view, and how it answers drags,
 * flings, the wheel and a scroll bar. The fixture builds one page with a clipped view, a bar and
 * numbered rows whose container grows with them. Most checks compare the offset of the content's
 * upper edge, in canvas units, or a normalized position where 1 is the start at the top and 0 the
 * bottom. With 2000 units of rows in a view of 400 there are 1600 to scroll.
 */
#include "engine/device/Input.h"
#include "engine/layout/GridGroup.h"
#include "engine/widgets/Rectangle.h"
#include "engine/widgets/ScrollBar.h"
#include "engine/world/Camera.h"
#include "ui/framework/UxFixture.h"
#include "ui/framework/lists/CScrollRect.h"

namespace {

using engine::SceneObject;
using engine::Vector2;
using testing::ElementsAre;

// Twenty rows of 100 in a view of 400.
class CullingList : public EmptyLobby {
protected:
    // The body runs after the member initializers below, so the row container already exists here.
    CullingList() { AddRows(20); }

    void AddRows(int count) {
        for (int row = 0; row < count; ++row) {
            // Named after the current child count, so numbering goes on across calls: two more
            // rows after twenty are "20" and "21".
            const std::string name = engine::ToText(rows->ChildCount());
            Put(name, R"({".": "cell", "Number": {".": "text", ".Label": {"Text": )" + name + "}}}")
                ->SetParent(rows);
        }
    }
    // How far the content's upper edge lies above the view's.
    float Scrolled() const { return rows->Rect()->OnCanvas().Top() - list.Owner()->Rect()->OnCanvas().Top(); }
    std::vector<int> Shown() const {
        std::vector<int> shown;
        for (const SceneObject* row : rows->Children()) {
            if (row->IsActive()) shown.push_back(row->SiblingIndex());
        }
        return shown;
    }
    // Culling needs the camera; until it is set, all rows stay active. The step lets the list
    // apply it.
    void Cull() {
        list.camera = engine::Scene::Find("UICamera")->Get<engine::Camera>();
        player.Step();
    }
    // Calls the drag handlers directly, without a pointer. The step beforehand lets the layout
    // settle, and a negative way pulls the content down, away from the view's upper edge.
    void Pull(float way) {
        player.Step();
        list.DragBegan({});
        list.Dragged({.position = {0, way}});
    }

    // The members depend on their order: the list and the rows are looked up in this page. Pivot
    // and anchors hold the content at its upper edge, so added rows extend it downwards.
    SceneObject* page = Put("Page", R"({".": "panel", "Bar": {".": "20x400", ".ScrollBar": {}},
        "View": {".": "400x400", ".Rectangle": {"Clips": true},
            ".CScrollRect": {"Content": "Rows", "ViewRectMask": "Mask", "Horizontal": false},
            "Mask": {".": "cover", ".Rectangle": {"AnchorMin": "0 0", "AnchorMax": "1 1"}},
            "Rows": {".Rectangle": {"Pivot": "0.5 1", "AnchorMin": "0 1", "AnchorMax": "1 1"},
                     ".GridGroup": {"CellSize": "400 100"}, ".ContentSizeFitter": {}}}})");
    CScrollRect& list = *page->GetBelow<CScrollRect>();
    SceneObject* rows = page->FindDescendant("Rows");
};

TEST_F(CullingList, ShowsOnlyTheRowsNearTheView) {
    player.Step();
    EXPECT_EQ(Shown().size(), 20u) << "without a camera";
    // Moved up by 20, the view covers 20 to 420 of the content, which touches rows 0 to 4.
    list.SetContentAnchoredPosition({0, 20});
    Cull();
    EXPECT_THAT(Shown(), ElementsAre(0, 1, 2, 3, 4));
    // Leaves (1 - 0.45) * 1600 = 880 units above the view, which then covers 880 to 1280: rows 8
    // to 12.
    list.SetVerticalNormalizedPosition(0.45f);
    player.Settle().Picture("Middle");
    EXPECT_THAT(Shown(), ElementsAre(8, 9, 10, 11, 12));
    EXPECT_NEAR(rows->Child(10)->Rect()->OnCanvas().height, 100, 0.1f);

    // New rows alone do not resize the content within a step. Only after some input, here a key
    // press, does the height become 22 * 100, and the rows in view stay the same.
    AddRows(2);
    player.Step();
    EXPECT_EQ(rows->Rect()->Size(), (Vector2{400, 2000}));
    engine::Input::FeedKey(engine::Input::Key::A, true);
    engine::Input::FeedKey(engine::Input::Key::A, false);
    player.Wait(0.2f);
    EXPECT_EQ(rows->Rect()->Size(), (Vector2{400, 2200}));
    EXPECT_THAT(Shown(), ElementsAre(8, 9, 10, 11, 12));
    list.disableOutside = false;
    player.Step();
    EXPECT_EQ(Shown().size(), 22u);
}

TEST_F(CullingList, ItsEdgesStretchOrHold) {
    using enum CScrollRect::MovementType;
    // Without inertia only the edge rule decides where the content comes to rest.
    list.inertia = false;
    list.SetVerticalScrollbar(page->GetBelow<engine::ScrollBar>());
    // Each case starts where the last one ended. The first two return to 0, so the unrestricted
    // one, which stays at -100, has to come last. The elastic value agrees with 400 * (1 - 1 / (1
    // + 100 * 0.55 / 400)) = 48.35.
    const std::tuple<CScrollRect::MovementType, float, float> cases[] = {
        {Clamped, 0, 0}, {Elastic, -48.35f, 0}, {Unrestricted, -100, -100}};
    for (const auto& [edges, held, atRest] : cases) {
        list.movementType = edges;
        Pull(-100);
        player.Step();
        EXPECT_NEAR(Scrolled(), held, 0.1f);
        list.DragEnded({});
        player.Wait(1.5f);
        EXPECT_NEAR(Scrolled(), atRest, 0.1f);
    }
}

TEST_F(CullingList, AFlingGlidesUntilItIsTouched) {
    player.Settle().Drag("View", {0, 60});
    EXPECT_GT(list.velocity.y, 0);
    list.velocity = {0, 200};
    const float start = Scrolled();
    player.Wait(1);
    // After one second 0.135 of the speed is left: 200 * 0.135 = 27. Slowing at that steady rate
    // covers about 173 / 2 = 86 units.
    EXPECT_NEAR(list.velocity.y, 27, 2);
    EXPECT_NEAR(Scrolled() - start, 85, 5);
    // Pressing without dragging is enough to stop the glide.
    engine::Input::FeedPointer(list.Owner()->Rect()->OnCanvas().Center(), true);
    player.Step();
    EXPECT_EQ(list.velocity, Vector2());
}

TEST_F(CullingList, FollowsWheelAndBar) {
    engine::ScrollBar& bar = *page->GetBelow<engine::ScrollBar>();
    list.SetVerticalScrollbar(&bar);
    list.scrollSensitivity = 100;
    Vector2 told;
    list.onValueChanged.Add(this, [&](Vector2 position) { told = position; });
    // Four notches of 100 move 400 of the 1600 units, so the position falls from 1 to 0.75. The
    // bar's size is the visible share, 400 / 2000.
    player.Settle().Wheel("View", -4);
    EXPECT_NEAR(told.y, 0.75f, 0.001f);
    EXPECT_NEAR(bar.Value(), 0.75f, 0.001f);
    EXPECT_NEAR(bar.Size(), 0.2f, 0.001f);
    // The sideways 2 outweighs the 1 and moves the content 200 further, from 400 to 600.
    list.Wheeled({2, 1});
    EXPECT_NEAR(Scrolled(), 600, 0.1f) << "the larger part counts";
    bar.SetValue(0);
    EXPECT_NEAR(Scrolled(), 1600, 0.1f);

    // Few rows stay at the top.
    while (rows->ChildCount() > 2) rows->Child(0)->DestroyNow();
    // Two rows of 100 do not fill the view of 400, so the content must come back from 1600 to the
    // top and the bar must fill its whole length.
    player.Wait(2);
    EXPECT_NEAR(Scrolled(), 0, 0.1f);
    EXPECT_NEAR(bar.Size(), 1, 0.001f);
}

TEST_F(CullingList, ScrollsSidewaysToo) {
    SceneObject* shelf =
        Put("Shelf", R"({".": "400x100", ".CScrollRect": {"Content": "Books", "Vertical": false},
        "Books": {".Rectangle": {"Pivot": "0 0.5", "AnchorMin": "0 0", "AnchorMax": "0 1"}, ".ContentSizeFitter": {},
                  ".GridGroup": {"CellSize": "500 100", "Constraint": "FixedRowCount", "ConstraintCount": 1},
                  "Atlas": "cell", "Bestiary": "cell"}})");
    CScrollRect& row = *shelf->Get<CScrollRect>();
    row.movementType = CScrollRect::MovementType::Clamped;
    row.scrollSensitivity = 100;
    player.Step();
    EXPECT_EQ(row.content->Size(), (Vector2{1000, 100}));
    // Two books of 500 in a view of 400 leave 600 to scroll. The vertical wheel serves a list that
    // only moves sideways: 150 / 600 adds 0.25 to the 0.5.
    row.SetHorizontalNormalizedPosition(0.5f);
    row.Wheeled({0, 1.5f});
    EXPECT_NEAR(row.NormalizedPosition().x, 0.75f, 0.001f);
    // A pull of 900 is more than the 600 available, so the clamped list stops exactly at its ends:
    // pulled left it reaches 1, pulled right 0.
    for (const auto& [way, end] : {std::pair(-900.0f, 1.0f), {900, 0}}) {
        row.DragBegan({});
        row.Dragged({.position = {way, 50}});
        EXPECT_NEAR(row.NormalizedPosition().x, end, 0.001f);
    }
}

}  // namespace
