#include "ui/framework/lists/GridLayoutGroups.h"

#include "engine/device/Input.h"
#include "engine/scene/ComponentClass.h"
#include "engine/widgets/Rectangle.h"

using engine::Vector2;

void DesignedGrid::Created() {
    GridGroup::Created();
    TakeDesign();
}

void DesignedGrid::PlaceHorizontally() {
    TakeDesign();
    GridGroup::PlaceHorizontally();
}

void DesignedGrid::TakeDesign() {
    constexpr Vector2 Middle{0.5f, 0.5f};
    Owner()->Rect()->SetAnchors(isStretch ? Vector2{0, 0} : Middle, isStretch ? Vector2{1, 1} : Middle);
    const Vector2 screen = engine::Input::UsualScreen;
    SetCellSize({fillHorizontal ? screen.x : fakeCellSize.x, fillVertical ? screen.y : fakeCellSize.y});
}

void DesignedGrid::Describe(engine::ClassTable<DesignedGrid>& table) {
    table.Field("fakeCellSize", &DesignedGrid::fakeCellSize)
        .Field("fillHorizontal", &DesignedGrid::fillHorizontal)
        .Field("fillVertical", &DesignedGrid::fillVertical)
        .Field("isStretch", &DesignedGrid::isStretch)
        .Include<engine::GridGroup>();
}

void CUxGridLayoutGroup::ReportWidth() {
    minColumns = LeastColumns();
    GridGroup::ReportWidth();
}

void CUxGridLayoutGroup::ReportHeight() {
    minRows = NeededRows();
    GridGroup::ReportHeight();
}

void CUxGridLayoutGroupV2::ReportHeight() {
    if (mCellSize.x == 0 || mCellSize.y == 0) SetReport(Vertical, {0, 0, 0});
}
