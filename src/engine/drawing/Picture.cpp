#include "engine/drawing/Picture.h"

#include "engine/drawing/Bitmap.h"
#include "engine/drawing/ScreenPainter.h"

#include <SDL.h>
#include <SDL_image.h>

#include <fstream>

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
        SDL_RenderFlush(renderer);
    }
    SDL_DestroyRenderer(renderer);
    SDL_FreeSurface(surface);
    for (uint32_t& pixel : bitmap.pixels) pixel |= 0xFF000000;
    return bitmap;
}

std::string EncodePng(const Bitmap& bitmap) {
    SDL_Surface* surface =
        SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint32_t*>(bitmap.pixels.data()), bitmap.width,
                                           bitmap.height, 32, bitmap.width * 4, SDL_PIXELFORMAT_ARGB8888);
    // No packed picture is much larger than its pixels.
    std::string file(bitmap.pixels.size() * 5 + 4096, '\0');
    SDL_RWops* stream = SDL_RWFromMem(file.data(), static_cast<int>(file.size()));
    const bool packed = IMG_SavePNG_RW(surface, stream, 0) == 0;
    file.resize(packed ? static_cast<size_t>(SDL_RWtell(stream)) : 0);
    SDL_RWclose(stream);
    SDL_FreeSurface(surface);
    return file;
}

bool WritePng(const std::filesystem::path& file, const Bitmap& bitmap) {
    const std::string content = EncodePng(bitmap);
    std::ofstream stream(file, std::ios::binary);
    return !content.empty() && stream.write(content.data(), std::ssize(content)).flush().good();
}

}  // namespace engine
