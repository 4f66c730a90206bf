#pragma once

#include <string>

namespace CGameUtility {

// On the label "DebugText" that the scene has made known to the UI manager, if there is one.
void SetDebugText(std::string txt);

}  // namespace CGameUtility
