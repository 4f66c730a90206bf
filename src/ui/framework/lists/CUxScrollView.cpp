#include "ui/framework/lists/CUxScrollView.h"

#include "core/Fraction.h"
#include "engine/layout/LayoutElement.h"
#include "engine/layout/LineGroup.h"
#include "engine/scene/ComponentClass.h"
#include "engine/widgets/Rectangle.h"
#include "engine/widgets/ScrollRect.h"
#include "presentation/pools/CPoolerManager.h"
#include "ui/framework/lists/GridLayoutGroups.h"

using engine::SceneObject;
using engine::Vector2;

namespace {

// Lists begin at the left and at the top.
Vector2 PositionAt(float percent) { return {percent, 1 - percent}; }

Vector2 LeastSizeOf(const SceneObject& item) {
    const auto* element = item.Get<engine::LayoutElement>();
    return element ? element->minimum : item.Rect()->Size();
}

}  // namespace

void CUxScrollView::Created() {
    scroll = engine::Need<engine::ScrollRect>(Owner(), "");
    const SceneObject* window = scroll->viewport ? scroll->viewport->Owner() : Owner();
    if (!mContainer) mContainer = scroll->content ? scroll->content->Owner() : window->Child(0);
    gridView = mContainer->Get<CUxGridLayoutGroup>();
    mLineView = mContainer->Get<engine::LineGroup>();
}

void CUxScrollView::BeginFilling(Filling filling) {
    RemoveAllItem();
    MoveToStartInstance();
    mFilling = std::make_shared<Filling>(std::move(filling));
    FillSome();
}

void CUxScrollView::FrameStep(float) {
    if (IsFilling()) FillSome();
}

void CUxScrollView::FillSome() {
    // A row may have the list emptied, or filled anew.
    const std::shared_ptr<Filling> filling = mFilling;
    for (int made = 0; made < rowsPerFrame && IsFilling(); ++made) {
        SceneObject* row = filling->owner.Alive() ? CPoolerManager::Instance()->UseUx(rowName) : nullptr;
        if (!row) return RemoveAllItem();
        AddItem(row);
        filling->show(*row, filling->shown++);
        if (mFilling != filling) return;
    }
    Reposition();
    if (!IsFilling()) filling->done();
}

std::vector<engine::Ref<CUxScrollView>> CUxScrollView::FilledBelow(const SceneObject* root) {
    std::vector<engine::Ref<CUxScrollView>> filled;
    if (!root) return filled;
    for (CUxScrollView* list : root->GetAllBelow<CUxScrollView>()) {
        if (list->mFilling) filled.emplace_back(list);
    }
    return filled;
}

SceneObject* CUxScrollView::GetItem(int index) const {
    return index >= 0 && index < Count() ? listItem[static_cast<size_t>(index)].Get() : nullptr;
}

void CUxScrollView::AddItem(SceneObject* item) {
    if (!item || !mContainer) return;
    item->SetParent(mContainer);
    listItem.emplace_back(item);
}

void CUxScrollView::AddItemAsFirst(SceneObject* item) {
    AddItem(item);
    if (item) item->SetSiblingIndex(0);
}

void CUxScrollView::RemoveItem(SceneObject* item) {
    if (!item) return;
    std::erase(listItem, item);
    CPoolerManager::Instance()->ReturnUx(item);
}

void CUxScrollView::RemoveAllItem() {
    mFilling = nullptr;
    for (const Item& item : std::exchange(listItem, {})) CPoolerManager::Instance()->ReturnUx(item);
}

void CUxScrollView::Reposition(bool autoActive) {
    if (!gridView && !mLineView) return;
    const Vector2 position = scroll->Position();
    mContainer->Rect()->SetSize(gridView ? GridSize(autoActive) : LineSize());
    scroll->SetPosition(position);
}

Vector2 CUxScrollView::ViewSize() const {
    const engine::Rectangle* window = scroll->viewport ? scroll->viewport.Get() : Owner()->Rect();
    return window->Size() - Vector2{scroll->padding, scroll->padding} * 2;
}

Vector2 CUxScrollView::GridSize(bool autoActive) {
    if (autoActive && !gridView->IsEnabled()) {
        gridView->SetEnabled(true);
        for (SceneObject* cell : mContainer->Children()) cell->SetActive(true);
    }
    const Vector2 view = ViewSize();
    gridView->ReportWidth();
    gridView->ReportHeight();
    const Vector2 needed{gridView->GetReport(engine::Axis::Horizontal).minimum,
                         gridView->GetReport(engine::Axis::Vertical).minimum};
    if (!gridView->isStretch) return needed;
    if (scroll->vertical) return {view.x, std::max(needed.y, view.y)};
    return {std::max(needed.x, view.x), view.y};
}

// Every item that is shown counts with the padding of the whole line.
Vector2 CUxScrollView::LineSize() const {
    const bool isVertical = mLineView->IsVertical();
    const engine::Padding& padding = mLineView->GetPadding();
    const float around = (isVertical ? padding.Vertical() : padding.Horizontal()) + mLineView->Spacing();
    float extent = -mLineView->Spacing();
    for (const Item& item : listItem) {
        if (!item || !item->IsActive()) continue;
        const Vector2 least = LeastSizeOf(*item);
        extent += around + (isVertical ? least.y : least.x);
    }
    const Vector2 view = ViewSize();
    return isVertical ? Vector2{view.x, std::max(extent, view.y)} : Vector2{std::max(extent, view.x), view.y};
}

void CUxScrollView::Move(float percent, float moveTime) {
    if (IsActiveNow()) scroll->MoveTo(PositionAt(std::clamp(percent, 0.0f, 1.0f)), moveTime);
}

void CUxScrollView::JumpTo(float percent) {
    scroll->StopMoving();
    scroll->SetPosition(PositionAt(percent));
}

// Those that stand in a line with the first.
int CUxScrollView::CountColumns() const {
    const SceneObject* first = GetItem(0);
    return static_cast<int>(std::ranges::count_if(listItem, [first](const Item& item) {
        return first && item && item->LocalPosition().y == first->LocalPosition().y;
    }));
}

void CUxScrollView::MoveToIndexInstance(int index) {
    const int columns = gridView ? gridView->minColumns : CountColumns();
    if (index < 0 || index > Count() || listItem.empty() || columns == 0) return;
    const int rows = gridView ? gridView->minRows : (Count() + columns - 1) / columns;
    if (rows == 0) return;
    if (scroll->horizontal) {
        index /= rows;
        scroll->SetHorizontal(1 - Fraction(index, columns));
    }
    if (scroll->vertical) scroll->SetVertical(1 - Fraction(index / columns, rows));
}

void CUxScrollView::Describe(engine::ClassTable<CUxScrollView>& table) {
    table.Field("Container", &CUxScrollView::mContainer).Field("RowsPerFrame", &CUxScrollView::rowsPerFrame);
}
