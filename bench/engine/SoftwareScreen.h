/*
 * Paints the game into a 1280 by 720 surface in memory through SDL's software renderer, so that it
 * needs no window. Draw paints the world first and the canvases over it.
 */
#pragma once

#include "engine/drawing/ScreenPainter.h"
#include "engine/widgets/Canvas.h"
#include "engine/world/WorldShape.h"

#include <SDL.h>

// The screen of a player without a graphics card.
class SoftwareScreen {
public:
    SoftwareScreen()
        : mSurface(SDL_CreateRGBSurfaceWithFormat(0, 1280, 720, 32, SDL_PIXELFORMAT_RGB888)),
          mRenderer(SDL_CreateSoftwareRenderer(mSurface)),
          mPainter(std::make_unique<engine::ScreenPainter>(mRenderer)) {
        mPainter->SetPatience(engine::ScreenPainter::UsualPatience);
    }
    SoftwareScreen(const SoftwareScreen&) = delete;
    ~SoftwareScreen() {
        // The painter uses the renderer, and the renderer the surface, so they go in that order.
        // Left to its own destructor, the painter would go last.
        mPainter = nullptr;
        SDL_DestroyRenderer(mRenderer);
        SDL_FreeSurface(mSurface);
    }

    void Draw() {
        mPainter->Begin();
        engine::PaintWorld(*mPainter);
        engine::Canvas::PaintAll(*mPainter);
        mPainter->End();
        // SDL may queue drawing commands; the flush carries them out here, so that their cost
        // falls within Draw.
        SDL_RenderFlush(mRenderer);
    }

private:
    SDL_Surface* mSurface;
    SDL_Renderer* mRenderer;
    std::unique_ptr<engine::ScreenPainter> mPainter;
};
