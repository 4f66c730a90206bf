#include "engine/widgets/Canvas.h"

#include "engine/device/Input.h"
#include "engine/drawing/Grading.h"
#include "engine/drawing/Painter.h"
#include "engine/layout/Layout.h"
#include "engine/layout/LayoutPass.h"
#include "engine/scene/ComponentClass.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/ListWindow.h"
#include "engine/widgets/Rectangle.h"
#include "engine/widgets/Widget.h"
#include "engine/world/WorldShape.h"

#include <algorithm>

namespace engine {

namespace {

// Of what stands on a button that looks grey. The button itself is as solid as any other.
constexpr float GrayOpacity = 0.7f;

std::vector<Canvas*> allCanvases;

void PaintBelow(Painter& painter, const SceneObject& object, Vector2 pivot);

void PaintParts(Painter& painter, const SceneObject& object, Vector2 pivot) {
    const Rectangle* rectangle = object.Rect();
    if (!rectangle) {
        const auto* shape = object.Get<WorldShape>();
        if (shape && shape->IsEnabled()) shape->PaintOnCanvas(painter, pivot);
        return PaintBelow(painter, object, pivot);
    }
    const Rect around = rectangle->AroundPivot();
    const Rect place{pivot.x + around.x, pivot.y + around.y, around.width, around.height};
    const Rectangle::Parts& parts = rectangle->GetParts();
    for (Widget* widget : parts.widgets) {
        if (widget->IsEnabled()) widget->Paint(painter, place);
    }
    const bool isFainter = parts.button && parts.button->gray;
    if (rectangle->clips) painter.PushClip(place);
    if (isFainter) painter.PushOpacity(GrayOpacity);
    PaintBelow(painter, object, pivot);
    if (isFainter) painter.PopOpacity();
    if (rectangle->clips) painter.PopClip();
    for (Widget* widget : parts.widgets) {
        if (widget->IsEnabled()) widget->PaintOver(painter, place);
    }
}

// `origin` is the place of the parent's pivot.
void PaintObject(Painter& painter, const SceneObject& object, Vector2 origin) {
    if (!object.IsActive()) return;
    const Rectangle::Parts& parts = Rectangle::PartsOf(object);
    const bool gray = parts.button && parts.button->gray;
    const CanvasGroup* group = parts.canvasGroup;
    const float opacity = group && group->IsEnabled() ? group->opacity : 1;
    if (opacity <= 0) return;
    const bool turned = object.LocalScale() != Vector3::One() || object.LocalRotation() != Quaternion();
    const Vector3 local = object.LocalPosition();
    const Vector2 pivot = origin + Vector2{local.x, local.y};

    if (opacity < 1) painter.PushOpacity(opacity);
    if (gray) painter.PushGrading(Grading::Gray());
    if (turned) {
        const Vector3 scale = object.LocalScale();
        painter.PushTurn(pivot, ToEuler(object.LocalRotation()).z, {scale.x, scale.y});
    }
    PaintParts(painter, object, pivot);
    if (turned) painter.PopTurn();
    if (gray) painter.PopGrading();
    if (opacity < 1) painter.PopOpacity();
}

void PaintBelow(Painter& painter, const SceneObject& object, Vector2 pivot) {
    const ListWindow window(object);
    for (const SceneObject* child : Layout::Drawn(object)) {
        if (!window.Hides(*child)) PaintObject(painter, *child, pivot);
    }
}

}  // namespace

std::vector<Canvas*> Canvas::InOrder() {
    std::vector<Canvas*> canvases = allCanvases;
    std::erase_if(canvases, [](const Canvas* canvas) { return !canvas->IsActiveNow(); });
    std::stable_sort(canvases.begin(), canvases.end(),
                     [](const Canvas* a, const Canvas* b) { return a->order < b->order; });
    return canvases;
}

void Canvas::PaintAll(Painter& painter) {
    LayoutPass::BringUpToDate();
    for (const Canvas* canvas : InOrder()) {
        const SceneObject* parent = canvas->Owner()->Parent();
        const Vector3 origin = parent ? parent->Position() : Vector3();
        PaintObject(painter, *canvas->Owner(), {origin.x, origin.y});
    }
    PaintOverInterface(painter);
}

void Canvas::Created() {
    Owner()->GetOrAdd<Rectangle>();
    allCanvases.push_back(this);
    FitScreen();
}

void Canvas::FrameStep(float) { FitScreen(); }

void Canvas::Destroyed() { std::erase(allCanvases, this); }

void Canvas::FitScreen() {
    const Vector2 screen = Input::ScreenSize();
    if (screen == mFitted) return;
    mFitted = screen;
    Rectangle& rectangle = *Owner()->Rect();
    rectangle.SetSize(screen);
    Owner()->SetLocalPosition({screen.x * rectangle.Pivot().x, screen.y * rectangle.Pivot().y, 0});
}

void Canvas::Describe(ClassTable<Canvas>& table) { table.Field("Order", &Canvas::order); }

}  // namespace engine
