#pragma once

// Makes the screens of the player's account known by their names.
void RegisterAccountScreens();
