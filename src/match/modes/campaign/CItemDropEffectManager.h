#pragma once

#include "engine/scene/Bound.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace engine {
class Collider;
}
class CCampaignMode;
class CCharacter;
class DropCounters;

// Makes a show of the reward that the server has rolled: hides gold and items on enemies, who drop them as
// they fall. A treasure is picked up by a tap, or when the piece is won. It changes nothing of the battle or
// the reward.
class CItemDropEffectManager : public engine::Object {
public:
    // The mode's events drive it.
    explicit CItemDropEffectManager(CCampaignMode& mode);
    ~CItemDropEffectManager();

    // Every effect that it has taken from the pool.
    const std::vector<engine::Ref<engine::SceneObject>>& GetUnclearParticleList() const {
        return mUnclearParticleList;
    }

private:
    using ItemIDs = std::vector<std::string>;

    // Lies on the field until it is collected.
    struct Treasure {
        engine::Bound<> effect;
        ItemIDs items;
    };

    void OnSetRandomReward();
    void HideGold(int gold);
    void OnUpdateItemDropEffect(int pieceIndex);
    void DropCoins(CCharacter& enemy);
    void DropTreasure(CCharacter& enemy);
    // None when the pool has none.
    engine::SceneObject* PlayEffect(uint16_t particleID, CCharacter& enemy);

    void OnUpdateControl();
    void OnTapTreasure(const engine::Collider* box);
    void OnAutoCollectTreasure();
    void Collect(const Treasure& treasure, bool isTapped);

    const CCampaignMode& mCampaignMode;
    // What is still hidden, by the number of the enemy.
    std::map<uint16_t, ItemIDs> mCharItemDropDic;
    std::map<uint16_t, int> mCharCoinDropDic;
    std::vector<Treasure> mTreasures;
    std::vector<engine::Ref<engine::SceneObject>> mUnclearParticleList;
    std::unique_ptr<DropCounters> mCounters;
};
