#pragma once

#include "engine/drawing/Sprite.h"

#include <span>

namespace engine {

// Several pictures side by side, as one.
class Atlas : public Sprite {
public:
    explicit Atlas(std::span<Sprite* const> pictures);

    // In shares of the whole, from its lower left; empty for a picture that it does not hold.
    Rect PlaceOf(const Sprite* picture) const;

    Vector2 Size() const override { return mSize; }
    Bitmap Draw(int width, int height) const override;

private:
    std::vector<Ref<Sprite>> mPictures;
    Vector2 mSize;
};

}  // namespace engine
