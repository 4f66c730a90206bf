#pragma once

#include "engine/drawing/Look.h"
#include "engine/widgets/Widget.h"

#include <memory>

namespace engine {

class Material;
class Sprite;

// A picture; without one a painted box, or nothing. The colour tints either.
class Image : public Widget {
public:
    Color color;
    Ref<Material> material;

    Sprite* GetSprite() const { return mSprite.Get(); }
    void SetSprite(Sprite* sprite);
    // How much of it is drawn, 0 to 1, from the left.
    float FillAmount() const { return mFill; }
    void SetFillAmount(float amount);
    void SetLook(const BoxLook& look) { mLook = std::make_unique<BoxLook>(look); }

    void Paint(Painter& painter, const Rect& place) override;
    float WantedWidth() const override;
    float HeightAt(float width) const override;

    static void Describe(ClassTable<Image>& table);

private:
    Ref<Sprite> mSprite;
    std::unique_ptr<const BoxLook> mLook;
    float mFill = 1;
};

// Paints a box with its face, which has sunk when it is pressed.
void PaintBox(Painter& painter, const Rect& place, const BoxLook& look, Color tint = {},
              bool pressed = false);

}  // namespace engine
