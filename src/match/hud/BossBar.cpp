/*
 * Draws the portrait and health of one boss. Follow binds the character and picks the mode, and
 * Update then reads his health each frame. Without blocks the bar shows his share of the full
 * health; with them ShowBlock empties it once for each block and changes the colour when the lost
 * share jumps. For that it compares with mBossAmount, the share of the frame before.
 */
#include "match/hud/BossBar.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "engine/Numbers.h"
#include "engine/drawing/Sprite.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Image.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/nodes/CNodeCharacterInfo.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/cells/CUxButtonCharacter.h"

namespace {

// When the lost share of the block jumps by more than these, the health has crossed into another block.
constexpr float JumpToNext = -0.05f, JumpToPrevious = 0.5f;

}  // namespace

BossBar::BossBar(engine::SceneObject* root)
    : mGroup(engine::Need(root, "Health")),
      mPortraitHolder(engine::Need(mGroup, "Avatar")),
      mBossFill(engine::Need<engine::Image>(mGroup, "Fill")),
      mBossFillBG(engine::Need<engine::Image>(mGroup, "Dim")) {}

void BossBar::Follow(CCharacter& boss, int blockHP) {
    // While a boss is followed, another call changes nothing, not even the block size.
    if (mBoss) return;
    mBoss = &boss;
    mBossBlock = blockHP;
    mGroup.Show();
    ShowPortrait(boss);
    if (blockHP <= 0) return;

    mBossColors.clear();
    for (const std::string& name : CDataManager::Instance()->GeneralInfo().Boss.HealthBarSprites)
        mBossColors.emplace_back(CUxAssetManager::LoadAtlas_General(name));
    mBossAmount = 0;
    // With three sprites, 1 goes on the fill and 2 behind it. With a single sprite the index is
    // out of range, and the images stay as they are.
    _SetBossHealthBarColor(1);
}

void BossBar::ShowPortrait(const CCharacter& boss) {
    const engine::Bound<CUxButtonCharacter> portrait = CUxButtonCharacter::FindOrTake(mPortraitHolder);
    portrait->Init();
    portrait->SetEnable(false);
    portrait->LoadDefeault();
    portrait->SetAvatar(boss.GetCharacterData()->GetAvatarID());
    // Without node information only the avatar is set.
    if (!boss.NodeCharacterInfo) return;
    const CNodeCharacterInfo::BaseInfo& unit = boss.NodeCharacterInfo->Base;
    portrait->SetQuality(unit.Quality);
    portrait->SetStar(unit.Star);
    portrait->SetGrade(unit.Grade);
    portrait->SetLevel(unit.Level);
}

void BossBar::Update() {
    if (!mBoss) return;
    const auto health = static_cast<float>(mBoss->GetHealth());
    const float fullHealth = mBoss->GetCharacterData()->GetHP();
    // Comes before the drawing, and forgetting him lets Follow accept the next boss.
    if (mBoss->IsDead()) {
        Hide();
        Forget();
    } else if (mBossBlock < 1) {
        mBossFill->SetFillAmount(health / fullHealth);
    } else {
        ShowBlock(engine::Truncate(fullHealth - health));
    }
}

// With blocks of 1000, a loss of 950 leaves the bar at 0.05. At 1020 the share falls from 0.95 to
// 0.02, a jump of -0.93, so the next colour comes. Healed back to 950, the jump is +0.93 and the
// previous one returns.
void BossBar::ShowBlock(int healthLost) {
    const float lost = static_cast<float>(healthLost % mBossBlock) / static_cast<float>(mBossBlock);
    mBossFill->SetFillAmount(1 - lost);
    const float jump = lost - std::exchange(mBossAmount, lost);
    const size_t colours = mBossColors.size();
    if (colours == 0) return;
    if (jump < JumpToNext) _SetBossHealthBarColor((mBossIndex + 1) % colours);
    // Adding the count first keeps the unsigned index from wrapping below zero: of 4 colours, 0
    // steps back to 3.
    if (jump > JumpToPrevious) _SetBossHealthBarColor((mBossIndex + colours - 1) % colours);
}

void BossBar::_SetBossHealthBarColor(size_t index) {
    if (index >= mBossColors.size()) return;
    mBossIndex = index;
    mBossFill->SetSprite(mBossColors[index].Get());
    // The colour behind is the one the next block will have; behind the last is the first again.
    mBossFillBG->SetSprite(mBossColors[(index + 1) % mBossColors.size()].Get());
}
