#pragma once

// Makes the screens of the start-up and the log-in known by their names.
void RegisterStartupScreens();
