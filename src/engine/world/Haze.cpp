/*
 * Makes the picture tremble in an upright rectangle that stands on its shown place, sized by the
 * camera's scale at that depth and as strong as the nearest particle system is now.
 */
#include "engine/world/Haze.h"

#include "engine/Frame.h"
#include "engine/drawing/Painter.h"
#include "engine/scene/ComponentClass.h"
#include "engine/world/Camera.h"
#include "engine/world/ParticleSystem.h"

namespace engine {

void Haze::Paint(Painter& painter, const Camera& camera) const {
    constexpr float WavesPerSecond = 2;
    const Vector3 foot = ToUprightPicture(camera, ShownPlace());
    if (foot.z <= 0) return;
    const float scale = camera.PixelsPerUnit(foot.z);
    const Vector2 size = Vector2{width, height} * scale;
    const ParticleSystem* system = ParticleSystem::Nearest(*Owner());
    // Only the fraction of a wave is handed on: after 1.3 seconds, 2.6 waves give a phase of 0.6.
    const auto phase = static_cast<float>(std::fmod(Frame::Time() * WavesPerSecond, 1.0));
    painter.Tremble({foot.x - size.x / 2, foot.y, size.x, size.y},
                    strength * (system ? system->Strength() : 1), phase);
}

void Haze::Describe(ClassTable<Haze>& table) {
    table.Field("Width", &Haze::width).Field("Height", &Haze::height).Field("Strength", &Haze::strength);
}

}  // namespace engine
