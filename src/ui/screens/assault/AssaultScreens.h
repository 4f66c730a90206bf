#pragma once

// Makes the screens of the assault known by their names.
void RegisterAssaultScreens();
