/*
 * Paints battles, effects and places into bitmaps and checks their pixels, keeping many of the
 * pictures in an album. A test either builds prefabs by hand after RegisterGame, or lets a
 * Skirmish or a Campaigner run the game, and then paints with Screen, PaintPicture or LandNow. The
 * checks compare pictures of the same run or look at pixels within one, so there is no stored
 * picture to keep up to date.
 */
#include "app/Registration.h"
#include "battle/entities/character/CCharacter.h"
#include "engine/Frame.h"
#include "engine/device/Input.h"
#include "engine/drawing/Bitmap.h"
#include "engine/drawing/Picture.h"
#include "engine/figures/Pose.h"
#include "engine/scene/Animator.h"
#include "engine/scene/Scene.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Canvas.h"
#include "engine/world/Camera.h"
#include "engine/world/Landscape.h"
#include "engine/world/WorldShape.h"
#include "match/CMatchManager.h"
#include "match/replay/CReplayViewerInfo.h"
#include "presentation/effects/ZParticleUtility.h"
#include "support/Album.h"
#include "support/Campaigner.h"
#include "support/Skirmish.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"

namespace {

using namespace engine;

// The world goes first and the canvases over it, so the interface covers the battle. The height
// follows from the width at 16 to 9: 1280 gives 720, and 640 gives 360.
Bitmap Screen(int width = 1280) {
    return PaintPicture(width, width * 9 / 16, [](Painter& painter) {
        PaintWorld(painter);
        Canvas::PaintAll(painter);
    });
}

// The middles of several screens, side by side and in rows.
class Strip {
public:
    Strip(int columns, int rows) : mColumns(columns), mPage(Album::Page(columns * Width, rows * Height)) {}

    // A screen larger than a cell gets a negative offset, which leaves its middle in view: 640 by
    // 360 is laid at -160, -60. Cells fill row by row, so with six columns the seventh screen
    // (mCount 6) lands at 0, 240. The caller must add no more than columns times rows screens.
    void Add(const Bitmap& screen) {
        Bitmap middle(Width, Height);
        middle.Add(screen, (Width - screen.width) / 2, (Height - screen.height) / 2);
        mPage.Add(middle, mCount % mColumns * Width, mCount / mColumns * Height);
        ++mCount;
    }
    const Bitmap& Page() const { return mPage; }

private:
    static constexpr int Width = 320, Height = 240;

    int mColumns;
    int mCount = 0;
    Bitmap mPage;
};

TEST(BattlePictures, EveryEffectShowsSomething) {
    constexpr int Columns = 6, Rows = 4;
    RegisterGame();
    Input::FeedScreen({2048, 1152}, 0);
    Build("Prefabs/PlayScene/Camera", nullptr);
    Build("Prefabs/PlayScene/UI Camera", nullptr);
    // The baseline has both cameras but no effect, and the same width as the later screens, since
    // the pixels are compared one for one.
    const Bitmap empty = Screen(640);
    std::set<std::string> prefabs;
    const auto particles = ZParticleUtility::ReadAndParseParticleConfig().value();
    // A set, so that a prefab shared by several particles is painted once, and the pages keep a
    // steady, sorted order.
    for (const ParticleInfo& particle : particles) prefabs.insert(particle.Prefab);

    Strip strip(Columns, Rows);
    for (int count = 0; const std::string& prefab : prefabs) {
        SceneObject* effect = Build("Prefabs/Particles/" + prefab, nullptr);
        const bool isOverInterface = effect->Layer() == WorldShape::InterfaceLayer;
        // Interface effects are placed in screen units, at the middle of 2048 by 1152. The others
        // start at x -40, and the four moves of 10 below bring them to 0.
        effect->SetPosition(isOverInterface ? Vector3{1024, 576, 0} : Vector3{-40, 0, 0});
        effect->SetRotation(Quaternion::FromEuler({0, 90, 0}));
        // Anew, now that it stands where it belongs.
        effect->SetActive(false);
        effect->SetActive(true);
        for (int frame = 0; frame < 4; ++frame) {
            effect->SetPosition(effect->Position() + Vector3{10, 0, 0});
            Frame::Advance(0.05f);
        }
        const Bitmap screen = Screen(640);
        EXPECT_TRUE(screen.pixels != empty.pixels) << prefab;
        // Gone before the next picture, or it could still be in view and let the next effect pass
        // without showing anything.
        effect->DestroyNow();
        strip.Add(screen);
        const int page = count++ / (Columns * Rows) + 1;
        // A page is kept when its 24 cells are full or the prefabs run out: 30 prefabs give page 1
        // at count 24 and page 2 at count 30.
        if (count % (Columns * Rows) != 0 && count < std::ssize(prefabs)) continue;
        // The exchange leaves a fresh strip behind, while the full one lives on as a temporary
        // until Keep returns.
        Album::Keep(Format("effects_{0}", page), std::exchange(strip, Strip(Columns, Rows)).Page());
    }
}

TEST(BattlePictures, TheAirTremblesOverAFire) {
    RegisterGame();
    Input::FeedScreen({2048, 1152}, 0);
    Build("Prefabs/PlayScene/Camera", nullptr);
    Build("Prefabs/Places/Reedmarsh", nullptr);
    SceneObject* fire = Build("Prefabs/Particles/SectorFire", nullptr);
    fire->SetRotation(Quaternion::FromEuler({0, 90, 0}));
    fire->SetActive(false);
    fire->SetActive(true);
    Frame::Advance(0.2f);
    const Bitmap hot = Screen();
    // No frame passes between the two pictures, so the pixels that differ come from Distortion
    // alone.
    fire->FindDescendant("Distortion")->SetActive(false);
    const Bitmap still = Screen();
    int moved = 0;
    for (size_t pixel = 0; pixel < still.pixels.size(); ++pixel)
        moved += hot.pixels[pixel] != still.pixels[pixel];
    EXPECT_GT(moved, 5000);
    Album::Keep("hot_air", hot);
}

TEST(BattlePictures, TheDrawnBlowFallsWhenTheHealthDoes) {
    Skirmish fight({{.name = "h2", .position = Vector3{-30, 0, -50}}},
                   {{.name = "c3", .position = Vector3{30, 0, -50}, .standsStill = true}});
    Build("Prefabs/Places/Reedmarsh", nullptr);
    const Animator& animator = *fight["h2"].SceneObject()->Get<Animator>();
    ASSERT_TRUE(fight.PassUntil([&] { return animator.State().starts_with("NormalAttack"); }));
    // 45 frames with a picture at every third fill the 15 cells exactly.
    Strip strip(5, 3);
    // -1 stands for no hit yet. If c3 never loses health it stays so, and the check at the end
    // fails.
    float trailAtTheHit = -1;
    for (int frame = 0; frame < 45; ++frame) {
        if (frame % 3 == 0) strip.Add(Screen());
        fight.Step();
        if (trailAtTheHit >= 0 || fight.HealthLost("c3") == 0) continue;
        // Reached once, at the first step that costs c3 health. The pose is worked out from the
        // animator's state and time right after that step, so the drawing and the damage are
        // compared at the same moment.
        trailAtTheHit = PoseAt(animator.State(), "swung", animator.NormalizedTime()).trail;
    }
    EXPECT_GT(trailAtTheHit, 0.7f);
    Album::Keep("swing", strip.Page());
}

TEST(BattlePictures, TheFieldIsGreyWhileAnUltimateIsCast) {
    Campaigner player({.level = 14, .node = 20011});
    player.EnterOffline(1);
    player.WaitUntil([&] { return player.Fighter("h3").GetFury() >= 1000; }, 40).Wait(0.2f).Tap("SkillV2_2");
    Bitmap page = Album::Page(3 * 640, 3 * 360);
    std::vector<bool> isGrey;
    for (int frame = 0; frame < 9; ++frame) {
        player.Wait(0.22f);
        const Bitmap screen = Screen(640);
        const uint32_t ground = screen.Row(260)[620];
        // Compares the lowest byte with the third, two of the colour channels: 0xff808080 counts
        // as grey, 0xff4080c0 does not, as 0xc0 is not 0x40.
        isGrey.push_back((ground & 255) == (ground >> 16 & 255));
        page.Add(screen, frame % 3 * 640, frame / 3 * 360);
    }
    // The nine pictures span about two seconds. At least one must be grey, and the last must have
    // its colours back.
    EXPECT_THAT(isGrey, testing::Contains(true));
    EXPECT_FALSE(isGrey.back());
    Album::Keep("ultimate", page);
}

TEST(BattlePictures, BeingLookedAtNeverChangesAFight) {
    // Both calls fight the same fight from the start, and differ only in the picture painted after
    // each second. The health is compared exactly, so painting must leave alone whatever the fight
    // reads.
    const auto healthAfter = [](bool isWatched) {
        Skirmish fight({{.name = "h2", .castsByItself = true}, {.name = "h3", .castsByItself = true}},
                       {{"c11"}, {"c6"}});
        for (int second = 0; second < 12; ++second) {
            fight.Pass(1s);
            if (isWatched) Screen(320);
        }
        return std::array{fight.Health("h2"), fight.Health("h3"), fight.Health("c11"), fight.Health("c6")};
    };
    EXPECT_EQ(healthAfter(true), healthAfter(false));
}

class ChapterPictures : public testing::TestWithParam<int> {};

TEST_P(ChapterPictures, TheLandPassesAsTheTeamWalksOn) {
    Campaigner player({.level = 30, .node = GetParam()});
    const auto horizon = [] {
        const Bitmap land = PaintPicture(320, 180, PaintWorld);
        // One row of 320 pixels: row 40 ends where row 41 begins.
        return std::vector<uint32_t>(land.Row(40), land.Row(41));
    };
    player.Enter().Wait(4);
    const std::vector<uint32_t> first = horizon();
    Album::Keep(Format("node_{0}_first", GetParam()), Screen());
    player.SkipToPiece(3).Wait(4);
    EXPECT_TRUE(horizon() != first);
    Album::Keep(Format("node_{0}_last", GetParam()), Screen());
}
// The values are nodes. They also go into the album names, so the three runs keep separate
// pictures.
INSTANTIATE_TEST_SUITE_P(BattlePictures, ChapterPictures, testing::Values(20008, 20016, 20024));

// The camera's parent is moved to a fixed place first, so that two lands differ by their scenery
// and not by where the camera stood.
std::vector<uint32_t> LandNow() {
    Camera::Main()->Owner()->Parent()->SetPosition({-1000, 0, 0});
    return PaintPicture(320, 180, [](Painter& painter) { Landscape::PaintPresent(painter, *Camera::Main()); })
        .pixels;
}

TEST(BattlePictures, EachNodeOfARoadBeginsBeforeTreesOfItsOwn) {
    const auto landOf = [](int node) {
        Campaigner player;
        player.EnterOffline(1, node);
        return LandNow();
    };
    const std::vector<uint32_t> first = landOf(20001);
    EXPECT_TRUE(landOf(20002) != first);
    EXPECT_TRUE(landOf(21001) == first);

    Campaigner watcher;
    const auto replay = std::make_shared<CReplayViewerInfo>();
    ASSERT_TRUE(replay->LoadText(R"([{"h":0,"d":[0,0,20001,""]},{"h":35,"d":[9,"Wait..."]}])"));
    // The replay carries node 20001 and so must show the land that playing it shows. It is handed
    // over before the scene switch, and the land is painted only once replay mode is on.
    CDataManager::Instance()->ReplayViewerInfo = replay;
    CUxManager::Instance()->SwitchPlayScene(replay->SceneID);
    watcher.WaitUntil(CMatchManager::IsReplayMode);
    EXPECT_TRUE(LandNow() == first);
}

TEST(BattlePictures, WhatGrowsInFrontDoesSoInNarrowWindowsToo) {
    RegisterGame();
    auto* camera = Build("Prefabs/PlayScene/Camera", nullptr)->FindDescendant("Main Camera")->Get<Camera>();
    const auto isEdgeBare = [&](float height, float degrees) {
        Input::FeedScreen({2048, height}, 0);
        camera->fieldOfView = degrees;
        const Bitmap land = PaintPicture(640, Round(height * 640 / 2048), PaintWorld);
        const auto edge = std::span(land.Row(land.height - 1), 640);
        // The edge is bare when all 640 pixels of the lowest row have one colour.
        return std::ranges::count(edge, edge[0]) == 640;
    };
    for (const char* place :
         {"Reedmarsh", "FrozenWeirs", "WickHeights", "Keep", "GateNight", "Orchard", "MillYard"}) {
        SceneObject* land = Build("Prefabs/Places/" + std::string(place), nullptr);
        EXPECT_FALSE(isEdgeBare(1152, 36)) << place;
        // A 4 to 3 window. 1536 is 4/3 of 1152, and the tangent of 23.4 degrees is about 4/3 of
        // that of 18, so a vertical angle of 46.8 keeps the view as wide as before and adds land
        // at the bottom.
        EXPECT_FALSE(isEdgeBare(1536, 46.8f)) << place;
        land->DestroyNow();
    }
}

}  // namespace
