#include "engine/world/ParticleSystem.h"

#include "engine/ComponentClass.h"
#include "engine/Numbers.h"
#include "engine/Random.h"
#include "engine/drawing/Painter.h"
#include "engine/world/Camera.h"

#include <numbers>

namespace engine {

namespace {

constexpr size_t MostParticles = 400;

}  // namespace

void ParticleSystem::Play() {
    for (auto* system : Owner()->GetAllBelow<ParticleSystem>()) system->Begin();
}

void ParticleSystem::Begin() {
    mPlaying = true;
    mTime = 0;
    if (emits) Emit(burst);
}

void ParticleSystem::Stop() {
    for (auto* system : Owner()->GetAllBelow<ParticleSystem>()) system->mPlaying = false;
}

void ParticleSystem::Clear() {
    for (auto* system : Owner()->GetAllBelow<ParticleSystem>()) system->mParticles.clear();
}

void ParticleSystem::Enabled() {
    if (playsByItself) Begin();
}

void ParticleSystem::Disabled() {
    mPlaying = false;
    mParticles.clear();
}

void ParticleSystem::Emit(int count) {
    const Vector3 from = Owner()->Position();
    const float scale = Owner()->WorldScale().x;
    for (int i = 0; i < count && mParticles.size() < MostParticles; ++i) {
        const float around = Random(0.0f, 2 * std::numbers::pi_v<float>), up = Random(0.2f, 1.0f);
        const Vector3 direction = Normalized({std::cos(around), up * 2, std::sin(around)});
        mParticles.push_back({from, direction * (startSpeed * scale * Random(0.6f, 1.0f)), startColor,
                              startSize * scale, startRotation, 0,
                              std::max(lifetime, 0.01f) * Random(0.7f, 1.0f)});
    }
}

void ParticleSystem::Advance(float seconds) {
    mTime += seconds;
    if (mTime >= duration) {
        if (!loop) {
            mPlaying = false;
            return;
        }
        mTime = duration > 0 ? std::fmod(mTime, duration) : 0;
        if (emits) Emit(burst);
    }
    if (!emits) return;
    mOwed += perSecond * seconds;
    const int due = Floor(mOwed);
    mOwed -= static_cast<float>(due);
    Emit(due);
}

void ParticleSystem::FrameStep(float seconds) {
    if (mPlaying) Advance(seconds);
    for (Particle& particle : mParticles) {
        particle.age += seconds;
        particle.velocity.y -= gravity * seconds;
        particle.position += particle.velocity * seconds;
    }
    std::erase_if(mParticles, [](const Particle& particle) { return particle.age >= particle.lifetime; });
}

void ParticleSystem::Paint(Painter& painter, const Camera& camera) const {
    if (!visible) return;
    for (const Particle& particle : mParticles) {
        const Vector3 at = camera.ToScreen(particle.position);
        if (at.z <= 0) continue;
        const float fades = 1 - particle.age / particle.lifetime;
        // Whole sizes and one colour, so that all particles share a few images.
        const float size = std::round(camera.PixelsPerUnit(at.z) * particle.size);
        painter.PushOpacity(particle.color.a * fades);
        painter.PushTurn({at.x, at.y}, -particle.rotation * 180 / std::numbers::pi_v<float>, {1, 1});
        const Color color = particle.color.WithAlpha(1);
        if (!icon.empty()) {
            painter.Icon({at.x, at.y}, icon, size, color);
        } else {
            painter.Box({at.x - size / 2, at.y - size / 2, size, size},
                        {.top = color, .bottom = color, .corner = size / 2});
        }
        painter.PopTurn();
        painter.PopOpacity();
    }
}

void ParticleSystem::Describe(ClassTable<ParticleSystem>& table) {
    table.Field("StartSize", &ParticleSystem::startSize)
        .Field("StartRotation", &ParticleSystem::startRotation)
        .Field("StartColor", &ParticleSystem::startColor)
        .Field("StartSpeed", &ParticleSystem::startSpeed)
        .Field("Lifetime", &ParticleSystem::lifetime)
        .Field("Gravity", &ParticleSystem::gravity)
        .Field("Icon", &ParticleSystem::icon)
        .Field("Loop", &ParticleSystem::loop)
        .Field("Duration", &ParticleSystem::duration)
        .Field("PerSecond", &ParticleSystem::perSecond)
        .Field("Burst", &ParticleSystem::burst)
        .Field("PlaysByItself", &ParticleSystem::playsByItself)
        .Call("Play", &ParticleSystem::Play)
        .Call("Stop", &ParticleSystem::Stop);
}

}  // namespace engine
