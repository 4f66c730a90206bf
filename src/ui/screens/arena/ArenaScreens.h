#pragma once

// Makes the arena and its popups known by their names.
void RegisterArenaScreens();
