/*
 * Puts a buff's effects on characters and into the world, and notes for each how to take it back.
 * The methods add such undos to mEntries themselves or go through AtEnd, and Undo runs the entries
 * in the order in which they were added. Objects from the pools and sounds are held by handles
 * that are checked before use, while the undos given to AtEnd mostly refer to a character
 * directly. The destructor therefore treats the two kinds differently.
 */
#include "battle/buffs/BuffEffects.h"

#include "battle/buffs/CBuffBase.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/controller/CCharacterController.h"
#include "battle/rules/CGameUtility.Effects.h"
#include "engine/world/AudioSource.h"
#include "presentation/pools/CPoolerManager.h"

using VORN::EStatus;

namespace {

std::function<void()> GivingBack(engine::SceneObject* object,
                                 void (CPoolerManager::*giveBack)(const CPoolerManager::Handle&)) {
    // Keeps a handle and not the bare pointer. Once the object or the pool manager is gone, the
    // undo does nothing.
    return [handle = CPoolerManager::Handle(object), giveBack] {
        if (CPoolerManager* pools = CPoolerManager::Existing(); pools && handle) (pools->*giveBack)(handle);
    };
}

}  // namespace

// The buff keeps this address, so the object must stay in its place for as long as the buff uses
// the list.
BuffEffects::BuffEffects(CBuffBase& buff) : mBuff(buff) { buff.mAllEffects.push_back(this); }

BuffEffects::~BuffEffects() {
    // Entries without the mark are dropped and not run, since a character they refer to may be
    // gone by now. The marked ones check their handles first, so Undo can still run them.
    std::erase_if(mEntries, [](const Entry& entry) { return !entry.isPooled; });
    Undo();
}

// mEntries is empty before the first undo runs, so a nested call does not run an entry twice. What
// a handler adds meanwhile lands in the new list and waits for the next Undo.
void BuffEffects::Undo() {
    // Taking something back raises events, whose handlers may come here again.
    for (const Entry& entry : std::exchange(mEntries, {})) entry.undo();
}

std::shared_ptr<StatModifier> BuffEffects::Modify(CCharacter& character, VORN::EEntityDataFields stat,
                                                  StatUnit unit, float amount, HealthFollows health) {
    // Whoever is revived has the health that he was given. A greater maximum adds none to it.
    if (mBuff.IsBack()) health = HealthFollows::No;
    const auto modifier = std::make_shared<StatModifier>(character, stat, unit, health);
    // Noted before Set, so that an Undo called from within Set already finds the modifier. The
    // entry and the caller share it, and the caller can set another amount later.
    AtEnd([modifier] { modifier->Remove(); });
    modifier->Set(amount);
    return modifier;
}

bool BuffEffects::Status(CCharacter& character, EStatus status, std::span<const EStatus> locks) {
    const int count = character.AddStatus(status);
    // When nothing was added there is nothing to take back, and the locks are left out too.
    // Otherwise the undo removes just the count reported here.
    if (count < 1) return false;
    AtEnd([&character, status, count] { character.RemoveStatus(status, count); });
    // Each lock that takes hold gets its own undo. One that is refused does not change the result.
    for (const EStatus lock : locks) Status(character, lock);
    return true;
}

void BuffEffects::Immunity(CCharacter& character, EStatus status) {
    character.SetImmune(status, true);
    AtEnd([&character, status] { character.SetImmune(status, false); });
}

void BuffEffects::Pose(CCharacter& character, VORN::EAnimState state) {
    if (CCharacterController* controller = character.CharController()) controller->SetAnimState(state);
    // Added even when there is no controller. Its undo removes the status but does not set the
    // animation state back.
    Status(character, EStatus::SetAnim);
}

void BuffEffects::Particles(CCharacter& character, const ParticleList& particles, Leaving leaving) {
    for (const ParticleRef particle : particles) {
        character.ActionSpawnParticle(particle.id, particle.profile, mBuff.Caster());
        AtEnd([&character, particle, leaving] {
            if (leaving == Leaving::Counted) {
                character.ActionRemoveParticle(particle.id, particle.profile);
            } else {
                character.ActionUnspawnParticle(particle.id, particle.profile);
            }
        });
    }
}

void BuffEffects::Particles(engine::Vector3 position, const ParticleList& particles) {
    for (const ParticleRef particle : particles) {
        Particle(
            CPoolerManager::Instance()->UseParticle(position, particle.id, particle.profile, mBuff.Caster()));
    }
}

// Particles on a character are taken back by id and profile. Here the entry holds the very object
// that was handed out, so it does not need the character at the end.
void BuffEffects::Wear(CCharacter& character, const ParticleList& particles, Fading fading) {
    const auto giveBack =
        fading == Fading::Yes ? &CPoolerManager::ReturnParticle : &CPoolerManager::ReturnParticleImmediate;
    for (const ParticleRef particle : particles) {
        engine::SceneObject* worn = CPoolerManager::Instance()->UseParticle(&character, particle.id,
                                                                            particle.profile, mBuff.Caster());
        mEntries.push_back({GivingBack(worn, giveBack), true});
    }
}

void BuffEffects::Particle(engine::SceneObject* particle) {
    mEntries.push_back({GivingBack(particle, &CPoolerManager::ReturnParticle), true});
}

void BuffEffects::Line(engine::SceneObject* line) {
    mEntries.push_back({GivingBack(line, &CPoolerManager::ReturnLineRenderer), true});
}

void BuffEffects::Sound(engine::AudioSource* source) {
    if (!source) return;
    // By its object, whose handle ends with this sound: the source goes on to play others.
    const auto stop = [object = engine::Ref<engine::SceneObject>(source->Owner())] {
        if (auto* playing = object ? object->Get<engine::AudioSource>() : nullptr) playing->Stop();
    };
    mEntries.push_back({stop, true});
}

// If no source comes back, Sound adds no entry.
void BuffEffects::LoopSound(CCharacter& character, std::string_view name) {
    Sound(CGameUtility::PlaySoundOn(character, name, true));
}

void BuffEffects::Icon(CCharacter& character, VORN::EDebuff kind) {
    mBuff.AddIconStatus(character, kind);
    AtEnd([this, &character, kind] { mBuff.RemoveIconStatus(character, kind); });
}
