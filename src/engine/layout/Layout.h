#pragma once

#include "engine/Math.h"

#include <memory>
#include <span>
#include <vector>

namespace engine {

class Rectangle;
class SceneObject;
struct LayoutItem;
struct Words;

// Gives interface objects their sizes and places by the words of their templates; content/README.md tells
// authors the rules. Only what has changed is measured and placed again.
class Layout {
public:
    // How an object is to lie. Objects without words are containers.
    static void SetWords(SceneObject& object, const Words& words);
    // In which layout box of its parent an object lies, and after how many others it was written.
    static void SetPlace(SceneObject& object, SceneObject* box, int order);

    // The children of an object and its layout boxes, in the order in which they are drawn.
    static std::span<SceneObject* const> Drawn(const SceneObject& object);

    // Whether nothing that happens in it can move what lies around it.
    static bool IsSelfContained(const Rectangle& rectangle);
    // Whether it lies over its siblings, which keep their places when it is shown or hidden.
    static bool LiesOverSiblings(const SceneObject& object);
    // Something in it changed.
    static void Forget(Rectangle& rectangle);
    // It left its parent.
    static void ForgetPlace(Rectangle& rectangle);
    // Places everything in an object that has no interface object above it.
    static void Place(SceneObject& top);

private:
    static LayoutItem& ItemOf(const SceneObject& object);
    static std::vector<SceneObject*> AsWritten(const SceneObject& owner);
    static void Join(const SceneObject& object, LayoutItem& around);
    static void Refresh(const SceneObject& owner);
    static void ArrangeInside(SceneObject& object);
    static void ArrangeContent(LayoutItem& container, Vector2 size, Vector2 corner, float scale);
    static void PlaceOnTop(LayoutItem& item, const LayoutItem& container, Vector2 size, Vector2 corner,
                           float scale);
    static void Put(LayoutItem& item, Rect place, float scale);
    static void MatchNeighbours(std::vector<LayoutItem*> items);
    static void Match(std::span<LayoutItem* const> neighbours);
    static void ArrangeAgain(const LayoutItem& item);
};

}  // namespace engine
