#pragma once

// Makes the scene components of this folder known to templates, and its screens to the UI manager.
void RegisterMatchClasses();
