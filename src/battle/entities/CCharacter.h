#pragma once

#include "battle/entities/CEntity.h"

// A hero, pet, creep or tower in a battle.
class CCharacter final : public CEntity {
public:
    CCharacter(VORN::EEntityType type, std::string name, engine::SceneObject* sceneObject, bool isServer,
               bool isRemote, uint16_t index)
        : CEntity(type, std::move(name), sceneObject, isServer, isRemote), mIndex(index) {}

    // Its place in its line-up.
    uint16_t Index() const { return mIndex; }

    int GetHealth() const override { return mHealth; }
    bool IsAlive() const override;

private:
    uint16_t mIndex;
    ZNetworkLayer::ZObjectProperties<int32_t> mHealth{"Health", 100};
};
