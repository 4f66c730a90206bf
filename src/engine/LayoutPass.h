#pragma once

namespace engine {

class SceneObject;

// When interface objects get their places: at the end of a frame in which something asked for it, or as soon
// as somebody wants to know a size. While nothing asks, nothing is measured.
//
// A request marks the object's rectangle and those of all its parents as stale. The marks are taken away when
// every placer has run and no one asked again.
class LayoutPass {
public:
    // Its text or its children changed, so it and its parents may need another size.
    static void Request(const SceneObject& object);
    static void BringUpToDate();

    // Somebody who places objects, called with each topmost stale rectangle. Placers run in the order of
    // adding, and again when one of them has asked for more.
    using Placer = void (*)(SceneObject& top);
    static void AddPlacer(Placer placer);

private:
    static void Finish(const SceneObject& object);
};

}  // namespace engine
