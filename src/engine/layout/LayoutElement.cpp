#include "engine/layout/LayoutElement.h"

#include "engine/scene/ComponentClass.h"

namespace engine {

void LayoutElement::Describe(ClassTable<LayoutElement>& table) {
    table.Field("Ignored", &LayoutElement::ignored).Field("Minimum", &LayoutElement::minimum);
}

}  // namespace engine
