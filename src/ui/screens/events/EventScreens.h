#pragma once

// Makes the main menu's banner and the calendar known by their names.
void RegisterEventScreens();
