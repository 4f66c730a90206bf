#pragma once

// Makes the screens of the crusade known by their names.
void RegisterCrusadeScreens();
