/*
 * Adds to the shared playback what a replay alone needs: homing projectiles and effects that end
 * by the clock. Play takes the three spawning commands itself and passes the others to
 * BattlePlayback. The handlers of the deprecated commands put effects with an end time into
 * mExpiring, and Sweep gives them back to the pool when that time has come. Play and Sweep must
 * therefore be given the same clock. Until its effect ends, Sweep also moves the projectile that
 * carries it.
 */
#include "match/modes/replay/ReplayStage.h"

#include "battle/control/input/CInputController.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/CInput.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/controller/ReplayViewerControllers.h"
#include "battle/skills/CProjectile.h"
#include "engine/Frame.h"
#include "engine/Log.h"
#include "engine/scene/SceneObject.h"
#include "presentation/pools/CPoolerManager.h"
#include "presentation/pools/CPoolerObjectParticle.h"

using engine::SceneObject;
using engine::Vector3;

namespace {

using Command = BattlePlayback::Command;

// A missing entity, a missing model and a model without this controller all give null, so callers
// can pass the result of a lookup straight in and test once.
CReplayViewerProjectileController* FlightOf(const CEntity* entity) {
    const SceneObject* model = entity ? entity->SceneObject() : nullptr;
    return model ? model->Get<CReplayViewerProjectileController>() : nullptr;
}

// "x|y|z"
Vector3 PlaceOf(const Command& command, size_t place) {
    // The text is kept in a variable of its own because the parts are views into it.
    const std::string text = command.GetAsString(place);
    const std::vector<std::string_view> parts = engine::Split(text, '|');
    const auto number = [&](size_t part) {
        // "1.5|0|-2" gives the place (1.5, 0, -2). "1.5|0" has no third part and throws, which
        // makes Play drop the command. Parts after the third are ignored.
        const auto value = part < parts.size() ? engine::ParseNumber<float>(parts[part]) : std::nullopt;
        if (!value) throw engine::ParseError{"no place: " + text};
        return *value;
    };
    return {number(0), number(1), number(2)};
}

}  // namespace

bool ReplayStage::Play(const Command& command, float time) {
    try {
        switch (command.Header) {
            case EReplayCommandHeader::SpawnProjectile: SpawnProjectile(command); return true;
            case EReplayCommandHeader::SpawnParticles_Deprecated:
                ProcessSpawnParticles_Deprecated(command, time);
                return true;
            case EReplayCommandHeader::UnSpawnParticles_Deprecated:
                ProcessUnSpawnParticles_Deprecated(command, time);
                return true;
            // The answer of the base is handed on, and when it is false the caller tries the
            // command as one for camera, clock or overlay.
            default: return BattlePlayback::Play(command);
        }
    } catch (const engine::ParseError& error) {
        engine::LogInfo("[ReplayStage] A command is dropped: " + error.text);
        // A dropped command counts as done. With false the caller would try it a second time.
        return true;
    }
}

// Whoever looks on commands nobody.
void ReplayStage::OnCreated(CEntity& entity) {
    // Entities of other kinds give null in the cast and are left as they are.
    auto* input = dynamic_cast<CInput*>(&entity);
    if (input && input->GetInputController()) input->GetInputController()->SetEnableControl(false);
}

// Nobody casts here, so nobody needs to hear of it.
void ReplayStage::SetFury(CCharacter& character, float fury) { character.DirtySetFurry(fury); }

void ReplayStage::SetGlide(CProjectile& projectile, float step) {
    CReplayViewerProjectileController* flight = FlightOf(&projectile);
    if (!flight) return;
    // The step replaces the pursuit of a target: the controller gets the new value and its chase
    // is stopped.
    flight->ReplayInterpolation = step;
    flight->StopChase();
}

SceneObject* ReplayStage::FindParticle(uint16_t udid, const std::string& pool) const {
    SceneObject* particle = BattlePlayback::FindParticle(udid, pool);
    return particle ? particle : CPoolerManager::Instance()->FindParticle(pool);
}

void ReplayStage::SpawnProjectile(const Command& command) {
    CEntity* projectile = EntityOf(command, 0);
    // All parameters are read before anything is taken from the pool or moved, so a command that
    // cannot be parsed leaves nothing half done.
    const Vector3 start = PlaceOf(command, 1);
    const CEntity* target = EntityOf(command, 2);
    const uint16_t particle = command.GetAsUShort(3), profile = command.GetAsUShort(4);
    const uint32_t udid = command.GetAsUInt(5);
    const int speed = command.GetAsInt(6);
    // Both entities may be gone from the field by now, and then the projectile is not shown.
    if (!projectile || !target) return;
    const SceneObject* effect =
        Numbered(CPoolerManager::Instance()->UseParticle(projectile, particle, profile, projectile), udid);
    if (!effect) return;
    projectile->SceneObject()->SetPosition(start);
    if (CReplayViewerProjectileController* flight = FlightOf(projectile)) flight->SetData(target, speed);
}

void ReplayStage::ProcessSpawnParticles_Deprecated(const Command& command, float time) {
    enum Form : uint8_t { Flying = 1, AtPlace = 2 };
    constexpr int Straight = 1;
    constexpr float SecondsOfStraight = 5;
    engine::LogError("ProcessSpawnParticles_Deprecated");
    CPoolerManager* pools = CPoolerManager::Instance();
    // The first parameter decides how the rest is read. AtPlace has three coordinates in 1 to 3,
    // and then particle, profile and number. Flying has the entity in 1, its start as one text in
    // 2 and the target in 4. Other forms are ignored.
    if (command.GetAsByte(0) == AtPlace) {
        const Vector3 place{command.GetAsFloat(1), command.GetAsFloat(2), command.GetAsFloat(3)};
        Numbered(pools->UseParticle(place, command.GetAsUShort(4), command.GetAsUShort(5), nullptr),
                 command.GetAsUInt(6));
        // No end time is noted for this form, so Sweep does not end it unless a later command puts
        // it on the list.
        return;
    }
    CEntity* projectile = command.GetAsByte(0) == Flying ? EntityOf(command, 1) : nullptr;
    if (!projectile) return;
    const Vector3 start = PlaceOf(command, 2);
    const CEntity* target = EntityOf(command, 4);
    const uint16_t particle = command.GetAsUShort(5), profile = command.GetAsUShort(6);
    const int path = command.GetAsUShort(7);
    const float duration = command.GetAsFloat(10);
    projectile->SetPosition(start);
    SceneObject* effect =
        Numbered(pools->UseParticle(projectile, particle, profile, projectile), command.GetAsUInt(8));
    // Path 0 homes in on a target and needs one, along with a duration above zero. The other paths
    // do without a target, and null is passed for them below.
    if (!effect || (path == 0 && (!target || duration <= 0))) return;
    if (CReplayViewerProjectileController* flight = FlightOf(projectile))
        flight->SetupPath_Deprecated(path == 0 ? target : nullptr, duration, profile, path);
    // The end is the current time plus parameter 9 plus the flight. At time 12 with 0.5 in
    // parameter 9 and a duration of 2, path 1 ends at 17.5, because it counts 5 seconds whatever
    // the duration says, and another path ends at 14.5.
    mExpiring.push_back(
        {effect, time + command.GetAsFloat(9) + (path == Straight ? SecondsOfStraight : duration)});
}

void ReplayStage::ProcessUnSpawnParticles_Deprecated(const Command& command, float time) {
    engine::LogError("ProcessUnSpawnParticles_Deprecated");
    CPoolerManager* pools = CPoolerManager::Instance();
    SceneObject* effect =
        pools->FindParticleByUDID(command.GetAsUShort(1), engine::ToText(command.GetAsInt(2)));
    if (!effect) return;
    switch (static_cast<EParticleReturn>(command.GetAsByte(0))) {
        case EParticleReturn::Return:
            // The end is set one step early. At time 10 with a delay of 0.3 and a step of 0.02,
            // the effect is due from 10.28 on.
            mExpiring.push_back({effect, time + command.GetAsFloat(3) - engine::Frame::FixedSeconds()});
            return;
        case EParticleReturn::Immediate: return pools->ReturnParticleImmediate(effect);
        case EParticleReturn::ByCount: return pools->ReturnParticleByCount(effect);
        case EParticleReturn::Instance: return pools->ReturnParticleInstance(effect);
    }
}

void ReplayStage::Sweep(float time, bool all) {
    // The test does the work as well: an entry leaves the list in the same pass that returns its
    // effect, so a later sweep does not return it again through that entry.
    std::erase_if(mExpiring, [&](const Expiring& one) {
        // The effect can disappear while it waits here, and then there is nothing to give back.
        if (!one.effect) return true;
        if (all || time >= one.end) {
            CPoolerManager::Instance()->ReturnParticle(one.effect.Get());
            return true;
        }
        // What flies on it takes another step.
        const auto* pooled = one.effect->Get<CPoolerObjectParticle>();
        // The effect knows its carrier by number alone, so the entity is looked up anew in each
        // sweep. If it is gone, FlightOf gives null and nothing moves.
        const CEntity* flying =
            pooled ? CEntityManager::Instance()->FindEntityByUDID(pooled->charUDID) : nullptr;
        if (CReplayViewerProjectileController* flight = FlightOf(flying))
            flight->Update(engine::Frame::FixedSeconds());
        return false;
    });
}
