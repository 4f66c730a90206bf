/*
 * Stages battles in which rivals attack a player, from finding one that is due to settling it.
 * FightRivals takes the first due battle that a mode offers, gets a result from the referee or
 * else from a die, and hands it back to that mode. For duels, DueAttacker keeps a timetable in the
 * player's notes and picks the rival; CountAttack moves it on, and must come second because it
 * builds on the due time written there.
 */
#include "devserver/game/modes/Bouts.h"

#include "devserver/game/modes/Arena.h"
#include "devserver/game/modes/Assault.h"
#include "devserver/game/modes/Castles.h"
#include "devserver/game/modes/Cup.h"
#include "devserver/game/modes/History.h"
#include "devserver/game/modes/Matches.h"
#include "devserver/game/modes/Robbery.h"
#include "devserver/game/modes/Teams.h"
#include "devserver/game/world/Rivals.h"

namespace devserver {

namespace {

// The battle takes a while, during which others have their turn, and the player too; but no second one
// begins.
std::optional<BoutResult> AskReferee(Player& target, const Bout& bout) {
    constexpr int64_t Longest = Minute;
    World& world = target.world;
    if (!world.referee) return std::nullopt;
    // The mark must stand before others get their turn. FightRivals heeds it only until the time
    // it names, so one that is left behind lapses after a minute.
    target.Notes()["boutEnds"] = world.Now() + Longest;
    std::optional<BoutResult> result;
    world.StepAside([&] { result = world.referee(bout); });
    target.Notes().erase("boutEnds");
    target.TakeUpNews();
    return result;
}

// The powers come from the profiles in the bout, so the die judges the same teams that the referee
// is given.
BoutResult AskDie(Player& target, const Bout& bout) {
    World& world = target.world;
    const int attacker = TeamPower(world, bout.attacker), defender = TeamPower(world, bout.defender);
    return {WinsByDie(world, attacker, defender), ReplayKey(target)};
}

engine::JsonObject& AttacksOn(Player& target, const Rhythm& rhythm) {
    return ObjectAt(ObjectAt(target.Notes(), "attacks"), rhythm.mode);
}

}  // namespace

Player* DueAttacker(Player& target, const Rhythm& rhythm, int64_t truceEnd) {
    constexpr int64_t UntilFirst = 5 * Minute, MostOwed = 2;
    World& world = target.world;
    if (target["Level"].Number() < world.Find("UnlockProgression", "ID", rhythm.unlock)["Lv"].Number())
        return nullptr;
    engine::JsonObject& attacks = AttacksOn(target, rhythm);
    if (!attacks.contains("due")) attacks["due"] = world.Now() + UntilFirst;
    // After a long absence only a few attacks are made up for.
    const int64_t due =
        std::max({Data(attacks)["due"].Time(), world.Now() - (MostOwed - 1) * rhythm.pause, truceEnd});
    // "due" stays as it is: the player may still break the truce.
    if (due > world.Now()) return nullptr;
    // Writing the capped time back drops the older attacks. With a pause of 60 minutes and an
    // attack due 10 hours ago, due becomes 60 minutes ago; CountAttack moves it to now, so one
    // more may follow at once, and the next is an hour away.
    attacks["due"] = due;
    // An even count calls for the strong one. With 120 and 80 percent and a power of 1000, the
    // rivals sought have 1200, then 800.
    const int percent = Data(attacks)["count"].Number() % 2 == 0 ? rhythm.strong : rhythm.weak;
    return &RivalOfPower(world, TeamPower(world, target.profile) * percent / 100);
}

void CountAttack(Player& target, const Rhythm& rhythm) {
    engine::JsonObject& attacks = AttacksOn(target, rhythm);
    attacks["due"] = Data(attacks)["due"].Time() + rhythm.pause;
    attacks["count"] = Data(attacks)["count"].Number() + 1;
}

std::optional<Bout> NextDuel(Player& target, const Rhythm& rhythm, std::string_view record,
                             int64_t truceEnd) {
    const Player* rival = DueAttacker(target, rhythm, truceEnd);
    if (!rival) return std::nullopt;
    return Bout{.mode = std::string(rhythm.mode),
                .seed = target.world.Roll(std::numeric_limits<int>::max()),
                .attacker = ProfileOfTeam(*rival, DefenceIn(record, *rival)),
                .defender = ProfileOfTeam(target, DefenceIn(record, target))};
}

// Attacker and teams are read from the bout, because the player may have changed his own team
// while it was fought.
PastAttack CountDuel(Player& target, const Rhythm& rhythm, std::string_view record, const Bout& bout,
                     const BoutResult& result) {
    CountAttack(target, rhythm);
    // One that is made up for happens now: players are told of what is later than their last look.
    return {.mode = rhythm.mode,
            .attacker = target.world.Meet(Data(bout.attacker)["_id"].Text()),
            .defender = target,
            .attackers = TeamIn(record, bout.attacker),
            .defenders = TeamIn(record, bout.defender),
            .attackerWins = result.attackerWins,
            .replay = result.replay,
            .time = target.world.Now(),
            .more = {}};
}

// A line for each mode in which rivals attack.
std::span<const Attack> RivalsAttacks() {
    static constexpr Attack All[] = {{NextCupBattle, SettleCupBattle},
                                     {NextChallenge, SettleChallenge},
                                     {NextAssault, SettleAssault},
                                     {NextRobbery, SettleRobbery},
                                     {NextSiege, SettleSiege}};
    return All;
}

void FightRivals(Player& target, std::span<const Attack> attacks) {
    const bool isBusy = IsFighting(target) || target["_server"]["boutEnds"].Time() > target.world.Now();
    if (isBusy) return;
    for (const Attack& attack : attacks) {
        // The table's order is the order of precedence: once a battle is found, the remaining
        // modes wait for a later call.
        const std::optional<Bout> bout = attack.next(target);
        if (!bout) continue;
        const std::optional<BoutResult> fought = AskReferee(target, *bout);
        return attack.settle(target, *bout, fought ? *fought : AskDie(target, *bout));
    }
}

}  // namespace devserver
