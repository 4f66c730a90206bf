#pragma once

#include "match/replay/BattlePlayback.h"

// What a replay shows on the field: beside the commands that it shares with real-time battles, its homing
// projectiles, and the effects of files of older forms, which end by the clock.
class ReplayStage final : public BattlePlayback {
public:
    // By the clock of the replay, in seconds.
    bool Play(const Command& command, float time);
    // Once a step: older effects whose time is up go back to the pool. With `all` so do the others.
    void Sweep(float time, bool all = false);

private:
    // An effect of an older file.
    struct Expiring {
        engine::Ref<engine::SceneObject> effect;
        float end;
    };

    void OnCreated(CEntity& entity) override;
    void SetFury(CCharacter& character, float fury) override;
    void SetGlide(CProjectile& projectile, float step) override;
    // Another one of its pool stands in for one that has gone by itself.
    engine::SceneObject* FindParticle(uint16_t udid, const std::string& pool) const override;
    bool StopsAtStrangeValues() const override { return true; }
    static void SpawnProjectile(const Command& command);
    void ProcessSpawnParticles_Deprecated(const Command& command, float time);
    void ProcessUnSpawnParticles_Deprecated(const Command& command, float time);

    std::vector<Expiring> mExpiring;
};
