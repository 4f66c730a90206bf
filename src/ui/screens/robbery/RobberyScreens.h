#pragma once

// Makes the screens of the robbery known by their names.
void RegisterRobberyScreens();
