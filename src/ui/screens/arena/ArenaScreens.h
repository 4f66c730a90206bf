#pragma once

// Makes the arena's screens known by their names.
void RegisterArenaScreens();
