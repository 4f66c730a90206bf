#include "app/TestCard.h"
#include "engine/ScreenPainter.h"

#include <SDL.h>
#include <benchmark/benchmark.h>

// What a frame costs a player without a graphics card.
static void PaintFrame(benchmark::State& state, const char* screen) {
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, 1280, 720, 32, SDL_PIXELFORMAT_RGB888);
    SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(surface);
    {
        engine::ScreenPainter painter(renderer);
        for (auto _ : state) {
            painter.Begin();
            PaintTestCard(painter, screen);
            painter.End();
            SDL_RenderFlush(renderer);
        }
    }
    SDL_DestroyRenderer(renderer);
    SDL_FreeSurface(surface);
}
BENCHMARK_CAPTURE(PaintFrame, Shop, "shop")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(PaintFrame, Battle, "battle")->Unit(benchmark::kMillisecond);
