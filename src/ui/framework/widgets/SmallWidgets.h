#pragma once

#include "engine/Enum.h"
#include "engine/scene/Bound.h"
#include "engine/widgets/Pointer.h"
#include "engine/widgets/Widget.h"

namespace engine {
class Rectangle;
}

// Lets its object be dragged, and sends it home afterwards, unless somebody has put it there already.
class CUxDraggable : public engine::Component, public engine::DragListener {
public:
    static inline engine::Ref<engine::SceneObject> isBeingDragged;  // none between drags

    engine::Ref<engine::SceneObject> panelParent;  // where it lives meanwhile; else over the whole canvas

    void DragBegan(const engine::PointerEvent& event) override;
    void Dragged(const engine::PointerEvent& event) override;
    void DragEnded(const engine::PointerEvent& event) override;

    static void Describe(engine::ClassTable<CUxDraggable>& table);

private:
    engine::Ref<engine::SceneObject> startParent;
    engine::Vector3 startPosition;
};

// Hangs a drop-down panel right above or below its button.
class CUxPopupList : public engine::Component {
public:
    enum class PopupPosition { Top, Bottom };
    BOOST_DESCRIBE_NESTED_ENUM(PopupPosition, Top, Bottom)

    engine::Bound<engine::Rectangle> Panel, Button;
    PopupPosition Position = PopupPosition::Top;

    static void Describe(engine::ClassTable<CUxPopupList>& table);

protected:
    void Started() override;
};

// Takes taps and shows nothing.
class CUxRectBox : public engine::Widget {
public:
    void Paint(engine::Painter&, const engine::Rect&) override {}
};

// Turns its object round and round, also while the game stands still.
class CUxSpin : public engine::Component {
public:
    float Speed = 400;  // degrees a second

    static void Describe(engine::ClassTable<CUxSpin>& table);

protected:
    void FrameStep(float seconds) override;

private:
    float mDegrees = 0;
};

// Whenever its object is shown, it springs to its size: out of nothing, or like a stamp that lands. For small
// things only, because every size on the way is drawn anew.
class CUxPop : public engine::Component {
public:
    float From = 0.3f;  // the share of its size that it begins with

    static void Describe(engine::ClassTable<CUxPop>& table);

protected:
    void Enabled() override;

private:
    void Resize(float share);

    float mShare = 1;
};
