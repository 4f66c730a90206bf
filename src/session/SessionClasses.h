#pragma once

// Makes the components of this folder known by their names.
void RegisterSessionClasses();
