#pragma once

#include "devserver/game/world/Data.h"

#include <span>

// The assault. Each player has a group of his own: himself, and the rivals who rank around him in his league.
// A season begins when he looks, and lasts an hour.
namespace devserver {

struct Bout;
struct BoutResult;
struct Method;
class Player;
class World;

constexpr std::string_view AssaultBoard = "assault_top_lb";
// Puts the rivals onto it, once: those whom nobody meets stand in the lowest league that has room for them.
void SettleAssaultBoard(World& world);

// Its record in the profile, which is made at the first call. A season that is over is settled, and the next
// opens.
engine::JsonObject& AssaultOf(Player& player);
bool IsInSeason(const Player& player);
// Until it has been taught, the search costs nothing and offers whoever stands before the player, and he
// begins among the weakest of his group.
bool IsLearningAssault(const Player& player);

// The places of the group count from 1. Who is not in it has place 0.
int PlaceOf(const Player& player, std::string_view accountID);
std::string NeighbourAt(const Player& player, int place);
// These two take each other's place.
void SwapPlaces(Player& player, std::string_view one, std::string_view other);

// Somebody of the group as a defender: with his place, and a rival with the bases that his level allows.
engine::JsonObject DefenderProfile(const Player& player, const Player& neighbour);

// Adds the potions that have grown back since somebody last looked.
void GrowPotions(Player& player);
// Takes {"HP": 1, "FP": 0, "RP": 0} from the stock, and refuses more than one battle allows.
void DrinkPotions(Player& player, Data drunk, int error);

void TellBattles(Player& player);

// The rivals' own attacks (Bouts.h).
std::optional<Bout> NextAssault(Player& target);
void SettleAssault(Player& target, const Bout& bout, const BoutResult& result);

// The group, for the ladder.
std::span<const Method> AssaultMethods();

}  // namespace devserver
