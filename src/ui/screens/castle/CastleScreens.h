#pragma once

// Makes the screens of the castles known by their names.
void RegisterCastleScreens();
