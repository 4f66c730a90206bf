#pragma once

// Makes the main menu's banner, the notice board and the calendar known by their names.
void RegisterEventScreens();
