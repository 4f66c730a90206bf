#pragma once

namespace engine {

class SceneObject;

// When interface objects get their places: before they are painted, or as soon as somebody wants to know a
// size or a place. While nothing changes, or nobody looks, nothing is measured.
//
// Layout groups report what they need, then templates are laid out by their words, then the groups place
// their children; all again when somebody asked for more meanwhile.
class LayoutPass {
public:
    // Its text or its size changed, so its parents have to make room for it anew.
    static void Request(const SceneObject& object);
    // Its children changed. That concerns its parents up to the first one whose size does not depend on it.
    static void RequestInside(const SceneObject& object);
    static void BringUpToDate();

private:
    static void Finish(const SceneObject& object);
};

}  // namespace engine
