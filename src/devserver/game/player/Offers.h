#pragma once

namespace devserver {

class Player;

// Puts each row of "PaymentTask" on sale once, for its "SaleDays", and withdraws it when they pass unused.
void UpdateOffers(Player& player);
// Counts the days of subscriptions down, and lays out today's reward. That of a missed day is lost.
void UpdateSubscriptions(Player& player);

}  // namespace devserver
