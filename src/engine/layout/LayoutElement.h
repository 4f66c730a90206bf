#pragma once

#include "engine/Component.h"
#include "engine/Math.h"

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
