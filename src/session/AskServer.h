#pragma once

#include "engine/Callback.h"
#include "session/connection/ZResponse.h"

enum class EOnlineAction;

// Gets the answer, also a refusal; none when there was no envelope. After a lost connection it is never
// called: the hub tells the player.
using ServerAnswered = engine::Callback<const ZClientV2::ZResponse*>;

// Sends an action at once, behind all that wait. Several may be under way, and each hears its own answer.
void AskServer(EOnlineAction action, const engine::JsonObject& arguments, ServerAnswered answered);
