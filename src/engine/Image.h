#pragma once

#include "engine/Look.h"
#include "engine/Widget.h"

namespace engine {

class Material;
class Sprite;

// A picture; without one a painted box, an icon, or nothing.
class Image : public Widget {
public:
    Color color;
    Ref<Material> material;
    PictureFill::From fillFrom = PictureFill::From::Left;

    Sprite* GetSprite() const { return mSprite.Get(); }
    void SetSprite(Sprite* sprite);
    // From 0 to 1, clamped.
    float Fill() const { return mFill; }
    void SetFill(float amount);

    // How it is painted without a picture.
    void SetLook(const BoxLook& look);
    void SetIcon(std::string name, float size, Color color);

    void Paint(Painter& painter, const Rect& place) override;
    float WantedWidth() const override;
    float HeightAt(float width) const override;

    static void Describe(ClassTable<Image>& table);
};

}  // namespace engine
