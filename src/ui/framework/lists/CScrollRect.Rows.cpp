#include "ui/framework/lists/CScrollRect.h"

#include "engine/device/Input.h"
#include "engine/layout/GridGroup.h"
#include "engine/layout/LayoutPass.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Rectangle.h"
#include "engine/world/Camera.h"
#include "ui/framework/lists/ContentSizeFitter.h"

namespace {

// Less is what floats lose, and not worth a new layout.
constexpr float LeastResize = 0.01f;

}  // namespace

ContentSizeFitter* CScrollRect::Fitter() const {
    return content ? content->Owner()->Get<ContentSizeFitter>() : nullptr;
}

engine::GridGroup* CScrollRect::Grid() const {
    return content ? content->Owner()->Get<engine::GridGroup>() : nullptr;
}

void CScrollRect::SetHorizontal(bool scrolls) {
    m_Horizontal = scrolls;
    SetContentSizeFitter();
}

void CScrollRect::SetVertical(bool scrolls) {
    m_Vertical = scrolls;
    SetContentSizeFitter();
}

// Along an axis that scrolls the content is as long as its rows; along another it follows its anchors.
void CScrollRect::SetContentSizeFitter() {
    ContentSizeFitter* fitter = Fitter();
    if (!fitter) return;
    fitter->fitsWidth = m_Horizontal;
    fitter->fitsHeight = m_Vertical;
    if (!Grid() || (m_Horizontal && m_Vertical)) return;
    engine::LayoutPass::BringUpToDate();
    content->SetOffsets({}, {});
    // That has taken the size from a frozen layout, too.
    if (!fitter->IsEnabled()) Reposition();
}

void CScrollRect::FrameStep(float) {
    UpdateElement();
    // For whoever designs a screen.
    if (engine::Input::WentUp(engine::Input::Key::A) && !engine::Input::IsTyping()) Reposition();
}

void CScrollRect::UpdateElement() {
    const engine::GridGroup* grid = Grid();
    if (!disableOutside) {
        if (grid && !grid->IsEnabled()) LayOutAll();
        return SetLayoutEnabled(true);
    }
    if (!camera || !grid) return;
    // The rows keep the places that they have now, whichever of them are shown.
    if (grid->IsEnabled()) LayOutAll();
    SetLayoutEnabled(false);
    const engine::Rect shown = SizedMask().OnCanvas();
    for (engine::SceneObject* row : content->Owner()->Children()) {
        const engine::Vector3 point = camera->ToScreen(row->Position());
        row->SetActive(shown.Contains({point.x, point.y}));
    }
}

void CScrollRect::Reposition() {
    if (!Fitter()) return;
    LayOutAll();
    SetLayoutEnabled(!disableOutside);
}

void CScrollRect::SetLayoutEnabled(bool enabled) {
    if (ContentSizeFitter* fitter = Fitter()) fitter->SetEnabled(enabled);
    if (engine::GridGroup* grid = Grid()) grid->SetEnabled(enabled);
}

void CScrollRect::LayOutAll() {
    SetLayoutEnabled(true);
    for (engine::SceneObject* row : content->Owner()->Children()) row->SetActive(true);
    if (ContentSizeFitter* fitter = Fitter()) fitter->Fit();
    engine::LayoutPass::Request(*content->Owner());
    engine::LayoutPass::BringUpToDate();
}

engine::Rectangle& CScrollRect::SizedMask() {
    if (!viewRectMask) return View();
    engine::Rectangle& mask = *viewRectMask;
    const engine::Vector2 missing = Grid()->CellSize() - (mask.UpperOffset() - mask.LowerOffset());
    if (std::abs(missing.x) + std::abs(missing.y) > LeastResize) {
        mask.SetAnchoredPosition(mask.AnchoredPosition());  // so that it grows around its pivot
        mask.SetSize(mask.Size() + missing);
    }
    return mask;
}
