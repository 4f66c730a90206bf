#pragma once

// Makes the scene components of this folder known to templates.
void RegisterMatchClasses();
