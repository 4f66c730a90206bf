#include "ui/framework/lists/GridLayoutGroups.h"

#include "engine/scene/ComponentClass.h"
#include "engine/scene/Scene.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Canvas.h"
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
    Vector2 cell = fakeCellSize;
    if (fillHorizontal || fillVertical) {
        const Vector2 screen = engine::May<engine::Canvas>(engine::Scene::Find("Canvas"), "")->referenceSize;
        cell = {fillHorizontal ? screen.x : cell.x, fillVertical ? screen.y : cell.y};
    }
    SetCellSize(cell);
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
