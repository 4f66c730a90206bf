#pragma once

#include <string>

// What players type into the chat to try things out: a replay, a real-time match, the intro.
namespace CDebugConsole {

// False for a text that is no command, which is then said to everybody.
bool HanldeDebugCmd(const std::string& cmd);

}  // namespace CDebugConsole
