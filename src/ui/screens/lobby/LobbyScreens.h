#pragma once

// Makes the screens of the main menu, its bar, the options and the choice of the first hero known by their
// names.
void RegisterLobbyScreens();
