#pragma once

// Makes the screens of the guild war known by their names.
void RegisterWarScreens();
