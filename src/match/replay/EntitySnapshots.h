#pragma once

#include "match/replay/RCommand.h"

#include <utility>
#include <vector>

// Remembers what a replay has last told of one entity, so that only changes are recorded. This plain one, for
// skills, has nothing to tell.
class CReplayManager::EntityInfoSnapshot {
public:
    explicit EntityInfoSnapshot(CEntity& entity);
    virtual ~EntityInfoSnapshot() = default;

    // One command with all that has changed; none when nothing has.
    void UpdateInfo(CReplayManager& recorder);

    const engine::Ref<CEntity> Entity;

protected:
    virtual void AddChanges() {}
    // Whether it differs from the value that is remembered under that key, which it then replaces.
    bool ShouldUpdate(int memory, const Value& value);
    // The key and what is written for it, when the value has changed.
    void Add(EReplayPropertiesKey key, const Value& value);
    void Add(EReplayPropertiesKey key, const Value& value, std::initializer_list<float> written);
    void UpdateActive();
    void UpdateTeam();

    std::vector<Value> mChanges;

private:
    std::vector<std::pair<int, Value>> mMemories;
};

class CReplayManager::CharacterInfoSnapshot final : public EntityInfoSnapshot {
public:
    using EntityInfoSnapshot::EntityInfoSnapshot;

private:
    void AddChanges() override;
    void UpdateCharacterData();

    std::optional<engine::Quaternion> mRotation;
};

class CReplayManager::ProjectileInfoSnapshot final : public EntityInfoSnapshot {
public:
    using EntityInfoSnapshot::EntityInfoSnapshot;

private:
    void AddChanges() override;
};

class CReplayManager::InputInfoSnapshot final : public EntityInfoSnapshot {
public:
    using EntityInfoSnapshot::EntityInfoSnapshot;

private:
    void AddChanges() override;
};
