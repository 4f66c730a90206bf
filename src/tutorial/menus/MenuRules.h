#pragma once

#include "tutorial/TutorialSteps.h"

#include <span>
#include <string_view>

class CUxBase;
class ZUserProfile;

// How the menus teach: each screen has a table of rules, and of those the first that holds decides.
namespace MenuRules {

// A screen tells where the player is.
struct Moment {
    CUxBase& screen;
    std::string_view note;
    ZUserProfile& player;
};
using Condition = bool (*)(const Moment& moment);
using Deed = void (*)(const Moment& moment);

// In place of an overlay: takes the last one away.
constexpr std::string_view Nothing = "nothing";

struct Rule {
    TutorialSteps::Stretch at;
    std::string_view note = "";    // what the screen has to tell; "" for anything
    std::string_view unlock = "";  // a feature that the account's level must have opened
    Condition when = nullptr;

    // What follows, in this order. The progress stays on this device until the next checkpoint.
    int moveTo = 0;
    Deed first = nullptr;
    std::string_view overlay = "";
};

struct ScreenRules {
    std::string_view screen;
    std::span<const Rule> rules;
    // Comes before them, and decides whether they count.
    Condition begins = nullptr;
};

// Each family of screens has its own tables.
std::span<const ScreenRules> OfVillage();
std::span<const ScreenRules> OfRoad();
std::span<const ScreenRules> OfHeroes();
std::span<const ScreenRules> OfGuild();
std::span<const ScreenRules> OfModes();

void Apply(std::span<const Rule> rules, const Moment& moment);

// For the tables

constexpr TutorialSteps::Stretch Always{0, TutorialSteps::Finished};

bool HasReached(const Moment& moment, int node);
template <int Node>
bool HasReached(const Moment& moment) {
    return HasReached(moment, Node);
}
// The battle that has just ended was the first win of that node, and the last on the road.
bool HasJustWon(const Moment& moment, int node);
template <int Node>
bool HasJustWon(const Moment& moment) {
    return HasJustWon(moment, Node);
}
// Fewer than three heroes, or as many and more.
bool LacksThirdHero(const Moment& moment);
bool HasThirdHero(const Moment& moment);
// Nobody of these three could drink another potion.
bool AreThreeHeroesFull(const Moment& moment);
void StopVoices(const Moment& moment);

}  // namespace MenuRules
