#pragma once

#include "devserver/game/player/Player.h"

namespace devserver {

// Something that a player does outside a battle. It changes the profile through the player's verbs, adds to
// the happenings what the screen will show, and throws Refusal to leave everything as it was.
struct Action {
    std::string_view name;  // without the "Action" before it
    void (*run)(Player& player, Data arguments);
};

// A source a group; Actions.cpp has the list of them.
std::span<const Action> AccountActions();

std::span<const Action> ArenaActions();
std::span<const Action> AssaultActions();

std::span<const Action> BoardActions();
std::span<const Action> BossActions();

std::span<const Action> EventActions();

std::span<const Action> GemActions();

std::span<const Action> ItemActions();

std::span<const Action> CampaignActions();
std::span<const Action> CastleActions();

std::span<const Action> GuildActions();

std::span<const Action> HeroActions();

std::span<const Action> IdentityActions();

std::span<const Action> LotteryActions();

std::span<const Action> MailActions();

std::span<const Action> MineActions();

std::span<const Action> PurchaseActions();

std::span<const Action> RobberyActions();

std::span<const Action> ShopActions();

std::span<const Action> TaskActions();

std::span<const Action> TournamentActions();

std::span<const Action> TrainingActions();

std::span<const Action> WarActions();

// All of them. A name that stands twice is logged.
const std::map<std::string_view, Action>& AllActions();

// Runs a list of {name, args} in its order. At a refusal it stops and throws; the actions before it stay.
void RunBatch(Player& player, Data batch);

// A configuration as clients cache it: its hash "h", and unless they have that one already, the document "d".
engine::Json OnlineConfig(Player& player, std::string_view key, std::string_view knownHash);

}  // namespace devserver
