#pragma once

#include "engine/scene/Component.h"

namespace engine {

// Fades an object with all below it, or takes it out of the pointer's reach.
class CanvasGroup : public Component {
public:
    float opacity = 1;
    bool hitTest = true;

    static void Describe(ClassTable<CanvasGroup>& table);
};

}  // namespace engine
