/*
 * Registers the two artisan panels under the names by which they are opened.
 */
#include "ui/screens/artisan/ArtisanScreens.h"

#include "ui/framework/UxRegistry.h"
#include "ui/screens/artisan/CArtisanPanel.h"
#include "ui/screens/artisan/CUpgradeGemPanel.h"

void RegisterArtisanScreens() {
    RegisterPanel<CArtisanPanel>("ArtisanPanel");
    RegisterPanel<CUpgradeGemPanel>("UpgradeGemPanel");
}
