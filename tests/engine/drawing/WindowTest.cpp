/*
 * Opens windows through SDL's dummy video driver and checks how they fit the display and how
 * frames treat pictures that are slow to draw. Scenery provides such pictures: its work is done in
 * a function handed to the window, and a shared counter tells how many have been finished. The
 * tests compare that counter with what Show returns.
 */
#include "engine/device/Input.h"
#include "engine/drawing/Bitmap.h"
#include "engine/drawing/Painter.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/Window.h"

#include <atomic>
#include <cstdlib>
#include <thread>

namespace engine {

namespace {

// Another thread takes its time for it.
class Scenery : public Sprite {
public:
    Scenery() : Sprite("Scenery") {}

    Vector2 Size() const override { return {2048, 1152}; }
    Bitmap Draw(int width, int height) const override { return {width, height}; }
    // The size is captured by value because the function runs after this call has returned.
    std::function<Bitmap()> DrawAside(int width, int height) const override {
        return [width, height] {
            std::this_thread::sleep_for(std::chrono::milliseconds(50));
            ++drawn;
            return Bitmap(width, height);
        };
    }

    static inline std::atomic<int> drawn = 0;
};

// On a display of 1024 x 768.
std::unique_ptr<Window> OpenWindow(int width, int height) {
    // SDL looks at this variable when its video part starts, so it has to be set before
    // Window::Open.
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    std::unique_ptr<Window> window = Window::Open("Test", width, height);
    unsetenv("SDL_VIDEODRIVER");
    return window;
}

TEST(Window, FitsOnASmallDisplay) {
    const std::unique_ptr<Window> window = OpenWindow(4096, 768);
    ASSERT_TRUE(window);
    // 4096 x 768 would be 16:3, but the result is 4:3 like the display, at twice its 1024 x 768.
    EXPECT_EQ(Input::ScreenSize(), Vector2(2048, 1536));
}

TEST(Window, ShowsTheSecondFrameOfANewScreenWhenItIsWhole) {
    const std::unique_ptr<Window> window = OpenWindow(640, 360);
    ASSERT_TRUE(window);
    const auto show = [&](const Sprite& picture) {
        return window->Show([&](Painter& painter) { painter.Picture({0, 0, 2048, 1152}, picture); });
    };
    const Scenery lastScreen, firstFrame, secondFrame, later;
    show(lastScreen);
    const int before = Scenery::drawn;
    Window::BeginScreen();
    EXPECT_EQ(show(firstFrame), 0) << "more may come with the next one";
    EXPECT_GT(show(secondFrame), 0);
    EXPECT_EQ(Scenery::drawn, before + 1);
    EXPECT_EQ(show(later), 0) << "what comes later holds nothing up";
}

}  // namespace

}  // namespace engine
