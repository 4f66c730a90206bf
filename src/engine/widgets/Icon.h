#pragma once

#include "engine/widgets/Widget.h"

#include <string>

namespace engine {

// A glyph of the icon font, in the middle of its place.
class Icon : public Widget {
public:
    std::string name;
    float size = 40;
    Color color;
    // A darker copy just below, for icons that lie on pictures.
    bool shadow = false;

    Icon() { hitTest = false; }

    void Paint(Painter& painter, const Rect& place) override;
    float WantedWidth() const override { return size; }
    float HeightAt(float) const override { return size; }

    static void Describe(ClassTable<Icon>& table);
};

}  // namespace engine
