/*
 * Holds one sky material for the whole program and paints it as two gradients that meet in one
 * colour at the horizon. Setting null drops the holder, after which painting draws nothing and
 * returns false.
 */
#include "engine/world/SkyBox.h"

#include "engine/Singleton.h"
#include "engine/device/Input.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/Painter.h"

namespace engine {

namespace {

constexpr float HorizonHeight = 0.4f;  // as a share of the screen's

struct Sky : Singleton<Sky> {
    Ref<Material> box;
};

}  // namespace

void SetSkyBox(Material* material) {
    if (material) {
        Sky::Instance()->box = material;
    } else {
        Sky::Drop();
    }
}

const Material* SkyBox() { return Sky::Existing() ? Sky::Existing()->box.Get() : nullptr; }

bool PaintSkyBox(Painter& painter) {
    const Material* box = SkyBox();
    if (!box) return false;
    const Vector2 screen = Input::ScreenSize();
    // Both boxes use this rounded edge and so meet without a seam: at a height of 1080 it is 432.
    const float horizon = std::round(screen.y * HorizonHeight);
    const Color glow = box->GetColor("_Horizon");
    painter.Box({0, horizon, screen.x, screen.y - horizon}, {.top = box->GetColor("_Top"), .bottom = glow});
    painter.Box({0, 0, screen.x, horizon}, {.top = glow, .bottom = box->GetColor("_Bottom")});
    return true;
}

}  // namespace engine
