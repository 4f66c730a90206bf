#pragma once

#include "battle/buffs/BuffTypes.h"
#include "battle/buffs/StatModifier.h"
#include "battle/entities/CStatusCounters.h"
#include "battle/entities/controller/ControllerTypes.h"
#include "battle/rules/ParticleRef.h"

#include <functional>

class CBuffBase;
namespace engine {
class AudioSource;
class SceneObject;
}  // namespace engine

// What a buff does to the battle. Each operation does something and remembers how to take it back; when the
// buff stops, all of it is taken back, once, in the order in which it was done.
//
// Every buff has `mEffects`. What comes and goes while the buff lasts gets a set of its own, which the buff
// undoes as often as it likes: `BuffEffects mWhileLow{*this};`
class BuffEffects : public engine::Object {
public:
    // How a particle leaves a character: when the last who showed it lets go, or with the first.
    enum class Leaving { Counted, AtOnce };
    // Whether a particle fades out when it goes back to its pool.
    enum class Fading { Yes, No };

    explicit BuffEffects(CBuffBase& buff);
    BuffEffects(const BuffEffects&) = delete;
    // When the battle is torn down the characters go too, so only what was taken from a pool is given back.
    ~BuffEffects();

    // Listens to an event or hooks a calculation, of any character. The handler takes the event's arguments,
    // or none: `On(Character().OnAttacked, &Thorns::HitBack)`.
    template <class... Args, class Buff, class... Taken>
    void On(engine::Event<Args...>& event, void (Buff::*handler)(Taken...));

    // The answer is for changing the amount later on.
    std::shared_ptr<StatModifier> Modify(CCharacter& character, VORN::EEntityDataFields stat, StatUnit unit,
                                         float amount, HealthFollows health = HealthFollows::No);
    // A status, and the locks that come with it. False, and nothing is done, when the character is immune.
    bool Status(CCharacter& character, VORN::EStatus status, std::span<const VORN::EStatus> locks = {});
    void Immunity(CCharacter& character, VORN::EStatus status);
    // Shows an animation and locks it. Unlocking leaves it as it is.
    void Pose(CCharacter& character, VORN::EAnimState state);

    // On a character, from its next step on.
    void Particles(CCharacter& character, const ParticleList& particles, Leaving leaving = Leaving::Counted);
    // At a place, at once.
    void Particles(engine::Vector3 position, const ParticleList& particles);
    // On a character, at once, and beside the same ones that it may show already.
    void Wear(CCharacter& character, const ParticleList& particles, Fading fading = Fading::Yes);
    // These three keep what the buff has taken from a pool itself, or none.
    void Particle(engine::SceneObject* particle);
    void Line(engine::SceneObject* line);
    void Sound(engine::AudioSource* source);
    // One of the characters' sounds, over and over, wherever the character goes. The empty name is silence.
    void LoopSound(CCharacter& character, std::string_view name);
    void Icon(CCharacter& character, VORN::EDebuff kind);

    // Anything else that has to be put right at the end.
    void AtEnd(std::function<void()> undo) { mEntries.push_back({std::move(undo)}); }

    bool Any() const { return !mEntries.empty(); }
    void Undo();
    // What was done so far stays as it is.
    void Forget() { mEntries.clear(); }

private:
    struct Entry {
        std::function<void()> undo;
        bool isPooled = false;
    };

    CBuffBase& mBuff;
    std::vector<Entry> mEntries;
};

template <class... Args, class Buff, class... Taken>
void BuffEffects::On(engine::Event<Args...>& event, void (Buff::*handler)(Taken...)) {
    event.Add(this, [buff = static_cast<Buff*>(&mBuff), handler]([[maybe_unused]] Args... arguments) {
        if constexpr (sizeof...(Taken) == 0) {
            (buff->*handler)();
        } else {
            (buff->*handler)(arguments...);
        }
    });
    // Characters, and so their events, stay until the battle is torn down.
    AtEnd([this, &event] { event.Remove(this); });
}
