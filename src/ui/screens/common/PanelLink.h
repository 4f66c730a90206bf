#pragma once

#include <string_view>

// Leads the player where a link says: "AchievementPanel", or "ShopPanel.vip" for one stall of the market.
// False while his level keeps that panel closed, which he is told.
bool FollowPanelLink(std::string_view link);
