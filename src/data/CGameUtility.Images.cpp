/*
 * Fetches pictures from the web and keeps them in two places, the web textures of CUxAssetManager
 * and files in the persistent folder. LoadImageFromURL asks LoadTextureToFile, which tries memory
 * and then the file, and starts GetImageURL as a routine when both fail. After a successful
 * download the picture is written to its file and put into memory before the callback runs. The
 * address as the caller gave it is the key throughout.
 */
#include "data/CGameUtility.Images.h"

#include "core/crypto/ZCrypto.h"
#include "data/CUxAssetManager.Cache.h"
#include "engine/Numbers.h"
#include "engine/device/Files.h"
#include "engine/device/Http.h"
#include "engine/drawing/Bitmap.h"
#include "engine/drawing/Picture.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/Component.h"
#include "engine/scene/ComponentSingleton.h"
#include "engine/scene/Routine.h"

namespace CGameUtility {

namespace {

constexpr size_t LargestPicture = 16u << 20;

// Carries the downloads over scene loads.
class ImageDownloads : public engine::Component {};

// The digest turns an address of any length, with slashes and other signs that file names cannot
// hold, into a name of 32 digits and ".tmp".
std::filesystem::path CacheFile(const std::string& address) {
    return engine::GameFolders().persistent / (ZCore::ZCrypto::CalculateMD5(address) + ".tmp");
}

}  // namespace

void LoadImageFromURL(const std::string& _imageURL, TextureCallback tdd) {
    if (engine::Sprite* known = LoadTextureToFile(_imageURL)) return tdd({true, known});
    engine::OnlyComponent<ImageDownloads>("ImageDownloads")
        ->StartRoutine(GetImageURL(_imageURL, std::move(tdd)));
}

// Address and callback are taken by value because the routine lives on after the call that started
// it.
engine::Routine GetImageURL(std::string _imageURL, TextureCallback tdd) {
    // Remembered before the wait, to tell afterwards whether another download has replaced the
    // picture meanwhile.
    const engine::Ref<engine::Sprite> old = CUxAssetManager::GetWebTexture(_imageURL);
    // The server is put in front only for the transfer. "/a.png" stays the key for memory and
    // file, whatever PictureServer holds.
    const std::shared_ptr<engine::HttpRequest> transfer =
        engine::StartHttp({.url = _imageURL.starts_with('/') ? PictureServer + _imageURL : _imageURL,
                           .largestAnswer = LargestPicture});
    co_await engine::Finished(transfer);
    TextureDownloadData data;
    std::unique_ptr<engine::Sprite> picture =
        transfer->Error().empty() ? engine::DecodeSprite(_imageURL, transfer->Body()) : nullptr;
    if (picture) {
        // A PNG file is kept as it came.
        if (transfer->Body().starts_with("\x89PNG")) {
            engine::WriteFile(CacheFile(_imageURL), transfer->Body());
        } else {
            // Other formats are drawn and written as PNG. The result of writing is not looked at
            // in either branch: the picture is delivered even if it could not be kept.
            SaveTextureToFile(*picture, _imageURL);
        }
        // Somebody who asked at the same time may show the first one already.
        engine::Sprite* known = CUxAssetManager::GetWebTexture(_imageURL);
        // Two callers ask for the same new address, so both remember none. The first stores its
        // picture; the second finds one that differs from none, hands that out and drops its own.
        // If the cache still holds the old picture, the new one replaces it.
        const bool isFresh = known && known != old.Get();
        data.Succeed = true;
        data.Texture =
            isFresh ? known : CUxAssetManager::UpdateCacheWebTexture(_imageURL, std::move(picture));
    }
    // Runs after a failure too, with Succeed still false and no texture.
    tdd(data);
}

// A file that is missing or cannot be decoded gives null, which makes LoadImageFromURL download
// the picture again. One that decodes is put into memory, so the next call does not read the file.
engine::Sprite* LoadTextureToFile(const std::string& filename) {
    if (engine::Sprite* known = CUxAssetManager::GetWebTexture(filename)) return known;
    const std::optional<std::string> content = engine::ReadFile(CacheFile(filename));
    std::unique_ptr<engine::Sprite> picture = content ? engine::DecodeSprite(filename, *content) : nullptr;
    return picture ? CUxAssetManager::UpdateCacheWebTexture(filename, std::move(picture)) : nullptr;
}

bool SaveTextureToFile(const engine::Sprite& texture, const std::string& filename) {
    const engine::Vector2 size = texture.Size();
    // The size is cut to whole pixels before drawing. An empty PNG text means that encoding
    // failed, and then no file is written.
    const std::string png =
        engine::EncodePng(texture.Draw(engine::Truncate(size.x), engine::Truncate(size.y)));
    return !png.empty() && engine::WriteFile(CacheFile(filename), png);
}

}  // namespace CGameUtility
