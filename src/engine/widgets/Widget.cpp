#include "engine/widgets/Widget.h"

#include "engine/layout/LayoutPass.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Rectangle.h"

namespace engine {

void Widget::Created() { Owner()->GetOrAdd<Rectangle>(); }

void Widget::Relayout() const {
    if (Owner()) LayoutPass::Request(*Owner());
}

}  // namespace engine
