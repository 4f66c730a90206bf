/*
 * Checks that painting only what has changed gives the same pixels as painting everything.
 * Comparison holds two Screens that show the same game: one builds on its last frame, the other
 * forgets it before each painting. The tests move the game on by a step, then let Frame paint both
 * and compare, so nothing may advance the game between the two paintings. Pages that differ are
 * kept in the album.
 */
#include "battle/entities/character/CCharacter.h"
#include "engine/drawing/Bitmap.h"
#include "engine/drawing/ScreenPainter.h"
#include "engine/widgets/Canvas.h"
#include "engine/world/WorldShape.h"
#include "support/Album.h"
#include "support/Campaigner.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"

#include <SDL.h>

namespace {

using namespace engine;

// A screen without a graphics card, which keeps its last frame.
class Screen {
public:
    Screen()
        : mSurface(SDL_CreateRGBSurfaceWithFormatFrom(mPixels.pixels.data(), Width, Height, 32, Width * 4,
                                                      SDL_PIXELFORMAT_RGB888)),
          mRenderer(SDL_CreateSoftwareRenderer(mSurface)),
          mPainter(std::make_unique<ScreenPainter>(mRenderer)) {}
    // A copy would destroy the same surface and renderer a second time.
    Screen(const Screen&) = delete;
    ~Screen() {
        // The painter goes first because it uses the renderer, and the renderer goes before the
        // surface it draws on.
        mPainter = nullptr;
        SDL_DestroyRenderer(mRenderer);
        SDL_FreeSurface(mSurface);
    }

    void ForgetFrame() { mPainter->ForgetFrame(); }
    const Bitmap& Paint() {
        mPainter->Begin();
        PaintWorld(*mPainter);
        Canvas::PaintAll(*mPainter);
        mPainter->End();
        // SDL gathers drawing commands, and the pixels are read from memory here, so the commands
        // have to be carried out first.
        SDL_RenderFlush(mRenderer);
        // The format leaves the top byte unused. Setting it makes the pixels opaque and keeps
        // stray values there out of the comparison.
        for (uint32_t& pixel : mPixels.pixels) pixel |= 0xFF000000;
        return mPixels;
    }

private:
    static constexpr int Width = 640, Height = 360;

    Bitmap mPixels{Width, Height};
    SDL_Surface* mSurface;
    SDL_Renderer* mRenderer;
    std::unique_ptr<ScreenPainter> mPainter;
};

// Pixels that differ between frames that are painted as far as they have changed, and frames painted whole.
class Comparison {
public:
    void Frame() {
        const Bitmap& tiles = mTiles.Paint();
        // Without this the second screen would also paint only the changes, and both could share
        // the same mistake.
        mWhole.ForgetFrame();
        const Bitmap& whole = mWhole.Paint();
        ++mFrames;
        if (tiles.pixels == whole.pixels) return;
        Bitmap page = Album::Page(2 * whole.width, whole.height);
        // The frame painted whole stands on the left and the one painted in parts on the right,
        // under the number of the frame.
        page.Add(whole, 0, 0);
        page.Add(tiles, whole.width, 0);
        Album::Keep(Format("frame_{0}", mFrames), page);
        ++mDifferent;
    }
    int Different() const { return mDifferent; }

private:
    Screen mTiles, mWhole;
    int mFrames = 0, mDifferent = 0;
};

TEST(Tiles, ABattleLooksAsIfItWerePaintedWhole) {
    Campaigner player({.members = {"h2", "h1", "h18", "h3", "h13"}, .level = 20, .node = 20011});
    player.EnterOffline(1, {}, "five_against_fifteen");
    Comparison screens;
    // 240 steps of 0.05 seconds cover 12 seconds of battle.
    for (int frame = 0; frame < 240; ++frame) {
        player.Wait(0.05f);
        screens.Frame();
    }
    EXPECT_EQ(screens.Different(), 0);
}

TEST(Tiles, SoDoesAVillageOverWhichPopupsGrowAndFade) {
    Player player{Profile()};
    Comparison screens;
    for (const char* popup : {"OptionPopup", "AccountPopup"}) {
        ShowPopup(popup);
        for (int frame = 0; frame < 40; ++frame) {
            // Each popup has 20 frames to grow and 20 to fade. The same screens go on to the
            // second popup, so leftovers of the first would show as well.
            if (frame == 20) CUxManager::Instance()->HideAllPopup();
            player.Wait(1.0f / 30);
            screens.Frame();
        }
    }
    EXPECT_EQ(screens.Different(), 0);
}

}  // namespace
