/*
 * Lets at most one rival's attack take place in a call. The first attack that has a bout is
 * decided by the referee, or by a die when there is none or it gives no result, and is then
 * settled.
 */
#include "devserver/game/Bouts.h"

#include "devserver/game/Matches.h"
#include "devserver/game/Rivals.h"
#include "devserver/game/Teams.h"

namespace devserver {

namespace {

// Others have their turn meanwhile, and the player too; but no second battle begins.
std::optional<BoutResult> AskReferee(Player& target, const Bout& bout) {
    constexpr int64_t Longest = 60 * Second;
    World& world = target.world;
    if (!world.referee) return std::nullopt;
    // The note carries its own end, so one that is left behind blocks the player for a minute at
    // most.
    target.Notes()["boutEnds"] = world.Now() + Longest;
    std::optional<BoutResult> result;
    world.StepAside([&] { result = world.referee(bout); });
    target.Notes().erase("boutEnds");
    // Others had their turn during StepAside, so the player catches up before the bout is settled.
    target.TakeUpNews();
    return result;
}

BoutResult AskDie(Player& target, const Bout& bout) {
    const int attacker = RoughTeamPower(bout.attacker), defender = RoughTeamPower(bout.defender);
    return {WinsByDie(target.world, attacker, defender), ReplayKey(target)};
}

}  // namespace

// A line for each mode in which rivals attack.
std::span<const Attack> RivalsAttacks() { return {}; }

void FightRivals(Player& target, std::span<const Attack> attacks) {
    const bool isBusy = IsFighting(target) || target["_server"]["boutEnds"].Time() > target.world.Now();
    if (isBusy) return;
    for (const Attack& attack : attacks) {
        const std::optional<Bout> bout = attack.next(target);
        if (!bout) continue;
        const std::optional<BoutResult> fought = AskReferee(target, *bout);
        return attack.settle(target, *bout, fought ? *fought : AskDie(target, *bout));
    }
}

}  // namespace devserver
