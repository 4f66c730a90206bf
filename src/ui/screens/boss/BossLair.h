#pragma once

class ZBossPackageInfo;
namespace engine {
class Image;
}

// What the screens of the guild's boss do alike.
namespace BossLair {

// The lair of the boss whose hour it is, in his light.
void ShowBackground(engine::Image& picture, const ZBossPackageInfo& package);

}  // namespace BossLair
