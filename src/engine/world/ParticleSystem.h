#pragma once

#include "engine/Math.h"
#include "engine/world/WorldShape.h"

#include <string>
#include <vector>

namespace engine {

// Small things that fly about: sparks, smoke, leaves. Each is a dot or a drawing that fades away.
class ParticleSystem : public WorldShape {
public:
    // How new particles begin; the ones that fly keep what they have.
    float startSize = 6;
    float startRotation = 0;    // in radians, clockwise
    bool staysUpright = false;  // whatever the rotation says
    Color startColor;
    float startSpeed = 40;
    float lifetime = 1;
    float gravity = 0;
    float bounce = 0;     // the share of its speed with which it leaps off the ground; else it falls through
    float spread = 0;     // the radius of the ground from which they rise
    std::string drawing;  // what is 30 wide in it has the start size; a dot without one
    std::string inks;     // of the drawings at and below it; without any, those of the system above it

    bool loop = true;
    float duration = 1;  // of one round, in which it sends them out
    float perSecond = 20;
    int burst = 0;  // at the beginning of each round
    bool playsByItself = true;
    bool emits = true;  // whether new ones come
    bool visible = true;
    bool keepsPlace = false;  // whatever the crowd does around it
    float ending = 0;         // the seconds in which its drawings fade once it sends out no more

    // With all systems below it.
    void Play();
    // Sends no more; those that fly fly on.
    void Stop();
    // Takes them away at once.
    void Clear();
    // Until the last particle has gone.
    bool IsPlaying() const { return mPlaying || !mParticles.empty(); }

    // The one at or above an object, or none.
    static const ParticleSystem* Nearest(const SceneObject& object);
    std::string_view Inks() const;
    // How strongly what belongs to it shows: fully while it loops, else less and less as its round ends.
    float Strength() const;

    void Paint(Painter& painter, const Camera& camera) const override;
    static void Describe(ClassTable<ParticleSystem>& table);

protected:
    void Enabled() override;
    void FrameStep(float seconds) override;
    void Disabled() override;

private:
    struct Particle {
        Vector3 position, velocity;
        Color color;
        float size, rotation, age, lifetime;
    };

    void Begin();
    void Emit(int count);
    void Advance(float seconds);

    std::vector<Particle> mParticles;
    bool mPlaying = false;
    float mTime = 0;
    float mOwed = 0;    // the part of the next particle that is due
    float mSilent = 0;  // the seconds since it has sent out any
};

}  // namespace engine
