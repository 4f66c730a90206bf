#pragma once

#include "engine/Callback.h"

#include <string>
#include <string_view>

namespace engine {
class Routine;
class Sprite;
}  // namespace engine

// Pictures from the web. They stay on the device, each under its address. One that begins with '/' lies on the
// game's server.
namespace CGameUtility {

// "http://127.0.0.1:40123"
inline std::string PictureServer;

struct TextureDownloadData {
    bool Succeed = false;
    engine::Ref<engine::Sprite> Texture;
};
using TextureCallback = engine::Callback<const TextureDownloadData&>;

// Calls back at once when the picture is known, else when it was fetched, or could not be.
void LoadImageFromURL(const std::string& _imageURL, TextureCallback tdd);
// The download alone, for whoever runs it as a routine of its own.
engine::Routine GetImageURL(std::string _imageURL, TextureCallback tdd);
// The picture of an address that was fetched before, or none.
engine::Sprite* LoadTextureToFile(const std::string& filename);
// Keeps a picture for an address. False when it could not be written.
bool SaveTextureToFile(const engine::Sprite& texture, const std::string& filename);

}  // namespace CGameUtility
