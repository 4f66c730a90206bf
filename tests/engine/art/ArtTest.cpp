/*
 * Draws shapes, figures and a whole model into bitmaps and checks their pixels. The small tests
 * probe single points of a hand-written shape, while the large ones go through the names in the
 * art book. One test compares the pictures of all figures with each other and lays them out on
 * album pages for viewing. The last one follows an animator's effect from the scene down to the
 * painted picture.
 */
#include "app/Registration.h"
#include "engine/Frame.h"
#include "engine/Numbers.h"
#include "engine/art/ArtBook.h"
#include "engine/art/Sheet.h"
#include "engine/device/Input.h"
#include "engine/drawing/Bitmap.h"
#include "engine/drawing/Picture.h"
#include "engine/figures/Puppet.h"
#include "engine/scene/Animator.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Canvas.h"
#include "engine/world/Figure.h"
#include "support/Album.h"
#include "support/TestLog.h"

namespace {

using namespace engine;

// Coordinates count from the drawing's own origin, which lies at (left, top) inside the bitmap.
// The point must lie within the bitmap, as nothing here checks it.
uint32_t PixelAt(const Bitmap& bitmap, int x, int y) { return bitmap.Row(bitmap.top + y)[bitmap.left + x]; }

Bitmap Drawn(std::string_view shapes, const Inking& inking = {}) {
    Sheet sheet;
    sheet.Add(shapes, inking, {}, 1);
    return sheet.Draw();
}

TEST(Art, ShapesTakeTheirInksAndLieAsTheyAreTold) {
    // The bar runs from the origin to the right. The second shape has no opacity but reaches to
    // both sides, which keeps the point opposite the bar inside the bitmap.
    constexpr const char* Bar = "A! r 0 -4 40 8 0; #000000/0! r -50 -50 100 100 0";
    struct Case {
        const char* words;
        int x, y;
    };
    // The turn comes before the flip: (30, 0) turned by -90 is (0, -30), and mirroring x leaves it
    // there. In the other order it would end at (0, 30).
    for (const auto [words, x, y] :
         {Case{"", 30, 0}, {"flip", -30, 0}, {"turn90", 0, 30}, {"turn-90 flip", 0, -30}}) {
        Inking inking;
        inking.TakeAll(std::string("A#10F020 ") + words);
        const Bitmap bar = Drawn(Bar, inking);
        EXPECT_EQ(PixelAt(bar, x, y), 0xFF10F020) << words;
        // The opposite point must be fully transparent, which shows that the bar was moved and not
        // drawn twice.
        EXPECT_EQ(PixelAt(bar, -x, -y) >> 24, 0u) << words;
    }
}

TEST(Art, AGlowFillsItsOutlineAndFadesTowardsItsEnds) {
    // The outline crosses itself at the origin and forms two triangles that touch there, like an
    // hourglass. A point such as (8, 0) lies between them and must stay dark.
    constexpr const char* Rays = "#FFFFFF~ M-10 -40 L10 -40 -10 40 10 40Z";
    for (const char* words : {"", "turn90", "turn45"}) {
        Inking inking;
        inking.TakeAll(words);
        const Bitmap glow = Drawn(Rays, inking);
        // Takes a point of the unturned shape and turns it like the drawing, so the same checks
        // serve for each angle. The result is the opacity, from 0 to 255.
        const auto light = [&](float x, float y) {
            const Vector2 place = Turned({x, y}, inking.degrees);
            return PixelAt(glow, Round(place.x), Round(place.y)) >> 24;
        };
        EXPECT_GT(light(0, -10), light(0, -25)) << words;
        EXPECT_GT(light(0, -25), light(0, -37)) << words;
        EXPECT_EQ(light(0, 25), light(0, -25)) << words;
        EXPECT_LT(light(0, -39), 10u) << words;
        EXPECT_EQ(light(8, 0), 0u) << "between the rays " << words;
    }
}

TEST(Art, FaultyShapesAreLoggedAndKeepWhatCameBefore) {
    for (const char* fault :
         {"@nothing", "A o 1 2", "A M0 0 L1", "X! o 0 0 1 1", "A", "@star 1 2 3 4", "*star 3"}) {
        // Announced before drawing, since the fault is logged while the shapes are read. The red
        // circle in front of it must still be drawn.
        ExpectError(fault);
        EXPECT_EQ(PixelAt(Drawn(std::string("#FF0000! o 0 0 9 9;") + fault), 0, 0), 0xFFFF0000) << fault;
    }
}

// A fault is an error in the log.
TEST(Art, EveryDrawingCanBeRead) {
    const std::vector<std::string> names = ArtBook::Names(ArtBook::Section::Drawings);
    // Without a lower limit, an empty book would pass with nothing read.
    EXPECT_GT(names.size(), 100u);
    for (const std::string& name : names) {
        const bool hasFace = name.starts_with("head") || name.starts_with("beast") ||
                             name.starts_with("flier") || name.starts_with("rooted");
        // Adding is enough to read the shapes, so nothing is drawn here.
        Sheet().Add("@" + name, {.variant = hasFace ? "calm" : "fire"}, {}, 1);
    }
}

// One pose per column: the move and the share go to PoseAt, the finery to the look. The last three
// columns differ from the first only in finery, so finery alone must change the picture.
struct Column {
    const char* move;
    float share;
    int finery = 0;
};
constexpr Column Columns[] = {{"Idle", 0},
                              {"Run", 0},
                              {"NormalAttack_1", 0.35f},
                              {"NormalAttack_1", 0.5f},
                              {"Ultimate_Skill", 0.55f},
                              {"Stun", 0.25f},
                              {"Sleep", 0},
                              {"Die", 1},
                              {"Win", 0.4f},
                              {"Idle", 0, 1},
                              {"Idle", 0, 2},
                              {"Idle", 0, 3}};

TEST(Art, EverybodyLooksDifferentInEveryPose) {
    constexpr int Width = 150, Height = 150, RowsOnAPage = 7;
    const std::vector<std::string> names = ArtBook::Names(ArtBook::Section::Figures);
    // Holds the pixels of each picture so far, across figures, poses and finery. An insertion that
    // adds nothing means that two of them look the same.
    std::set<std::vector<uint32_t>> seen;
    Bitmap page;
    for (int row = 0; row < std::ssize(names); ++row) {
        // A new page begins every seven rows.
        if (row % RowsOnAPage == 0) page = Album::Page(Width * std::ssize(Columns), Height * RowsOnAPage);
        for (int column = 0; const auto& [move, share, finery] : Columns) {
            const FigureLook& look = FigureLook::Named(names[row], finery);
            Sheet sheet;
            Puppet(look, PoseAt(move, look.manner, share)).AddTo(sheet, {}, 0.72f);
            const Bitmap figure = sheet.Draw();
            const bool isNew = seen.insert(figure.pixels).second;
            // Figures of the rooted manner are the exception and may repeat a picture.
            EXPECT_TRUE(isNew || look.manner == "rooted") << names[row] << " in " << move << " " << finery;
            // Centred in its column and 14 above the lower edge of its cell: the first figure
            // stands at (75, 136).
            page.Add(figure, column++ * Width + Width / 2, (row % RowsOnAPage + 1) * Height - 14);
        }
        // Kept after each row under the page's number, so the last page is there even if it is not
        // full. Rows 0 to 6 belong to poses_1.
        Album::Keep(Format("poses_{0}", row / RowsOnAPage + 1), page);
    }
}

TEST(Art, AModelBelowACanvasIsPosedByItsAnimator) {
    RegisterGame();
    Input::FeedScreen({2048, 1152}, 0);
    SceneObject* canvas = SceneObject::Create("Canvas");
    canvas->Add<Canvas>();
    SceneObject* model = Build("Prefabs/Characters/h2_shop", canvas);
    // Looks at one point in the middle column, 80 rows above the centre of the picture. Any colour
    // but opaque black counts as the head. Each call also moves time on by 0.3 seconds.
    const auto headIsUp = [] {
        Frame::Advance(0.3f);
        const Bitmap picture = PaintPicture(512, 288, Canvas::PaintAll);
        return picture.Row(144 - 80)[256] != 0xFF000000;
    };
    EXPECT_TRUE(headIsUp());
    model->Get<Animator>()->Play("Die");
    // With the step inside headIsUp, the fall has 0.9 seconds before the picture is checked.
    Frame::Advance(0.3f);
    Frame::Advance(0.3f);
    EXPECT_FALSE(headIsUp());
}

}  // namespace
