/*
 * Splits a link at its dots, checks the panel's lock against the player's level, then opens the
 * panel or a stall of the market.
 */
#include "ui/screens/common/PanelLink.h"

#include "data/CLanguageManager.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/common/Market.h"

bool FollowPanelLink(std::string_view link) {
    const std::vector<std::string_view> parts = engine::Split(link, '.');
    int unlockLevel = 0;
    if (CDataManager::Instance()->IsPanelLockAtLevel(parts[0], Me().Level(), unlockLevel)) {
        Dialogs::Refuse(CLanguageManager::LoadKey("_main_contentUnlockat", unlockLevel));
        return false;
    }
    // "ShopPanel.vip" opens the stall "vip". A plain "ShopPanel" goes to ShowPanel, as does any
    // other panel, whose further parts are ignored.
    const bool isStall = parts[0] == "ShopPanel" && parts.size() == 2;
    isStall ? Market::Open(parts[1]) : ShowPanel(parts[0]);
    return true;
}
