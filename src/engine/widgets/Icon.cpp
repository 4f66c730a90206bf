#include "engine/widgets/Icon.h"

#include "engine/drawing/Painter.h"
#include "engine/scene/ComponentClass.h"

namespace engine {

void Icon::Paint(Painter& painter, const Rect& place) {
    if (!name.empty()) painter.Icon(place.Center(), name, size, color, shadow);
}

void Icon::Describe(ClassTable<Icon>& table) {
    table.Field("Name", &Icon::name)
        .Field("Size", &Icon::size)
        .Field("Color", &Icon::color)
        .Field("Shadow", &Icon::shadow);
}

}  // namespace engine
