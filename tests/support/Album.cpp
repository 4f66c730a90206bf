/*
 * Gives tests a filled page to draw on and encodes the result as PNG; without VORN_PICTURES Keep
 * returns early, and a failed write fails the test but lets it go on.
 */
#include "support/Album.h"

#include "engine/device/Files.h"
#include "engine/drawing/Bitmap.h"
#include "engine/drawing/Picture.h"

namespace Album {

engine::Bitmap Page(int width, int height) {
    engine::Bitmap page(width, height);
    std::ranges::fill(page.pixels, 0xFFB4C4C8);
    return page;
}

void Keep(std::string_view name, const engine::Bitmap& picture) {
    const char* folder = std::getenv("VORN_PICTURES");
    if (!folder) return;
    const auto file = std::filesystem::path(folder) / (std::string(name) + ".png");
    EXPECT_TRUE(engine::WriteFile(file, engine::EncodePng(picture))) << file;
}

}  // namespace Album
