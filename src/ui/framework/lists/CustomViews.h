#pragma once

#include "engine/scene/Bound.h"

#include <vector>

// Three holders of pooled items that size themselves to them, for lists within one scrolled area.

namespace engine {
class GridGroup;
class Rectangle;
class ScrollRect;
}  // namespace engine

// What they share. Items without a rectangle are ignored; removed ones go back to the pool.
class CustomView : public engine::Component {
public:
    int Count() const { return static_cast<int>(m_lsItemObject.size()); }
    // None beyond the last.
    engine::SceneObject* Item(int index) const;
    void Add(engine::SceneObject* item) { Insert(item, Count()); }
    void AddFirst(engine::SceneObject* item) { Insert(item, 0); }
    void AddLast(engine::SceneObject* item) { Add(item); }
    void Remove(engine::SceneObject* item);
    void RemoveAt(int index) { Remove(Item(index)); }
    void RemoveAll();
    virtual void Reposition() = 0;

protected:
    using Items = std::vector<engine::Bound<>>;

    // The parent of the items.
    virtual engine::SceneObject* Container() const { return Owner(); }

    Items m_lsItemObject;

private:
    void Insert(engine::SceneObject* item, int index);
};

// Beside a GridGroup: as high as its rows, and hanging from its parent's origin.
class CUxCustomGridView : public CustomView {
public:
    engine::Bound<engine::GridGroup> GridLayoutGroup() const;
    void SetConstraint(int value);
    void Reposition() override;

private:
    int CountRows() const;
};

// Stacks those of its items that are shown, from the top.
class CUxCustomPanel : public CustomView {
public:
    // One that stands above the others, keeps its parent and is never removed.
    void AddFixed(engine::SceneObject* item);
    void Reposition() override;

private:
    Items m_lsFixedItemObject;
};

// Beside a ScrollRect: stacks all its items in the content.
class CUxCustomScrollView : public CustomView {
public:
    void Reposition() override;
    void BackToTop();
    void GoToBottom();
    // Scrolls until that item lies in the frame "Focus" of the viewport.
    void SetFocus(engine::SceneObject* goFocus) { m_pFocusItem = goFocus; }

protected:
    void Created() override;
    void FrameStep(float seconds) override;
    engine::SceneObject* Container() const override { return m_pContent; }

private:
    engine::Bound<engine::ScrollRect> m_pScrollRect;
    engine::Bound<> m_pContent, m_pFocusItem;
    engine::Bound<engine::Rectangle> m_pFocus;
};
