#pragma once

// Makes the screens of the guild's boss known by their names.
void RegisterBossScreens();
