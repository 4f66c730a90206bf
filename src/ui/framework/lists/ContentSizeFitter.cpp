#include "ui/framework/lists/ContentSizeFitter.h"

#include "engine/layout/LayoutGroup.h"
#include "engine/scene/ComponentClass.h"
#include "engine/widgets/Rectangle.h"

void ContentSizeFitter::Fit() {
    auto* group = Owner()->Get<engine::LayoutGroup>();
    if (!IsEnabled() || !group) return;
    engine::Rectangle& rectangle = *Owner()->Rect();
    // The width first: the height depends on it.
    if (fitsWidth) {
        group->ReportWidth();
        rectangle.SetSize({group->GetReport(engine::Axis::Horizontal).preferred, rectangle.Size().y});
    }
    if (fitsHeight) {
        const float width = rectangle.Size().x;
        group->ReportHeight();
        rectangle.SetSize({width, group->GetReport(engine::Axis::Vertical).preferred});
    }
}

void ContentSizeFitter::Describe(engine::ClassTable<ContentSizeFitter>& table) {
    table.Field("FitsWidth", &ContentSizeFitter::fitsWidth)
        .Field("FitsHeight", &ContentSizeFitter::fitsHeight);
}
