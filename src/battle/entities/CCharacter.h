#pragma once

#include "battle/entities/CGameCharacter.h"

// A hero, pet, creep or tower in a battle.
class CCharacter final : public CGameCharacter {
public:
    CCharacter(VORN::EEntityType type, std::string name, engine::SceneObject* sceneObject, bool isServer,
               bool isRemote, uint16_t index)
        : CGameCharacter(type, std::move(name), sceneObject, isServer, isRemote), mIndex(index) {}

    void RegisterObjectProperties() override;

    // Its place in its line-up.
    uint16_t Index() const { return mIndex; }

    int GetHealth() const override { return mHealth; }
    bool IsAlive() const override;

private:
    uint16_t mIndex;
    ZNetworkLayer::ZObjectProperties<int32_t> mHealth{"Health", 100};
};
