#pragma once

namespace engine {

// Makes the components of the interface known by their names.
void RegisterWidgets();

}  // namespace engine
