#pragma once

#include "engine/Event.h"
#include "engine/widgets/Pointer.h"
#include "engine/widgets/Widget.h"

namespace engine {

// Shows which part of something is seen, and lets the player pull it. 0 is the left or lower end.
class ScrollBar : public Widget, public PointerListener, public DragListener {
public:
    // Raised when the value changes, whoever changes it.
    Event<float> onChange;
    bool vertical = true;

    float Value() const { return mValue; }
    void SetValue(float value) { Show(value, mSize); }
    // The seen part of the whole, 0 to 1.
    float Size() const { return mSize; }
    void SetSize(float size) { Show(mValue, size); }
    void Show(float value, float size);

    void Paint(Painter& painter, const Rect& place) override;
    void PointerPressed(const PointerEvent& event) override { Follow(event.position); }
    void Dragged(const PointerEvent& event) override { Follow(event.position); }

    static void Describe(ClassTable<ScrollBar>& table);

private:
    void Follow(Vector2 pointer);

    float mValue = 0;
    float mSize = 1;
};

}  // namespace engine
