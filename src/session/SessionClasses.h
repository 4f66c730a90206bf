#pragma once

// Makes the components of this room known by their names.
void RegisterSessionClasses();
