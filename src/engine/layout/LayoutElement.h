#pragma once

#include "engine/Math.h"
#include "engine/scene/Component.h"

namespace engine {

// Tells the layout group above what its object needs.
class LayoutElement : public Component {
public:
    // The group leaves it alone.
    bool ignored = false;
    Vector2 minimum;

    static void Describe(ClassTable<LayoutElement>& table);
};

}  // namespace engine
