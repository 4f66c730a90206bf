#pragma once

// Makes the scene components of controllers, minds and paths known to templates.
void RegisterControlClasses();

// Forgets what minds, selectors and paths keep of a battle: the grid, the obstacles, who attacks whom.
void ResetBattleControl();
