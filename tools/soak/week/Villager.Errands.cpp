#include "Villager.h"

#include "engine/Text.h"

using engine::Format;

namespace {

constexpr int EnergyOfFight = 6;

}  // namespace

void Villager::RunCrusade() {
    Press("Crusade").WaitFor("Packages").Wait(1);
    if (!Owns("CrusadeTicket", 1) || !Owns("Energy", EnergyOfFight)) return;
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
    while (!isWon() && !Sees("PopupCrusadeDefeat") && !testing::Test::HasFailure()) {
        CastUltimates();
        Wait(GlanceSeconds);
    }
    Wait(ReadingSeconds);
    Note(isWon() ? "crusade won" : "crusade lost");
    if (CanTap("Onward")) Press("Onward");
    Press("Quit");
}

// When the road is behind him, they are the next one.
void Villager::FightElites() {
    while (FightNextElite() && LastNodeWon() == LastNode) Leave();
}

bool Villager::FightNextElite() {
    int node = 1;
    while (node <= LastNode && (!IsOpen(Elites + node) || StarsAt(Elites + node) > 0)) ++node;
    if (node > LastNode) return false;
    OpenNode(node);
    Press("Camp_1");
    if (!HasEnergy() || !CanTap("Campaign/Go")) return false;
    const bool hasWon = FightOut();
    Note(hasWon ? "elite won" : "elite lost");
    return hasWon;
}
