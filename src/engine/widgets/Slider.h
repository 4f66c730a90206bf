#pragma once

#include "engine/Event.h"
#include "engine/widgets/Pointer.h"
#include "engine/widgets/Widget.h"

namespace engine {

class Image;

// A bar that shows a value, or lets the player choose one.
class Slider : public Widget, public PointerListener, public DragListener {
public:
    // Raised when the value changes, whoever changes it.
    Event<float> onChange;

    float minimum = 0;
    float maximum = 1;
    bool wholeNumbers = false;
    // Whether the player can move it.
    bool interactable = false;
    // The layer that shows the value. Without one the slider looks for an image named "Fill" below it, and
    // paints the value itself when there is none.
    Ref<Image> fill;
    Color color;

    float Value() const { return mValue; }
    void SetValue(float value);

    void Paint(Painter& painter, const Rect& place) override;
    bool Listens() const override { return interactable && IsActiveNow(); }
    bool CanBeDragged() const override { return Listens(); }
    void PointerPressed(const PointerEvent& event) override { Follow(event.position); }
    void Dragged(const PointerEvent& event) override { Follow(event.position); }

    static void Describe(ClassTable<Slider>& table);

protected:
    void Started() override;

private:
    // The value's place between the ends, 0 to 1.
    float Share() const;
    void Follow(Vector2 pointer);
    void ShowValue();

    float mValue = 0;
};

}  // namespace engine
