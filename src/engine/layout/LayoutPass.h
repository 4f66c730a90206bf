#pragma once

namespace engine {

class SceneObject;

// When interface objects get their places: at the end of a frame in which something asked for it, or as soon
// as somebody wants to know a size. While nothing asks, nothing is measured.
//
// Layout groups report what they need, then templates are laid out by their words, then the groups place
// their children; all again when somebody asked for more meanwhile.
class LayoutPass {
public:
    // Its text or its children changed, so it and its parents may need another size.
    static void Request(const SceneObject& object);
    static void BringUpToDate();

private:
    static void Finish(const SceneObject& object);
};

}  // namespace engine
