#pragma once

#include <filesystem>
#include <functional>
#include <string>

namespace engine {

struct Bitmap;
class Painter;

// Draws as in a window of that size, but needs none.
Bitmap PaintPicture(int width, int height, const std::function<void(Painter&)>& paint);
// The content of a PNG file.
std::string EncodePng(const Bitmap& bitmap);
// False when the file could not be written.
bool WritePng(const std::filesystem::path& file, const Bitmap& bitmap);

}  // namespace engine
