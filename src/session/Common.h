#pragma once

#include <string>

// The root object stands in core/Common.Root.h.
namespace ZClientV2::Common {

// Points the server client at a server; anew whenever the start-up panel runs again.
void Init(const std::string& protocol, const std::string& serverAddress, const std::string& gameName,
          bool isDebugGM);
// Names the game service after the game server that the player chose: "zrud_betagm".
void ChangeServer(const std::string& gameName, bool isDebugGM);

}  // namespace ZClientV2::Common
