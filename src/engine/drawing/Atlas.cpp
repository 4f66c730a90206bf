/*
 * Joins pictures into one sprite: they stand in a row on a common foot, their widths added up, as
 * high as the tallest.
 */
#include "engine/drawing/Atlas.h"

#include "engine/Numbers.h"
#include "engine/drawing/Bitmap.h"

namespace engine {

Atlas::Atlas(std::span<Sprite* const> pictures)
    : Sprite("Atlas"), mPictures(pictures.begin(), pictures.end()) {
    for (const Sprite* picture : pictures) {
        mSize = {mSize.x + picture->Size().x, std::max(mSize.y, picture->Size().y)};
    }
}

Rect Atlas::PlaceOf(const Sprite* picture) const {
    float left = 0;
    for (const Ref<Sprite>& held : mPictures) {
        if (!held) continue;
        const Vector2 size = held->Size();
        // With pictures of 100x50 and 300x100 the whole is 400x100, and the second gets {0.25, 0,
        // 0.75, 1}. The sizes must stay those the constructor saw.
        if (held == picture) return {left / mSize.x, 0, size.x / mSize.x, size.y / mSize.y};
        left += size.x;
    }
    return {};
}

Bitmap Atlas::Draw(int width, int height) const {
    Bitmap whole(width, height);
    for (const Ref<Sprite>& picture : mPictures) {
        if (!picture) continue;
        const Rect place = PlaceOf(picture.Get());
        const Bitmap part =
            picture->Draw(Ceil(double{place.width} * width), Ceil(double{place.height} * height));
        // Rows count from the top, so this offset puts a lower picture on the foot.
        whole.Add(part, Round(double{place.x} * width), height - part.height);
    }
    return whole;
}

}  // namespace engine
