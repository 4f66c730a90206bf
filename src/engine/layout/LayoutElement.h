#pragma once

#include "engine/Math.h"
#include "engine/scene/Component.h"

namespace engine {

// Tells the layout group above what its object needs.
class LayoutElement : public Component {
public:
    // The group leaves it alone.
    bool ignored = false;

    Vector2 Minimum() const { return mMinimum; }
    void SetMinimum(Vector2 size);

    static void Describe(ClassTable<LayoutElement>& table);

private:
    Vector2 mMinimum;
};

}  // namespace engine
