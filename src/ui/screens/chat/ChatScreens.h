#pragma once

// Makes the screens of this folder known to the UI manager, and their parts to templates.
void RegisterChatScreens();
