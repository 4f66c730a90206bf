/*
 * Compares an entity's present values with those last recorded and sends the differences as one
 * EntityInfo command. UpdateInfo starts the list with the UDID, and AddChanges of the entity's
 * kind appends keys and values behind it; a list with nothing but the UDID is not sent. The
 * memories last as long as the snapshot, so each command makes sense only on top of the earlier
 * ones.
 */
#include "match/replay/EntitySnapshots.h"

#include "battle/entities/CEntity.h"
#include "engine/Numbers.h"
#include "engine/scene/SceneObject.h"

using EntityInfoSnapshot = CReplayManager::EntityInfoSnapshot;
using Key = EReplayPropertiesKey;
using VORN::EEntityDataFields;

namespace {

constexpr EEntityDataFields CRITICAL_CHARACTER_DATA[] = {EEntityDataFields::HP,
                                                         EEntityDataFields::MovementSpeed};
// Stats are remembered behind all keys.
constexpr int FirstStatMemory = 7000;

}  // namespace

EntityInfoSnapshot::EntityInfoSnapshot(CEntity& entity) : Entity(&entity) {}

void EntityInfoSnapshot::UpdateInfo(CReplayManager& recorder) {
    if (!Entity) return;
    mChanges.clear();
    mChanges.emplace_back(Entity->UDID());
    AddChanges();
    // The list stays here, so that it need not grow anew each time.
    if (mChanges.size() > 1) recorder.AddCmd(EReplayCommandHeader::EntityInfo, mChanges);
}

// Remembers the value as it answers, so a caller that gets true must write it, or the change is
// lost. HP of 100 is reported at first, not while it stays 100, and again at 80. A value not seen
// before counts as changed unless it is empty.
bool EntityInfoSnapshot::ShouldUpdate(int memory, const Value& value) {
    const auto known = std::ranges::find(mMemories, memory, &std::pair<int, Value>::first);
    if (known == mMemories.end()) {
        mMemories.emplace_back(memory, value);
        return value != Value();
    }
    if (known->second == value) return false;
    known->second = value;
    return true;
}

void EntityInfoSnapshot::Add(Key key, const Value& value) {
    if (!ShouldUpdate(static_cast<int>(key), value)) return;
    mChanges.emplace_back(static_cast<int32_t>(key));
    mChanges.push_back(value);
}

// Compares the whole value but writes only the given floats. A character's position is written as
// x and z, yet a change in y alone writes both again. No count is written, so a reader must know
// how many floats belong to the key.
void EntityInfoSnapshot::Add(Key key, const Value& value, std::initializer_list<float> written) {
    if (!ShouldUpdate(static_cast<int>(key), value)) return;
    mChanges.emplace_back(static_cast<int32_t>(key));
    mChanges.insert(mChanges.end(), written.begin(), written.end());
}

void EntityInfoSnapshot::UpdateActive() {
    if (const engine::SceneObject* object = Entity->SceneObject())
        Add(Key::EActive, uint8_t{object->IsActive()});
}

void EntityInfoSnapshot::UpdateTeam() { Add(Key::ETeam, static_cast<uint8_t>(Entity->GetTeam())); }

void CReplayManager::CharacterInfoSnapshot::AddChanges() {
    UpdateActive();
    const engine::Vector3 position = Entity->GetPosition();
    Add(Key::EPosition, position, {position.x, position.z});
    // Who keeps his rotation keeps its angle, too, which takes longer to work out than all the rest.
    const engine::Quaternion rotation = Entity->GetRotation();
    // Comparing the quaternions first spares the conversion. Add then compares the truncated
    // angle, so a turn from 90.2 to 90.7 degrees writes nothing.
    if (std::exchange(mRotation, rotation) != rotation)
        Add(Key::ERotation, engine::Truncate(engine::ToEuler(rotation).y));
    Add(Key::EHP, Entity->GetHealth());
    Add(Key::EFurry, static_cast<float>(Entity->GetFury()));
    UpdateCharacterData();
    UpdateTeam();
}

// Packs the changed stats behind a single key: the key, the number of pairs, then field and stat
// for each. If both stats changed, pairs holds four entries and the number written is 2.
void CReplayManager::CharacterInfoSnapshot::UpdateCharacterData() {
    std::vector<Value> pairs;
    for (const EEntityDataFields field : CRITICAL_CHARACTER_DATA) {
        if (!Entity->FindProperty(field)) continue;
        const float stat = Entity->GetStat(field);
        // The offset keeps a field's memory apart from that of a key with the same number; field 3
        // is remembered under 7003.
        if (ShouldUpdate(FirstStatMemory + static_cast<int>(field), stat)) {
            pairs.insert(pairs.end(), {static_cast<uint8_t>(field), stat});
        }
    }
    if (pairs.empty()) return;
    mChanges.emplace_back(static_cast<int32_t>(Key::ECharData));
    mChanges.emplace_back(static_cast<uint8_t>(pairs.size() / 2));
    mChanges.insert(mChanges.end(), pairs.begin(), pairs.end());
}

void CReplayManager::ProjectileInfoSnapshot::AddChanges() {
    const engine::SceneObject* object = Entity->SceneObject();
    // Without a scene object nothing is appended, so no command is sent and the memories stay as
    // they were.
    if (!object) return;
    UpdateActive();
    const engine::Vector3 position = object->Position();
    Add(Key::E3DPosition, position, {position.x, position.y, position.z});
    const engine::Quaternion rotation = object->Rotation();
    Add(Key::E3DRotation, rotation, {rotation.x, rotation.y, rotation.z, rotation.w});
}

// Asks for no scene object, so these values are recorded whether or not the entity has one.
void CReplayManager::InputInfoSnapshot::AddChanges() {
    UpdateTeam();
    Add(Key::EInputTurnToMove, Entity->GetTurnToMove());
    Add(Key::EInputSkillCommandValue, Entity->GetCommandSkillUIValue());
}
