#pragma once

#include "features/mail/ZEmailManager.h"
#include "session/OnlineActionTypes.h"

namespace engine {
class Sprite;
}

// What the mailbox and the popup that opens a letter read in it alike.
namespace Letters {

using Letter = ZEmailManager::ZEmailMessage;

// In the player's language.
std::string TitleOf(const Letter& letter);
std::string ContentOf(const Letter& letter);

// A thing that is attached, as its cell shows it.
struct Attachment {
    engine::Sprite* picture;
    std::string amount;
};
std::vector<Attachment> AttachmentsOf(const Letter& letter);
// Whether its gems fit into the player's gem box.
bool HasRoomFor(const Letter& letter);

// The action that claims the gift, and its arguments.
EOnlineAction ClaimOf(const Letter& letter);
engine::JsonObject ArgumentsOf(const Letter& letter);

}  // namespace Letters
