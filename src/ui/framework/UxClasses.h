#pragma once

// Makes the components and dialogs that all screens share known by their names.
void RegisterUxFramework();
