/*
 * Gives a widget its rectangle on creation, and requests a new layout only while it has an owner.
 */
#include "engine/Widget.h"

#include "engine/LayoutPass.h"
#include "engine/Rectangle.h"
#include "engine/SceneObject.h"

namespace engine {

float Widget::HeightAt(float) const { return 0; }

void Widget::Created() { Owner()->GetOrAdd<Rectangle>(); }

void Widget::Relayout() const {
    if (Owner()) LayoutPass::Request(*Owner());
}

}  // namespace engine
