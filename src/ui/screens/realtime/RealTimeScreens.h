#pragma once

// Makes the screens of this folder known to the UI manager.
void RegisterRealTimeScreens();
