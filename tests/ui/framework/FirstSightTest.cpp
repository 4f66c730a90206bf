// What a player sees first of a new screen.
#include "engine/Numbers.h"
#include "engine/device/Input.h"
#include "engine/drawing/Bitmap.h"
#include "engine/drawing/Picture.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/CanvasGroup.h"
#include "support/Beginner.h"
#include "support/Campaigner.h"
#include "support/Sight.h"
#include "tutorial/TutorialSteps.h"
#include "tutorial/menus/Spotlight.h"

namespace {

using namespace engine;

TEST(FirstSight, NoFieldIsSeenBeforeItsBattleIsLoaded) {
    Campaigner player;
    // Counts the frames that were really checked, so that the test cannot pass by looking at none.
    int frames = 0;
    player.onFrame = [&] {
        // Frames outside a battle, or still under the loading picture, are left out. In the others
        // the curtain must hang.
        if (!Scene::Name().starts_with("Play") || player.Sees("LoadingTheme")) return;
        ++frames;
        EXPECT_TRUE(player.Sees("Cloth"));
    };
    player.EnterOffline(1);
    EXPECT_GT(frames, 0);
}

// Nor are a lesson's words, over the dark.
TEST(FirstSight, TheCurtainLiftsFromAScreenAndItsLessonAtOnce) {
    constexpr int Width = 256, Height = 144;
    Beginner player(Profile().Learning(TutorialSteps::NameChanged));
    int frames = 0;
    player.onFrame = [&] {
        // The name is compared first, so just the lesson's own frames count. The first is painted;
        // later ones are counted to prove that the lesson stayed.
        if (Beginner::LessonName() != "Tut_02" || ++frames > 1) return;
        const Bitmap picture =
            PaintPicture(Width, Height, [](Painter& painter) { Canvas::PaintAll(painter); });
        // Brings the place from the canvas down to the small picture. Rows count from the top but
        // y from the bottom, hence Height minus y below.
        const Vector2 words = Sight::MiddleOf(*player.Find("Speaker")) * (Width / Input::UsualScreen.x);
        // The corner shows the bare curtain; the same colour amid the words means that they are
        // still hidden.
        EXPECT_EQ(picture.Row(Height - Round(words.y))[Round(words.x)], picture.Row(0)[0]);
    };
    player.GoOn();
    player.Settle();
    EXPECT_GT(frames, 1);
}

TEST(FirstSight, NewElitesDoNotGlintOnTheCurtain) {
    constexpr int Width = 256, Height = 144;
    Player player(Profile().Level(12).Won(20008));
    int frames = 0;
    player.onFrame = [&] {
        const SceneObject* cloth = player.Find("Cloth");
        // A half-transparent curtain lets the screen through by design, so just the closed one is
        // judged.
        if (!cloth || cloth->Get<CanvasGroup>()->opacity < 1) return;
        ++frames;
        const Bitmap picture =
            PaintPicture(Width, Height, [](Painter& painter) { Canvas::PaintAll(painter); });
        // Its lantern hangs in the middle.
        for (int y = 0; y < Height; ++y) {
            // Compares columns 0 to 84 with the corner. ASSERT ends this frame's check at the
            // first difference, instead of reporting thousands of pixels.
            for (int x = 0; x < Width / 3; ++x) ASSERT_EQ(picture.Row(y)[x], picture.Row(0)[0]);
        }
    };
    player.Tap("Campaign").Settle();
    EXPECT_GT(frames, 0);
}

TEST(FirstSight, ALessonPointsAtNothingThatIsNotSeenYet) {
    Beginner player(Profile().Won(20001).Item("itm_11").Learning(TutorialSteps::FirstNodeWon));
    player.onFrame = [&] {
        const Spotlight* lesson = Beginner::Lesson();
        // Until the words are seen, the lesson may wait for its target.
        if (!lesson || !player.Sees("Speaker")) return;
        EXPECT_TRUE(player.Sees(lesson->Target()->Name())) << Beginner::LessonName();
    };
    player.LearnUntil(TutorialSteps::ItemEquipped);
}

}  // namespace
