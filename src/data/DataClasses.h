#pragma once

// Makes the components of this folder known by their names, and lets templates find their texts and assets
// through the languages and the content packages.
void RegisterDataClasses();
