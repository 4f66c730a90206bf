#pragma once

// Makes the drill barn known by its names.
void RegisterTrainingScreens();
