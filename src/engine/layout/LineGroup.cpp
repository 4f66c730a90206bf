/*
 * Measures and places a row or column of children with one routine for both axes: along the line
 * the needs add up, across it the largest one counts.
 */
#include "engine/layout/LineGroup.h"

#include "engine/scene/ComponentClass.h"

#include <algorithm>

namespace engine {

void LineGroup::ReportAlong(Axis axis) {
    const std::vector<Rectangle*> children = LaidOut();
    float length = 0;
    for (const Rectangle* child : children) {
        const float need = NeedOf(*child, axis);
        length = axis == Along() ? length + need : std::max(length, need);
    }
    // Three children of 10 with a spacing of 2 need 34. Without the test for none, size() - 1
    // would wrap around.
    if (axis == Along() && !children.empty()) length += mSpacing * static_cast<float>(children.size() - 1);
    length += mPadding.Along(axis);
    SetReport(axis, {length, length, -1});
}

void LineGroup::PlaceAlong(Axis axis) {
    // The report includes the padding, so ReportAlong must have run for this axis first.
    float at = StartOffset(axis, GetReport(axis).preferred - mPadding.Along(axis));
    for (Rectangle* child : LaidOut()) {
        const float need = NeedOf(*child, axis);
        if (axis == Along()) {
            PlaceChild(*child, axis, at, need);
            at += need + mSpacing;
        } else {
            PlaceChild(*child, axis, StartOffset(axis, need), need);
        }
    }
}

void LineGroup::Describe(ClassTable<LineGroup>& table) {
    table.Field("Spacing", &LineGroup::mSpacing)
        .Field("Vertical", &LineGroup::mVertical)
        .Include<LayoutGroup>();
}

}  // namespace engine
