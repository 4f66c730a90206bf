#pragma once

// Tells the hub which online managers it owns.
void RegisterFeatureManagers();
