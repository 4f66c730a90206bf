#pragma once

#include "engine/Math.h"

#include <optional>

namespace engine {

class SceneObject;

// The part of a list's content that its rows can be seen in. All others are neither drawn nor met by the
// pointer, so that a long list costs little more than a short one.
class ListWindow {
public:
    // An object that is no such content hides none of its children.
    explicit ListWindow(const SceneObject& content);

    bool Hides(const SceneObject& row) const;

private:
    std::optional<Rect> mSeen;  // measured from the content's pivot
};

}  // namespace engine
