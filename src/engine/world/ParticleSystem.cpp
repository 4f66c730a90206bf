/*
 * Sends out particles, moves them and paints them fading. Play, Stop and Clear reach all systems
 * that the tree yields from the object down. While a system plays, each frame first advances its
 * round, which may add particles, then moves every particle and last removes those whose life is
 * over; without playing, the ones in flight still go on. Other shapes climb the tree with Nearest
 * to borrow the inks and the strength of a system.
 */
#include "engine/world/ParticleSystem.h"

#include "engine/Numbers.h"
#include "engine/Random.h"
#include "engine/art/Drawing.h"
#include "engine/drawing/Painter.h"
#include "engine/scene/ComponentClass.h"
#include "engine/world/Camera.h"

#include <numbers>

namespace engine {

namespace {

constexpr size_t MostParticles = 400;
constexpr float DrawingWidth = 30;
// Of a round, and of the life of a particle.
constexpr float FadingShare = 0.4f;

// Full for the first 60 percent of the time, then falling evenly to 0: at age 0.8 of 1 it is 0.2 /
// 0.4 = 0.5.
float Fading(float age, float lifetime) { return std::clamp((1 - age / lifetime) / FadingShare, 0.0f, 1.0f); }

}  // namespace

void ParticleSystem::Play() {
    for (auto* system : Owner()->GetAllBelow<ParticleSystem>()) system->Begin();
}

void ParticleSystem::Begin() {
    mPlaying = true;
    // Particles from an earlier round stay in flight; only the clock and the part owed start
    // afresh.
    mTime = mOwed = 0;
    if (emits) Emit(burst);
}

void ParticleSystem::Stop() {
    for (auto* system : Owner()->GetAllBelow<ParticleSystem>()) system->mPlaying = false;
}

void ParticleSystem::Clear() {
    for (auto* system : Owner()->GetAllBelow<ParticleSystem>()) system->mParticles.clear();
}

const ParticleSystem* ParticleSystem::Nearest(const SceneObject& object) {
    if (const auto* own = object.Get<ParticleSystem>()) return own;
    return object.Parent() ? Nearest(*object.Parent()) : nullptr;
}

std::string_view ParticleSystem::Inks() const {
    // Own inks win. Without them the search starts at the parent, since starting here would find
    // this system again, and goes on from system to system.
    const ParticleSystem* above = inks.empty() && Owner()->Parent() ? Nearest(*Owner()->Parent()) : nullptr;
    return above ? above->Inks() : inks;
}

float ParticleSystem::Strength() const {
    // This comes first because the next line would cut a system that no longer emits straight to
    // 0. After 0.5 silent seconds with an ending of 2, it is still at 0.75.
    if (visible && !emits && ending > 0) return std::max(1 - mSilent / ending, 0.0f);
    if (!mPlaying || !emits || !visible) return 0;
    return loop ? 1 : Fading(mTime, duration);
}

void ParticleSystem::Enabled() {
    if (playsByItself) Begin();
}

void ParticleSystem::Disabled() {
    mPlaying = false;
    mParticles.clear();
}

void ParticleSystem::Emit(int count) {
    if (count <= 0) return;
    const Vector3 from = Owner()->Position();
    const float scale = Owner()->WorldScale().x;
    // At the limit the rest of the count is dropped, not made up for later.
    for (int i = 0; i < count && mParticles.size() < MostParticles; ++i) {
        const float around = Random(0.0f, 2 * std::numbers::pi_v<float>), up = Random(0.2f, 1.0f);
        const Vector3 direction = Normalized({std::cos(around), up * 2, std::sin(around)});
        // The square root spreads them evenly over the disc; a plain random radius would crowd
        // them in the middle.
        const Vector3 aside = Vector3{std::cos(around), 0, std::sin(around)} * std::sqrt(Random(0.0f, 1.0f));
        // The lower limit on the lifetime keeps Fading from dividing by zero.
        mParticles.push_back({.position = from + aside * (spread * scale),
                              .velocity = direction * (startSpeed * scale * Random(0.6f, 1.0f)),
                              .color = startColor,
                              .size = startSize * scale,
                              .rotation = staysUpright ? 0 : startRotation,
                              .age = 0,
                              .lifetime = std::max(lifetime, 0.01f) * Random(0.7f, 1.0f)});
    }
}

void ParticleSystem::Advance(float seconds) {
    mTime += seconds;
    if (mTime >= duration) {
        if (!loop) {
            mPlaying = false;
            return;
        }
        // The time beyond the end carries over, so a round of 1 second that reaches 1.02 goes on
        // at 0.02. A step longer than several rounds still sends out one burst.
        mTime = duration > 0 ? std::fmod(mTime, duration) : 0;
        if (emits) Emit(burst);
    }
    if (!emits) return;
    // Fractions are saved up between frames. At 20 per second and steps of 0.016, each adds 0.32;
    // the fourth makes 1.28, so one particle is due and 0.28 stays owed.
    mOwed += perSecond * seconds;
    const int due = Floor(mOwed);
    mOwed -= static_cast<float>(due);
    Emit(due);
}

void ParticleSystem::FrameStep(float seconds) {
    if (mPlaying) Advance(seconds);
    mSilent = emits ? 0 : mSilent + seconds;
    for (Particle& particle : mParticles) {
        particle.age += seconds;
        particle.velocity.y -= gravity * seconds;
        particle.position += particle.velocity * seconds;
        // One that already rises is left alone, or its speed would be turned down again while it
        // is still below the ground. A fall at 50 with a bounce of 0.4 becomes a rise at 20, and
        // the sideways speed shrinks by the same share.
        if (bounce <= 0 || particle.position.y > 0 || particle.velocity.y > 0) continue;
        particle.position.y = 0;
        particle.velocity = Vector3{particle.velocity.x, -particle.velocity.y, particle.velocity.z} * bounce;
    }
    std::erase_if(mParticles, [](const Particle& particle) { return particle.age >= particle.lifetime; });
}

void ParticleSystem::Paint(Painter& painter, const Camera& camera) const {
    if (!visible || mParticles.empty()) return;
    const Inking inking = InkingOf(Inks());
    for (const Particle& particle : mParticles) {
        const Vector3 at = ToUprightPicture(camera, particle.position + Shift());
        if (at.z <= 0 && !camera.interface) continue;
        // A few sizes and one colour, so that all particles share their images.
        const float size = SteppedSize(camera.PixelsPerUnit(at.z) * particle.size);
        const Color color = particle.color.WithAlpha(1);
        painter.PushOpacity(particle.color.a * Fading(particle.age, particle.lifetime));
        if (drawing.empty()) {
            const float whole = std::round(size);
            painter.Box({at.x - whole / 2, at.y - whole / 2, whole, whole},
                        {.top = color, .bottom = color, .corner = whole / 2});
        } else {
            PaintDrawing(painter, drawing, inking, {at.x, at.y}, size / DrawingWidth,
                         particle.rotation * 180 / std::numbers::pi_v<float>);
        }
        painter.PopOpacity();
    }
}

void ParticleSystem::Describe(ClassTable<ParticleSystem>& table) {
    table.Field("StartSize", &ParticleSystem::startSize)
        .Field("StaysUpright", &ParticleSystem::staysUpright)
        .Field("StartColor", &ParticleSystem::startColor)
        .Field("StartSpeed", &ParticleSystem::startSpeed)
        .Field("Lifetime", &ParticleSystem::lifetime)
        .Field("Gravity", &ParticleSystem::gravity)
        .Field("Bounce", &ParticleSystem::bounce)
        .Field("Spread", &ParticleSystem::spread)
        .Field("Drawing", &ParticleSystem::drawing)
        .Field("Inks", &ParticleSystem::inks)
        .Field("Loop", &ParticleSystem::loop)
        .Field("Duration", &ParticleSystem::duration)
        .Field("PerSecond", &ParticleSystem::perSecond)
        .Field("Burst", &ParticleSystem::burst)
        .Field("Ending", &ParticleSystem::ending)
        .Field("PlaysByItself", &ParticleSystem::playsByItself);
}

}  // namespace engine
