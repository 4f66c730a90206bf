#include "ui/framework/widgets/WebPicture.h"

#include "data/CGameUtility.Images.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Image.h"

namespace {

// The address that an image was asked to show last. Pictures may arrive in another order.
struct WantedPicture : engine::Component {
    std::string address;
};

}  // namespace

void ShowWebPicture(const engine::Bound<engine::Image>& image, const std::string& address) {
    image.Hide();
    auto* wanted = image.Owner()->GetOrAdd<WantedPicture>();
    wanted->address = address;
    if (address.empty()) return;
    const auto arrived = [wanted, image, address](const CGameUtility::TextureDownloadData& download) {
        if (!download.Succeed || wanted->address != address) return;
        image->SetSprite(download.Texture.Get());
        image.Show();
    };
    CGameUtility::LoadImageFromURL(address, {wanted, arrived});
}
