#pragma once

#include "devserver/game/guilds/Guilds.h"

// The wars of the guilds. One attacks for its stars, the other only defends, and both with those members who
// were veterans when it began. Its document has the form that clients read.
namespace devserver {

constexpr std::string_view WarBoard = "gw1";

// The war that a guild wages now.
class GuildWar {
public:
    // Refuses when the guild wages none.
    explicit GuildWar(Guild& attackers);
    static bool IsOn(const Guild& attackers);

    // Against the guild that stands nearest, but not against the last one again.
    static void Begin(Guild& attackers, std::string_view by);
    // For a war that the guild has lost, named "g5_g1_1700000000000".
    static void Avenge(Guild& attackers, std::string_view by, std::string_view lost);

    // Refuses whoever takes no part.
    engine::JsonObject& Attacker(std::string_view member);
    engine::JsonObject& Defender(int index);
    std::string DefenderId(int index);
    // Nobody else can attack the defender until then, unless the fight is counted earlier.
    void Hold(std::string_view attacker, int defender, int64_t until);
    void Count(std::string_view attacker, int defender, bool isWon);
    // Somebody calls the guild back, or it ends by itself.
    void End(std::string_view by = "");

    engine::JsonObject View() const;

private:
    friend void PassGuildWars(Player& asker);

    GuildWar(Guild& attackers, engine::JsonObject& war) : mAttackers(attackers), mWar(war) {}
    static engine::JsonObject Muster(Guild& attackers, Guild& defenders, bool isRevenge);
    static void Start(Guild& attackers, Guild& defenders, std::string_view by, bool isRevenge);
    static void Besiege(Guild& defenders);
    void Raid(std::string_view rival, bool isLate);
    // The attackers' side hears of each fight.
    void Announce(std::string_view kind, std::string_view attacker, int defender, int stars = 0);
    void Pass();
    bool IsWon() const;
    void Settle();

    Guild& mAttackers;
    engine::JsonObject& mWar;
};

// A guild that leads wars stands on their board; the others' place is -1.
void EnterWars(Guild& guild);
// All guilds that a rival leads do.
void RivalsEnterWars(World& world);
int WarRank(const Guild& guild);
int CountVeterans(const Guild& guild);
// What the guild has fought and suffered, the newest first.
engine::JsonArray PastWars(const Guild& guild);

// Rivals attack, wars end, and guilds are attacked by others.
void PassGuildWars(Player& asker);

}  // namespace devserver
