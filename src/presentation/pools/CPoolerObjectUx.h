#pragma once

#include "presentation/pools/CPoolerObject.h"

// A pooled piece of the interface: a row, a cell, a bar, a floating text.
class CPoolerObjectUx : public CPoolerObject {
protected:
    // Hangs it below the object "Pooler" of a canvas; it stays where it is when there is none.
    void MoveToCanvas(std::string_view canvas);
    // The viewport point at which a point above a fighter is drawn.
    static engine::Vector3 ViewportAbove(const engine::Camera& eye, engine::Vector3 point);
    // Whether a viewport point lies on the screen, or just beside it.
    static bool IsInView(engine::Vector3 viewport);
};
