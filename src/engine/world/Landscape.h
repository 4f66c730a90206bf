#pragma once

namespace engine {

class Camera;
class Painter;

// A sky, two rows of hills and a lit ground, as the camera sees them.
void PaintLandscape(Painter& painter, const Camera& camera);

}  // namespace engine
