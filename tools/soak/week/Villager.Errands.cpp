/*
 * Plays the camp, the elites and the replays for missing stars, each given up early when tickets,
 * energy, level or power do not suffice. Train ties the last two together: an elite comes first, a
 * replay if no elite was fought, and the inherited training if neither was. A defeat sets a power
 * that the team must reach before the next try, kept in a field between calls.
 */
#include "Villager.h"

#include "engine/Text.h"

using engine::Format;

namespace {

constexpr int EnergyOfFight = 6;

}  // namespace

void Villager::RunCrusade() {
    Press("Crusade").WaitFor("Packages").Wait(1);
    if (!Owns("CrusadeTicket", 1) || !Owns("Energy", EnergyOfFight)) return;
    // From the hardest down, the first that can be tapped is taken. If none can, the screen check
    // below ends the visit.
    for (const char* level : {"Level 25", "Level 20", "Level 15"}) {
        if (!CanTap(level)) continue;
        Press(level).WaitFor("Requirement").Settle();
        break;
    }
    if (Screen() != "CrusadeNodeInfoPanel" || Sees("BlockTime")) return;
    Press("Change").SendTeam();
    WaitFor("Requirement").Settle();
    if (!CanTap("Panel/Fight")) return;
    Press("Panel/Fight");
    const auto isWon = [this] { return Sees("PopupCrusadeVictory"); };
    // A failed test ends the loop too, as the popup might otherwise never come.
    while (!isWon() && !Sees("PopupCrusadeDefeat") && !testing::Test::HasFailure()) {
        CastUltimates();
        Wait(GlanceSeconds);
    }
    Wait(ReadingSeconds);
    Note(isWon() ? "crusade won" : "crusade lost");
    if (CanTap("Onward")) Press("Onward");
    Press("Quit");
}

void Villager::FightElite() { FightNextElite(); }

bool Villager::FightNextElite() {
    constexpr int Opens = 11;
    // Stops at the first elite that is open and has no stars yet; running past LastNode means
    // there is none.
    int node = 1;
    while (node <= LastNode() && (!IsOpen(Elites + node) || StarsAt(Elites + node) > 0)) ++node;
    if (node > LastNode() || Level() < Opens || PartyPower() < mPowerForElite) return false;
    OpenNode(node);
    Press("Camp_1");
    if (!HasEnergy() || !CanTap("Campaign/Go")) return false;
    const bool hasWon = FightOut();
    Note(hasWon ? "elite won" : "elite lost");
    // After a defeat he waits for a tenth more power: 1000 now asks for 1100. A win clears the
    // bar.
    mPowerForElite = hasWon ? 0 : PartyPower() * 11 / 10;
    return true;
}

bool Villager::EarnStars(int lastWon) {
    // Nodes without stars pass as mastered as well, so the search stops only at those won with too
    // few.
    const auto isMastered = [](int node) {
        const int stars = StarsAt(MainRoad + node);
        return stars <= 0 || stars == MostStars;
    };
    int node = 1;
    while (node <= lastWon && isMastered(node)) ++node;
    if (node > lastWon || PartyPower() < mPowerForStars) return false;
    OpenNode(node);
    if (!HasEnergy()) {
        GoHome();
        return false;
    }
    Fight();
    Note(isMastered(node) ? "three stars" : "too few stars");
    mPowerForStars = isMastered(node) ? 0 : PartyPower() * 11 / 10;
    return true;
}

// Before he repeats what he has mastered, he has other goals: elites, and the stars that open them.
bool Villager::Train(int lastWon) {
    // Setting the begin back by the seconds already gathered makes the later subtraction add up:
    // 30 before and 20 now give 50.
    const double begin = clock.seconds - mSecondsElsewhere;
    const bool hasFought = FightNextElite();
    Leave();
    if (!hasFought && !EarnStars(lastWon)) return Newcomer::Train(lastWon);
    SpendSpoils();
    mSecondsElsewhere = clock.seconds - begin;
    return true;
}
