#pragma once

#include "engine/scene/Bound.h"

#include <vector>

namespace engine {
class Image;
class Sprite;
}  // namespace engine
class CCharacter;
class CUxButtonCharacter;

// The portrait and health of a boss, at the top of the overlay.
class BossBar {
public:
    // On the overlay's object "Boss".
    explicit BossBar(engine::SceneObject* root);

    // It stays with one boss until he dies. With `blockHP` above 0 it shows what is left of one block of
    // health, over the colour of the next.
    void Follow(CCharacter& boss, int blockHP);
    void Hide() const { mGroup.Hide(); }
    void Forget() { mBoss = nullptr; }
    // Once a frame.
    void Update();

private:
    void ShowPortrait(const CCharacter& boss);
    void ShowBlock(int healthLost);
    void _SetBossHealthBarColor(size_t index);

    engine::Bound<> mGroup, mPortraitHolder;
    engine::Bound<engine::Image> mBossFill, mBossFillBG;
    std::vector<engine::Ref<engine::Sprite>> mBossColors;

    engine::Ref<CCharacter> mBoss;
    int mBossBlock = 0;
    size_t mBossIndex = 0;  // of its colour
    float mBossAmount = 0;  // how much of the block was lost in the last frame
};
