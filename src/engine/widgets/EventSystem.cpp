#include "engine/widgets/EventSystem.h"

#include "engine/Guard.h"
#include "engine/device/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Rectangle.h"
#include "engine/widgets/Scrolling.h"

#include <algorithm>

namespace engine {

namespace {

constexpr float UsualDragThreshold = 20;

struct PointerState {
    float dragThreshold = UsualDragThreshold;
    Vector2 position{-1, -1};
    Vector2 pressedAt;
    Ref<SceneObject> under;    // the topmost object that the pointer meets
    Ref<SceneObject> entered;  // the listener that it belongs to
    Ref<SceneObject> pressed;
    Ref<SceneObject> dragged;  // who would take a drag, or does
    bool dragging = false;
    bool clickable = false;
};
PointerState pointer;
std::function<bool(const SceneObject& listener)> guard;

// The object itself, or the nearest one above it.
SceneObject* FindUpwards(SceneObject* from, bool (*wanted)(const Rectangle::Parts& parts)) {
    for (SceneObject* at = from; at; at = at->Parent()) {
        if (wanted(Rectangle::PartsOf(*at))) return at;
    }
    return nullptr;
}

bool Listens(const Rectangle::Parts& parts) {
    return std::any_of(parts.listeners.begin(), parts.listeners.end(),
                       [](const auto* one) { return one->Listens(); });
}

bool Drags(const Rectangle::Parts& parts) {
    return std::any_of(parts.draggables.begin(), parts.draggables.end(),
                       [](const auto* one) { return one->CanBeDragged(); });
}

PointerEvent Describe(const Ref<SceneObject>& pressed) {
    return {pressed, pointer.entered, pointer.position, pointer.dragging};
}

// Calls every component of the object that has the interface. Handlers may hide or destroy whatever they
// like.
template <class Listener, class Call>
void Tell(const Ref<SceneObject>& object, Call call) {
    if (!object) return;
    std::vector<Ref<Component>> listeners;
    for (const auto& component : object->Components()) {
        if (dynamic_cast<Listener*>(component.get())) listeners.push_back(component.get());
    }
    const PointerEvent event = Describe(object);
    for (const Ref<Component>& listener : listeners) {
        if (!listener || !listener->IsActiveNow()) continue;
        Guarded(listener->Owner()->Name(), [&] { call(dynamic_cast<Listener&>(*listener), event); });
    }
}

void TellAll(const Ref<SceneObject>& object, void (PointerListener::*call)(const PointerEvent&)) {
    Tell<PointerListener>(
        object, [&](PointerListener& listener, const PointerEvent& event) { (listener.*call)(event); });
}

void TellAll(const Ref<SceneObject>& object, void (DragListener::*call)(const PointerEvent&)) {
    Tell<DragListener>(object,
                       [&](DragListener& listener, const PointerEvent& event) { (listener.*call)(event); });
}

void Enter(SceneObject* listener) {
    if (pointer.entered == listener) return;
    const Ref<SceneObject> left = std::exchange(pointer.entered, listener);
    TellAll(left, &PointerListener::PointerLeft);
    TellAll(pointer.entered, &PointerListener::PointerEntered);
}

bool Hears(const Ref<SceneObject>& listener) { return listener && (!guard || guard(*listener)); }

void Press() {
    pointer.pressedAt = pointer.position;
    pointer.pressed = Hears(pointer.entered) ? pointer.entered : nullptr;
    pointer.dragged = FindUpwards(pointer.under.Get(), Drags);
    pointer.dragging = false;
    pointer.clickable = true;
    Tell<ScrollListener>(pointer.dragged, [](ScrollListener& list, const PointerEvent&) { list.Touched(); });
    TellAll(pointer.pressed, &PointerListener::PointerPressed);
}

void Drag() {
    if (!pointer.dragged) return;
    if (!pointer.dragging) {
        const Vector2 way = pointer.position - pointer.pressedAt;
        if (std::hypot(way.x, way.y) < pointer.dragThreshold) return;
        pointer.dragging = true;
        pointer.clickable = false;
        // Who is pulled along by another, as a button in a list, is let go.
        if (pointer.pressed != pointer.dragged) {
            TellAll(std::exchange(pointer.pressed, nullptr), &PointerListener::PointerReleased);
        }
        TellAll(pointer.dragged, &DragListener::DragBegan);
    }
    TellAll(pointer.dragged, &DragListener::Dragged);
}

void Release() {
    const Ref<SceneObject> pressed = std::exchange(pointer.pressed, nullptr);
    const Ref<SceneObject> dragged = std::exchange(pointer.dragged, nullptr);
    const bool clicks = pointer.clickable && pointer.entered == pressed && Hears(pressed);
    TellAll(pressed, &PointerListener::PointerReleased);
    if (clicks) TellAll(pressed, &PointerListener::PointerClicked);
    if (pointer.dragging) TellAll(dragged, &DragListener::DragEnded);
    pointer.dragging = false;
}

void Scroll(float steps) {
    for (SceneObject* at = pointer.under.Get(); at; at = at->Parent()) {
        if (auto* list = at->Get<ScrollListener>()) return list->Wheeled({0, steps});
    }
}

}  // namespace

void EventSystem::Run(float seconds) {
    const bool went = Input::PointerWentDown() || Input::PointerWentUp();
    const bool moved = pointer.position != Input::PointerPosition();
    if (!went && !moved && !Input::PointerHeld() && Input::Wheel() == 0) return;
    pointer.position = Input::PointerPosition();
    pointer.under = HitTest(pointer.position);
    Enter(FindUpwards(pointer.under.Get(), Listens));
    if (Input::PointerWentDown()) Press();
    if (Input::PointerHeld() || Input::PointerWentUp()) Drag();
    if (Input::PointerHeld() && !Input::PointerWentDown()) {
        Tell<PointerListener>(pointer.pressed, [&](PointerListener& listener, const PointerEvent& event) {
            listener.PointerHeld(event, seconds);
        });
    }
    if (Input::PointerWentUp()) Release();
    if (Input::Wheel() != 0) Scroll(Input::Wheel());
}

bool EventSystem::IsPointerOverInterface() { return HitTest(Input::PointerPosition()) != nullptr; }

SceneObject* EventSystem::WhoHearsTapOn(const SceneObject& object) {
    SceneObject* listener = FindUpwards(HitTest(object.Rect()->OnCanvas().Center()), Listens);
    const bool belongsToIt = listener && (listener->IsWithin(object) || object.IsWithin(*listener));
    return belongsToIt ? listener : nullptr;
}

float EventSystem::DragThreshold() { return pointer.dragThreshold; }
void EventSystem::SetDragThreshold(float distance) { pointer.dragThreshold = distance; }

void EventSystem::SetGuard(std::function<bool(const SceneObject& listener)> hears) {
    guard = std::move(hears);
}

void EventSystem::Reset() {
    pointer = PointerState();
    guard = nullptr;
}

}  // namespace engine
