#include "engine/layout/LayoutElement.h"

#include "engine/layout/LayoutPass.h"
#include "engine/scene/ComponentClass.h"

namespace engine {

void LayoutElement::SetMinimum(Vector2 size) {
    if (size == mMinimum) return;
    mMinimum = size;
    if (Owner()) LayoutPass::Request(*Owner());
}

void LayoutElement::Describe(ClassTable<LayoutElement>& table) {
    table.Field("Ignored", &LayoutElement::ignored).Field("Minimum", &LayoutElement::mMinimum);
}

}  // namespace engine
