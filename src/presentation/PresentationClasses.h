#pragma once

// Makes the components of pools, sound, effects and models known by their names, and has the quality
// governor started with the game.
void RegisterPresentationClasses();
