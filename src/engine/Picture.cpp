/*
 * Lets SDL work directly on the memory of a Bitmap, both to paint into it without a window and to
 * save it as a PNG. PaintPicture wraps the pixels in a surface, hands a painter for it to the
 * caller's function and returns the bitmap; WritePng wraps them again for SDL_image. Neither
 * surface owns the pixels, so the bitmap has to outlive it.
 */
#include "engine/Picture.h"

#include "engine/Bitmap.h"
#include "engine/ScreenPainter.h"

#include <SDL.h>
#include <SDL_image.h>

namespace engine {

Bitmap PaintPicture(int width, int height, const std::function<void(Painter&)>& paint) {
    Bitmap bitmap(width, height);
    // Without opacity of its own the surface takes the library's fastest way to lay images on it.
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(bitmap.pixels.data(), width, height, 32,
                                                              width * 4, SDL_PIXELFORMAT_RGB888);
    SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(surface);
    {
        ScreenPainter painter(renderer);
        painter.Begin();
        paint(painter);
        painter.End();
        // Drawing may still be queued in the renderer; the flush brings it into the pixels before
        // the painter goes.
        SDL_RenderFlush(renderer);
    }
    SDL_DestroyRenderer(renderer);
    SDL_FreeSurface(surface);
    // The surface has no alpha, so the top byte is set to opaque here: 0x00336699 becomes
    // 0xFF336699.
    for (uint32_t& pixel : bitmap.pixels) pixel |= 0xFF000000;
    return bitmap;
}

bool WritePng(const std::filesystem::path& file, const Bitmap& bitmap) {
    SDL_Surface* surface =
        SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint32_t*>(bitmap.pixels.data()), bitmap.width,
                                           bitmap.height, 32, bitmap.width * 4, SDL_PIXELFORMAT_ARGB8888);
    const bool written = surface && IMG_SavePNG(surface, file.string().c_str()) == 0;
    SDL_FreeSurface(surface);
    return written;
}

}  // namespace engine
