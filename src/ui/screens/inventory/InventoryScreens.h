#pragma once

// Makes the inventory and the popups about items known by their names.
void RegisterInventoryScreens();
