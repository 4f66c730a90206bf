#pragma once

class Player;

// Client and server have the same of the whole account: the client knows now what a log-in would tell it.
// What the player has done, but the client not sent yet, counts as a difference.
void ExpectAgreement(Player& player);
// The same once the client has sent everything and heard the server's news.
void ExpectAgreementAfterContact(Player& player);
// And again when game and server have started anew, with nothing lost on the way.
void ExpectAgreementAfterRestart(Player& player);
