/*
 * Checks the search for ways on a grid of nodes, from parsing the grid's text to walking along a
 * found way. Field writes a small map into the PathFindSystem, so a test that needs one calls it
 * before asking for nodes or ways. Way wants its answer at once, while requests without that last
 * argument wait until engine::Frame::Advance runs a step. The walking tests drive
 * CMoveToTargetBehavior by hand and read its course from the positions that Cart records.
 */
#include "battle/control/paths/CMoveToTargetBehavior.h"
#include "battle/control/paths/PathFindBoard.h"
#include "battle/control/paths/PathFindSystem.h"
#include "battle/control/paths/TestPrediction.h"
#include "engine/Frame.h"
#include "engine/Json.h"
#include "engine/scene/SceneObject.h"
#include "match/CVORN.h"
#include "support/TestLog.h"

namespace {

using engine::Vector3;

// Nodes of size 10 around the origin, a digit for each rank. The first line has the lowest z.
PathFindSystem& Field(const std::vector<std::string>& lines) {
    // Integer halves keep a node at the origin when the sizes are odd: 5 ranks in a line give 5 /
    // 2 * 10 = 20, so x runs from -20 to 20.
    const size_t halfWidth = lines[0].size() / 2 * 10, halfDepth = lines.size() / 2 * 10;
    std::string text =
        engine::Format("10 -{0} {0} -{1} {1} {2} {3}", halfWidth, halfDepth, lines.size(), lines[0].size());
    for (const std::string& line : lines) {
        for (const char rank : line) text += std::string(" ") + rank + " 0";
    }
    // Grid() is dereferenced unchecked, so the name has to be one whose grid data loads.
    PathFindSystem& paths = *PathFindSystem::GetInstance("NodeGraph_ArenaScene01");
    *paths.Grid() = NodeGrid::Parse(text);
    return paths;
}

// The final true makes FindWay fill the way before it returns; without it the copy taken here
// would still be empty.
WayPoints Way(PathFindSystem& paths, Vector3 from, Vector3 to) {
    const auto way = std::make_shared<WayPoints>();
    paths.FindWay(from, to, way, 1, true);
    return *way;
}

TEST(NodeGrid, ReadsNumbersWhateverStandsBetweenThem) {
    // A dot counts as part of a number only after a digit: ".5" is read as 5, but "1.05" stays
    // whole. The node size of 2 puts the second node at x = -10 + 2 = -8.
    const NodeGrid grid = NodeGrid::Parse("2, -10 x10;-5\n5 -1 2  3 .5  6 1.05");
    ASSERT_EQ(grid.nodes.size(), 2u);
    EXPECT_EQ(grid.nodes[0].Position, (Vector3{-10, 5, -5}));
    EXPECT_EQ(grid.nodes[1].Position, (Vector3{-8, 1.05f, -5}));
    EXPECT_EQ(grid.nodes[1].Rank(), 6);

    // In order: no numbers at all, a node size of 0, a second node without its height, and counts
    // far too large for the data that follows.
    for (const char* text :
         {"", "0 0 0 0 0 1 1 7 0", "2 0 0 0 0 1 2 7 0 7", "2 0 0 0 0 99999999999 99999999999 7 0"}) {
        EXPECT_THROW(NodeGrid::Parse(text), engine::ParseError) << text;
    }
}

TEST(PathFind, WithoutAGridItOnlyComplains) {
    for (const char* words :
         {"Instance is null", "open data file", "Grid for pathfind is null", "PathRequests is null"}) {
        ExpectError(words);
    }
    EXPECT_EQ(PathFindSystem::Instance(), nullptr);
    PathFindSystem& paths = *PathFindSystem::GetInstance("NodeGraph_Nowhere");
    EXPECT_EQ(paths.GetClosestNode({}), nullptr);
    EXPECT_EQ(Way(paths, {}, {}), WayPoints());
}

TEST(PathFind, SnapsToTheNearestNodeWithRoom) {
    PathFindSystem& paths = Field({"77777", "74017", "77777"});
    EXPECT_EQ(paths.GetClosestNode({}, false)->Position, Vector3());
    // Four neighbours are equally near, so the search order decides. Rank 1 at x = 10 is enough
    // for the default size but not for size 2, which goes to the rank 4 node at x = -10.
    EXPECT_EQ(paths.GetClosestNode({})->Position, (Vector3{10, 0, 0}));
    EXPECT_EQ(paths.GetClosestNode({}, true, 2)->Position, (Vector3{-10, 0, 0}));
    // Counted from the corner at (-20, -10), the indices are 35 / 10 = 3.5 and 15 / 10 = 1.5,
    // which become 4 and 2.
    EXPECT_EQ(paths.GetClosestNode({15, 0, 5})->Position, (Vector3{20, 0, 10}))
        << "halves go to the even index";
    // Points far outside are pulled to the border of the grid, even where the index would not fit
    // an integer.
    EXPECT_EQ(paths.GetClosestNode({-1e30f, 0, 99999})->Position, (Vector3{-20, 0, 10}));
    EXPECT_EQ(paths.PredictedTargetPoint({-20, 0, 0}, {20, 0, 0})->Position, (Vector3{10, 0, 0}));
    ExpectError("not enable node near me");
    // No rank is above 7, so a size of 8 finds nothing.
    EXPECT_EQ(paths.GetClosestNode({}, true, 8), nullptr);
}

TEST(PathFind, APredictionEndsAtTheFirstWall) {
    PathFindSystem& paths =
        Field({"7777777", "7777777", "7777777", "7777077", "7777777", "7777777", "7777777"});
    auto* prediction = engine::SceneObject::Create("Probe")->Add<TestPrediction>();
    prediction->distance = 30;
    // One fixed step lets the component compute its points, so the distance must be set before it.
    // The wall lies at x = 10 on the line z = 0; the other two directions checked reach the
    // border.
    engine::Frame::Advance(engine::Frame::FixedSeconds());
    EXPECT_EQ(prediction->vSatellite[0], paths.GetClosestNode({10, 0, 0})->Position);
    EXPECT_EQ(prediction->vSatellite[1], (Vector3{30, 0, 30}));
    EXPECT_EQ(prediction->vSatellite[3], (Vector3{-30, 0, 0}));
}

TEST(PathFind, GoesStraightOverOpenGroundAndAroundWalls) {
    PathFindSystem& paths = Field({"77077", "77077", "77777"});
    EXPECT_EQ(Way(paths, {-20, 0, 10}, {20, 0, 10}), (WayPoints{{20, 0, 10}}));
    // The start is left out and the target is the last point. The wall at x = 0 is open only at z
    // = 10, so the way climbs to it diagonally and comes down again.
    const WayPoints around{{-10, 0, 0}, {0, 0, 10}, {10, 0, 0}, {20, 0, -10}};
    EXPECT_EQ(Way(paths, {-20, 0, -10}, {20, 0, -10}), around);

    // An obstacle closes the gap, until it is switched off.
    const auto obstacle = PathFindBoard::CreadBoardItem();
    *obstacle = {.Priority = 0, .OwnerObject = 4, .Pos = {0, 0, 10}};
    CVORN::Instance()->UpdatePathfindingObstacle();
    EXPECT_EQ(paths.GetClosestNode({0, 0, 10}, false)->Mask, std::vector<uint16_t>{4});
    ExpectError("FindWay. Can't get path result.");
    EXPECT_EQ(Way(paths, {-20, 0, -10}, {20, 0, -10}), WayPoints());
    obstacle->Enable = false;
    PathFindBoard::RefreshBoard();
    EXPECT_EQ(Way(paths, {-20, 0, -10}, {20, 0, -10}), around);
}

TEST(PathFind, AnswersOneRequestAStep) {
    PathFindSystem& paths = Field({"77777"});
    const auto first = std::make_shared<WayPoints>(), second = std::make_shared<WayPoints>();
    paths.FindWay({}, {10, 0, 0}, first, 5);
    paths.FindWay({}, {10, 0, 0}, std::make_shared<WayPoints>(), 6);  // whose asker is gone
    paths.FindWay({}, {-10, 0, 0}, second, 7);
    // This replaces the earlier target of asker 5, whose way therefore ends at x = 20 and not at
    // 10.
    paths.FindWay({}, {20, 0, 0}, first, 5);

    // Two steps are enough for asker 5 but not for asker 7, which has to wait for the third.
    for (int step = 0; step < 2; ++step) engine::Frame::Advance(engine::Frame::FixedSeconds());
    EXPECT_EQ(*first, (WayPoints{{20, 0, 0}}));
    EXPECT_EQ(*second, WayPoints());
    engine::Frame::Advance(engine::Frame::FixedSeconds());
    EXPECT_EQ(*second, (WayPoints{{-10, 0, 0}}));
}

// Keeps every position it is given. The list starts with one place because GetPosition reads the
// last and must never find it empty.
struct Cart final : IPathFindController {
    void SetPosition(Vector3 position) override { places.push_back(position); }
    Vector3 GetPosition() const override { return places.back(); }
    int GetObjectSize() const override { return 0; }
    float GetSpeed() const override { return 14; }
    WayPoints places{{-10, 0, 0}};
};

TEST(PathFind, WalksSomethingLegByLeg) {
    Cart cart;
    Field({"707", "707", "777"});
    CMoveToTargetBehavior walk(cart);
    // The target snaps to the node at (10, 0, 0). A diagonal leg is about 14.1 long and a step
    // covers 14 * 0.5 = 7, so the middle of a leg, such as (-5, 0, 5), is among the places.
    EXPECT_EQ(walk.SetTarget({12, 0, 1}, 1, 3), (Vector3{10, 0, 0}));
    for (int step = 0; step < 10; ++step) walk.ManualFixedUpdate(0.5f);
    EXPECT_THAT(cart.places, testing::IsSupersetOf(WayPoints{{-5, 0, 5}, {0, 0, 10}, {5, 0, 5}}));
    EXPECT_EQ(cart.places.back(), (Vector3{10, 0, 0}));
}

TEST(PathFind, TheFirstWalkMayLeadToTheMiddleOfTheField) {
    Cart cart;
    Field({"777"});
    CMoveToTargetBehavior walk(cart);
    // The target equals a default Vector3, so it must not be mistaken for a target that has not
    // changed since the walk was made.
    walk.SetTarget({}, 1, 3);
    for (int step = 0; step < 5; ++step) walk.ManualFixedUpdate(0.5f);
    EXPECT_EQ(cart.places.back(), Vector3());
}

}  // namespace
