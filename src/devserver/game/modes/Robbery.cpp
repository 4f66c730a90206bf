/*
 * Handles robberies in both directions. OfferVictim prepares one by the player: it makes up goods
 * to suit the victim, takes nothing from him, and notes the offer under a fresh id with an end.
 * NextRobbery and SettleRobbery handle those that the player suffers. The shared duel code yields
 * a bout and counts its result; a win of the attacker costs the player real gold and items and
 * begins a truce, whose end NextRobbery passes on when it asks for the next bout.
 */
#include "devserver/game/modes/Robbery.h"

#include "devserver/Secrets.h"
#include "devserver/game/modes/History.h"
#include "devserver/game/modes/Matches.h"

namespace devserver {

namespace {

constexpr char Mode[] = "rob", Battles[] = "RobHistory";
constexpr Rhythm Robbers{
    .mode = Mode, .unlock = "Unlock_Robbery", .pause = 45 * Minute, .strong = 140, .weak = 70};

// Gold, two pieces of equipment, and now and then some stones.
Reward GoodsOf(const Player& victim) {
    constexpr int LeastGold = 400, GoldALevel = 80;
    constexpr int Pieces = 2, Slots = 6, HighestGrade = 4, Stones = 2, OnceIn = 4;
    World& world = victim.world;
    const std::vector<Data> heroes = victim["ListHero"].Items();
    // The first hero in the list decides, up to grade 4; without heroes it is 1. At grade 3, a
    // roll of 4 gives "itm_35".
    const int grade = heroes.empty() ? 1 : std::min(heroes.front()["Grade"].Number(1), HighestGrade);
    Reward goods;
    goods.amounts["Gold"] = LeastGold + GoldALevel * victim["Level"].Number();
    for (int piece = 0; piece < Pieces; ++piece)
        goods.items.push_back(engine::Format("itm_{0}{1}", grade, 1 + world.Roll(Slots)));
    if (world.Roll(OnceIn) == 0) goods.items.insert(goods.items.end(), Stones, "sou_almighty");
    return goods;
}

// Potions and equipment of which nobody misses one.
std::vector<std::string> LargeStacks(const Player& player) {
    // A stack has to hold at least 4, so that 3 are left when one is taken.
    constexpr int Missed = 3;
    std::vector<std::string> stacks;
    for (const auto& [item, count] : player["ListItem"].Members()) {
        const std::string type = player.world.Find("ItemInfo", "_ID", item)["Type"].Text();
        const bool isTempting = type == "equipable_item" || type == "consumable_item";
        if (isTempting && count.Number() > Missed) stacks.push_back(item);
    }
    return stacks;
}

Reward Rob(Player& victim) {
    constexpr int Percent = 5, MostGoldALevel = 100;
    constexpr size_t MostItems = 2;
    Reward loot;
    // With 12,345 gold at level 5, 12345 / 100 * 5 gives 615, and the level cuts that to 500.
    // Dividing first keeps the product from overflowing. With less than 100 gold nothing is lost.
    const int gold =
        std::min(victim.Balance("Gold") / 100 * Percent, MostGoldALevel * victim["Level"].Number());
    victim.Pay("Gold", gold);
    if (gold > 0) loot.amounts["Gold"] = gold;
    std::vector<std::string> stacks = LargeStacks(victim);
    while (!stacks.empty() && loot.items.size() < MostItems) {
        const auto stack = stacks.begin() + victim.world.Roll(static_cast<int>(stacks.size()));
        // The item is taken while its name is still there, since the next line moves it out.
        // Erasing the entry afterwards keeps a stack from being drawn twice.
        victim.TakeItem(*stack);
        loot.items.push_back(std::move(*stack));
        stacks.erase(stack);
    }
    return loot;
}

}  // namespace

void OfferVictim(Player& player, const Player& victim, const Reward& taken) {
    constexpr int64_t Patience = 3 * Minute;
    RequireTimeToFight(player);
    Reward goods = GoodsOf(victim);
    goods.Add(taken);
    const std::string id = NewSecret();
    const int64_t end = player.world.Now() + Patience;
    // This replaces the offer before, so that one at most is open. The goods are stored with it,
    // and are the same ones that the client is shown below.
    ObjectAt(player.Notes(), Mode) = {
        {"offer", id}, {"end", end}, {"victim", AccountId(victim.id)}, {"goods", goods.Write()}};
    ObjectAt(player.profile, "Rob")["_MatchingTimeOut"] = end;
    player.happenings["_robMatch"] = {{"matchingUDID", id},
                                      {"reward", goods.Write()},
                                      {"info", ProfileOfTeam(victim, DefenceIn("Rob", victim))}};
}

std::optional<Bout> NextRobbery(Player& target) {
    return NextDuel(target, Robbers, "Rob", target["Rob"]["_ProtectEnd"].Time());
}

void SettleRobbery(Player& target, const Bout& bout, const BoutResult& result) {
    constexpr int64_t Truce = 2 * Hour;
    PastAttack robbery = CountDuel(target, Robbers, "Rob", bout, result);
    if (robbery.attackerWins) {
        // The loot has to be in the record before BookAttack gets it. The truce counts from the
        // time of the attack and not of this call: one at 10:00 that is settled at 11:00 protects
        // until 12:00.
        robbery.more["reward"] = Rob(target).Write();
        ObjectAt(target.profile, "Rob")["_ProtectEnd"] = robbery.time + Truce;
    }
    BookAttack(robbery);
    // Rivals attack last in a request, so this answer may hold the history from before.
    if (target.happenings.contains(Battles)) target.happenings[Battles] = ShowHistory(target, Mode);
}

}  // namespace devserver
