#include "ui/framework/lists/CustomViews.h"

#include "engine/Numbers.h"
#include "engine/layout/GridGroup.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Rectangle.h"
#include "engine/widgets/ScrollRect.h"
#include "presentation/pools/CPoolerManager.h"

using engine::SceneObject;

namespace {

// Of the focus frame's height, each frame.
constexpr float FocusStep = 0.2f;

float HeightOf(const SceneObject& object) { return object.Rect()->Size().y; }

void SetHeight(SceneObject& object, float height) {
    object.Rect()->SetSize({object.Rect()->Size().x, height});
}

void SetY(SceneObject& object, float y) {
    const engine::Vector3 place = object.LocalPosition();
    object.SetLocalPosition({place.x, y, place.z});
}

float HeightOf(const std::vector<engine::Bound<>>& items) {
    float height = 0;
    for (const engine::Bound<>& item : items) height += HeightOf(*item);
    return height;
}

// Without gaps, downwards from `top`. Once placed they keep the size that they have.
void Stack(const std::vector<engine::Bound<>>& items, float top) {
    for (const engine::Bound<>& item : items) {
        const engine::Vector2 size = item->Rect()->Size();
        item->Rect()->SetSize(size);
        SetY(*item, top - size.y / 2);
        top -= size.y;
    }
}

}  // namespace

SceneObject* CustomView::Item(int index) const {
    return index >= 0 && index < Count() ? m_lsItemObject[static_cast<size_t>(index)].Get() : nullptr;
}

void CustomView::Insert(SceneObject* item, int index) {
    if (!item || !item->Rect()) return;
    item->SetParent(Container());
    if (index < Count()) item->SetSiblingIndex(index);
    m_lsItemObject.emplace(m_lsItemObject.begin() + index, item);
}

void CustomView::Remove(SceneObject* item) {
    if (m_lsItemObject.empty() || !item || !item->Rect()) return;
    std::erase(m_lsItemObject, item);
    CPoolerManager::Instance()->ReturnUx(item);
}

void CustomView::RemoveAll() {
    for (const engine::Bound<>& item : std::exchange(m_lsItemObject, {}))
        CPoolerManager::Instance()->ReturnUx(item);
}

engine::Bound<engine::GridGroup> CUxCustomGridView::GridLayoutGroup() const {
    return engine::Need<engine::GridGroup>(Owner(), "");
}

void CUxCustomGridView::SetConstraint(int value) { GridLayoutGroup()->SetConstraintCount(value); }

int CUxCustomGridView::CountRows() const {
    const engine::GridGroup& grid = *GridLayoutGroup();
    if (grid.GetConstraint() == engine::GridConstraint::FixedRowCount) return grid.ConstraintCount();
    auto columns = static_cast<float>(grid.ConstraintCount());
    if (grid.GetConstraint() == engine::GridConstraint::Flexible) {
        const float room = Owner()->Rect()->Size().x - grid.GetPadding().Horizontal() + grid.Spacing().x;
        columns = room / std::max(1.0f, grid.CellSize().x + grid.Spacing().x);
    }
    const auto shown = std::ranges::count_if(m_lsItemObject, &SceneObject::IsActiveInHierarchy);
    return columns > 0 ? engine::Ceil(static_cast<float>(shown) / columns) : 0;
}

void CUxCustomGridView::Reposition() {
    const engine::GridGroup& grid = *GridLayoutGroup();
    const float rows = static_cast<float>(CountRows()) * (grid.CellSize().y + grid.Spacing().y);
    const float height = Count() == 0 ? 0 : rows - grid.Spacing().y + grid.GetPadding().Vertical();
    SetHeight(*Owner(), height);
    SetY(*Owner(), -height / 2);
}

void CUxCustomPanel::AddFixed(SceneObject* item) {
    if (item && item->Rect()) m_lsFixedItemObject.emplace_back(item);
}

void CUxCustomPanel::Reposition() {
    Items shown;
    for (const Items* items : {&m_lsFixedItemObject, &m_lsItemObject}) {
        std::ranges::copy_if(*items, std::back_inserter(shown), &SceneObject::IsActive);
    }
    const float height = HeightOf(shown);
    SetHeight(*Owner(), height);
    Stack(shown, height / 2);
}

void CUxCustomScrollView::Created() {
    m_pScrollRect = engine::Need<engine::ScrollRect>(Owner(), "");
    SceneObject* window = m_pScrollRect->viewport ? m_pScrollRect->viewport->Owner() : Owner();
    m_pContent = m_pScrollRect->content ? m_pScrollRect->content->Owner() : window->Child(0);
    m_pContent->Rect()->SetPivot({0.5f, 1});
    m_pFocus = engine::May<engine::Rectangle>(window, "//Focus");
}

void CUxCustomScrollView::Reposition() {
    SetHeight(*m_pContent, HeightOf(m_lsItemObject));
    Stack(m_lsItemObject, 0);
}

void CUxCustomScrollView::BackToTop() { m_pScrollRect->SetVertical(1); }

void CUxCustomScrollView::GoToBottom() { m_pScrollRect->SetVertical(0); }

void CUxCustomScrollView::FrameStep(float) {
    if (!m_pFocusItem || !m_pFocus || !m_pScrollRect->vertical) return;
    const engine::Rect frame = m_pFocus->OnCanvas();
    const engine::Vector3 item = m_pFocusItem->Position();
    if (frame.Contains({item.x, item.y})) {
        m_pFocusItem = nullptr;
        return;
    }
    const float step = m_pFocus->Size().y * (item.y > frame.Center().y ? -FocusStep : FocusStep);
    SetY(*m_pContent, m_pContent->LocalPosition().y + step);
}
