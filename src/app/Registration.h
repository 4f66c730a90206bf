#pragma once

// Makes all components and assets of the game known by their names. Each folder adds its own function here.
void RegisterGame();
