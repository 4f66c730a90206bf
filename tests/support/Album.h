#pragma once

#include <string_view>

namespace engine {
struct Bitmap;
}

// Pictures that tests make for people to look at: `VORN_PICTURES=/tmp/album ./test Art`.
namespace Album {

// Empty, in a colour against which figures stand out.
engine::Bitmap Page(int width, int height);
// Writes a PNG file of that name, if an album was asked for.
void Keep(std::string_view name, const engine::Bitmap& picture);

}  // namespace Album
