#pragma once

#include "engine/Math.h"
#include "engine/scene/Component.h"

#include <vector>

namespace engine {

class Painter;

// The ground that interface objects are drawn on: as large as the screen, in canvas units.
class Canvas : public Component {
public:
    // Canvases of a higher order lie over the others.
    int order = 0;

    // Those that are shown, in the order of drawing.
    static std::vector<Canvas*> InOrder();
    static void PaintAll(Painter& painter);

    static void Describe(ClassTable<Canvas>& table);

protected:
    void Created() override;
    void FrameStep(float seconds) override;
    void Destroyed() override;

private:
    void FitScreen();

    Vector2 mFitted;
};

}  // namespace engine
