#pragma once

#include "engine/Event.h"
#include "features/chat/ZChatInfo.h"

// The last lines of the global chat, in a ring that lasts for the whole run.
namespace CChatEvent {

constexpr int Length = 25;

// Where to begin for the oldest line; the place of the newest; that of the one before it.
int FirstIndex();
int LastIndex();
int PreLastIndex();
// Indexes go round. None for a place that is still empty; a record is filled anew when its turn comes again.
ZChatInfo* GetInfo(int index);

// Raised with every new line.
engine::Event<ZChatInfo*>& OnLine();
// Becomes the receiver of the chat's lines.
void Listen();
// Lines of other rooms are dropped.
void OnChatReceived(const engine::SharedJson& data, ZChatInfo::EType type, ZChatInfo::ERoom room);
void Clear();

}  // namespace CChatEvent
