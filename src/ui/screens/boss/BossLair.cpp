/*
 * Puts the current boss's background and light on a picture, which stays unchanged when there is
 * no current boss.
 */
#include "ui/screens/boss/BossLair.h"

#include "engine/HexColor.h"
#include "engine/widgets/Image.h"
#include "model/boss/BossRows.h"
#include "ui/framework/CUxAssetManager.h"

void BossLair::ShowBackground(engine::Image& picture, const ZBossPackageInfo& package) {
    const auto boss = package.CurrentBoss();
    if (!boss) return;
    const bool isHex = boss->Color.starts_with('#');
    // A colour without '#', or one that cannot be parsed, ends as the default Color.
    const auto light = isHex ? engine::ParseHexColor(std::string_view(boss->Color).substr(1)) : std::nullopt;
    picture.SetSprite(CUxAssetManager::LoadAvatar(boss->Background));
    picture.color = light.value_or(engine::Color());
}
