#pragma once

#include "engine/Event.h"

// The application pauses or quits, and may never go on.
namespace Farewell {

// Sends all that the player has done.
void Say();
// Raised before that. Whoever collects deeds to send them as one action adds it now.
engine::Event<>& OnSay();

}  // namespace Farewell
