#pragma once

// Makes the screens of the mine known by their names.
void RegisterMineScreens();
