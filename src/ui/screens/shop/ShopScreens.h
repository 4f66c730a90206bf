#pragma once

// The market, its popups, the exchanges and the gift boxes.
void RegisterShopScreens();
