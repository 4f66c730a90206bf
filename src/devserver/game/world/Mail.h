#pragma once

#include "devserver/game/player/Player.h"

namespace devserver {

// Title, content and arguments may be language keys, those of the arguments with "_loc." before them. What a
// player has written goes through engine::Plain.
struct Letter {
    std::string title, content;
    std::string sender = "Vorn";
    // Where it lies: "reward", "guild", "tournament" or "system". A further tag may say more.
    std::vector<std::string> tags = {"reward"};
    engine::JsonObject arguments = {};  // of the content: {"place": 3} for "{place}"
    engine::JsonObject details = {};    // further keys of its body, for the client alone
    Reward gift = {};                   // without one the letter is gone after a week
    bool recurs = false;                // takes the place of the last letter with this title
};

void Mail(const Player& to, const Letter& letter);
// Puts the letters of the first day into a new mailbox.
void WelcomeByMail(const Player& newcomer);
// GAME_CONFIG, where no letter to everybody is older than the reader's account.
engine::Json WithLettersFor(Player& reader);
// Removes the letters of all players that have expired.
void ForgetOldLetters(Player& asker);

}  // namespace devserver
