#pragma once

#include "engine/drawing/Look.h"
#include "engine/widgets/Label.h"

namespace engine {

// The strip that a name and its value stand on.
BoxLook ValueRowLook();

// A label whose lines "Health: 960" are drawn as rows, the name at the left and the value at the right. An
// empty line is a small gap.
class ValueLines : public Label {
public:
    void Paint(Painter& painter, const Rect& place) override;
    float HeightAt(float width) const override;
};

}  // namespace engine
