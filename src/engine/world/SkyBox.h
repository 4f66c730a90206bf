#pragma once

namespace engine {

class Material;
class Painter;

// While there is a sky box, cameras that clear to the sky show it in place of their landscape: a fade from
// the material's "_Top" over "_Horizon" to "_Bottom". None takes it away.
void SetSkyBox(Material* material);
const Material* SkyBox();
// False when there is none.
bool PaintSkyBox(Painter& painter);

}  // namespace engine
