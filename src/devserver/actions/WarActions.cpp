/*
 * Lets guild members run a war and fight in it. Leaders and elders register, start, avenge or end
 * a war, which the guild pays for in points before it begins; Rank also sends guilds led by rivals
 * to war. A member's fight goes from StartMatch, which checks the target, takes the payment, holds
 * the target and opens a match, to EndMatch, which counts the result if the same war is still on.
 * GuildWar works on the guild's state, so the actions fetch the guild first and wrap it when
 * needed.
 */
#include "devserver/actions/Actions.h"
#include "devserver/game/guilds/GuildWar.h"
#include "devserver/game/modes/Assault.h"
#include "devserver/game/modes/Matches.h"
#include "devserver/game/modes/Teams.h"
#include "devserver/game/world/Rivals.h"

// The wars of the guilds, as their members fight them.
namespace devserver {

namespace {

using engine::JsonArray;
using engine::JsonObject;

// What clients tell apart when an attack cannot begin.
constexpr int CannotPay = 4090, IsFought = 4092, NothingToWin = 4093;
// The mode under which matches are opened and closed; StartMatch and EndMatch must agree on it.
constexpr const char* Badge = "gw";

Guild Commanded(const Player& player) { return GuildLedBy(player, {Role::Leader, Role::Elder}); }

Data Rules(const Player& player) { return player.world.OnlyRow("GuildInfo")["War"]; }

int PriceOfWar(const Guild& guild) {
    return guild.world.OnlyRow("GuildInfo")["War"]["Register"]["GuildPoint"].Number();
}

bool CanPayForWar(const Guild& guild) { return guild["GuildPoint"].Number() >= PriceOfWar(guild); }

// Must come before the war begins, since it refuses a guild that is at war already. The points are
// taken after both checks.
void PayForWar(Guild& guild) {
    Require(!GuildWar::IsOn(guild), "Your guild is at war already.");
    Require(CanPayForWar(guild), "Your guild has too few points.");
    Increase(guild.Settings(), "GuildPoint", -PriceOfWar(guild));
}

// A rival who leads takes his guild to war once a day, when a veteran asks for it.
void Rank(Player& player, Data) {
    Guild guild = GuildOf(player);
    // Rivals have negative player numbers.
    const bool isLedByRival = PlayerNumber(guild.LeaderId()) < 0;
    if (isLedByRival || WarRank(guild) > 0) EnterWars(guild);
    const int opens = player.world.Find("UnlockProgression", "ID", "Unlock_GuildWar")["Lv"].Number();
    const int today = player.world.Today();
    // Most requests end here, with no war begun. Besides the day, the war under way, the points of
    // the guild and the level at which this player unlocks guild wars all count.
    if (!isLedByRival || GuildWar::IsOn(guild) || !CanPayForWar(guild) || player["Level"].Number() < opens ||
        engine::Get<int>(guild.Notes(), "warDay") == today)
        return;
    // Noted when the war begins, so a war that ends early is not followed by another on the same
    // day.
    guild.Notes()["warDay"] = today;
    PayForWar(guild);
    GuildWar::Begin(guild, guild.LeaderId());
}

void Register(Player& player, Data) {
    Guild guild = Commanded(player);
    Require(CountVeterans(guild) >= Rules(player)["RegisterCondition"]["NumValidMember"].Number(),
            "Your guild has too few veterans.");
    // Registering costs no points; it gives the guild the rank that Start asks for.
    EnterWars(guild);
}

// Whom clients name as the target is not asked for.
void Start(Player& player, Data) {
    Guild guild = Commanded(player);
    Require(WarRank(guild) > 0, "Your guild has not registered.");
    PayForWar(guild);
    GuildWar::Begin(guild, MemberId(player));
}

void Revenge(Player& player, Data arguments) {
    Guild guild = Commanded(player);
    PayForWar(guild);
    // Revenge costs twice: points of the guild and diamonds of the member who orders it. Unlike
    // Start, it does not ask for a rank.
    player.Pay("Diamond", Rules(player)["DiamondForRevenge"].Number());
    GuildWar::Avenge(guild, MemberId(player), arguments["logID"].Text());
}

void Retreat(Player& player, Data) {
    Guild guild = Commanded(player);
    GuildWar(guild).End(MemberId(player));
}

void Show(Player& player, Data) {
    Guild guild = GuildOf(player);
    player.happenings["GWBattle"] = GuildWar(guild).View();
}

void ShowPast(Player& player, Data) { player.happenings["GWBattleLog"] = PastWars(GuildOf(player)); }

// The bases of a player stand even if he has never been to see them.
void BuildBases(Player& player) {
    if (!player["Assault"]["BaseLevel"]) AssaultOf(player);
}

// A rival lends his name to the bases of somebody weaker: an even fight is all but lost.
JsonObject DefenderOf(Player& player, const std::string& id) {
    Player& defender = player.world.Meet(id);
    if (!defender.IsRival()) {
        BuildBases(defender);
        return DefenderProfile(player, defender);
    }
    // Multiplied before it is divided, to stay in whole numbers: level 33 gives 231 / 10 = 23. The
    // negative product below is the number of a rival of that level.
    const int level = defender["Level"].Number() * 7 / 10;
    const Player& weaker = player.world.Meet(-level * RivalsALevel);
    JsonObject shown = DefenderProfile(player, weaker);
    // An empty team will do, because just the fields that name the rival are copied over. The
    // bases shown remain those of the weaker one.
    const JsonObject own = ProfileOfTeam(defender, {});
    for (const char* key : {"_id", "Name", "Avatar", "Frame", "Level"}) {
        if (own.contains(key)) shown[key] = own.at(key);
    }
    return shown;
}

void QueryDefender(Player& player, Data arguments) {
    Guild guild = GuildOf(player);
    player.happenings["GWDefenderInfo"] =
        DefenderOf(player, GuildWar(guild).DefenderId(arguments["targetIndex"].Number()));
}

void PayForAttack(Player& player, JsonObject& record) {
    // Tickets go first; while there are some, neither diamonds nor buyCount are touched.
    if (Data(record)["AtkTicket"].Number() > 0) return Increase(record, "AtkTicket", -1);
    const std::vector<Data> prices = Rules(player)["DiamondForExtraAttacks"].Items();
    // The number bought so far picks the price, and the last price holds from then on: with 10, 20
    // and 50, the fifth extra attack costs 50. Without a list of prices the attack is free but
    // still counted.
    const auto bought = static_cast<size_t>(Data(record)["buyCount"].Number());
    if (!prices.empty())
        player.Pay("Diamond", prices[std::min(bought, prices.size() - 1)].Number(), CannotPay);
    Increase(record, "buyCount", 1);
}

void StartMatch(Player& player, Data arguments) {
    constexpr int64_t HeldFor = 5 * Minute;
    const Team team = arguments["attackChars"].Pieces('_');
    player.CheckTeam(team);
    BuildBases(player);
    Guild guild = GuildOf(player);
    GuildWar war(guild);
    const int index = arguments["targetIndex"].Number();
    const std::string self = MemberId(player), targetID = war.DefenderId(index);
    const Data target(war.Defender(index));
    const std::vector<Data> winners = target["block"].Items();
    // A target is closed to a member when its stars are gone or when his ID is in its "block"
    // list; others may still attack it.
    Require(target["currentStar"].Number() > 0 &&
                std::ranges::none_of(winners, [&](Data winner) { return winner.Text() == self; }),
            "There is nothing left to win.", NothingToWin);
    // A hold that has run out no longer keeps others away, so a fight that was broken off frees
    // its target after five minutes.
    Require(target["status"].Text() == "idle" || target["timeout"].Time() < guild.now,
            "Somebody else fights there.", IsFought);
    // Comes after the checks, so a target that cannot be attacked costs nothing, and before Hold,
    // so a member who cannot pay does not block it.
    PayForAttack(player, war.Attacker(self));
    war.Hold(self, index, guild.now + HeldFor);
    // The terms keep the war's ID and the index because the war may be over, or another begun, by
    // the time the result arrives.
    const OpenedMatch match = OpenMatch(
        player, Badge, {{"team", engine::Join(team, "_")}, {"war", war.View()["id"]}, {"index", index}});
    player.happenings["GWMatchData"] = {{"mid", match.id},
                                        {"seed", match.seed},
                                        {"atkHero", JsonArray(team.begin(), team.end())},
                                        {"me", ProfileOfTeam(player, team)},
                                        {"target", DefenderOf(player, targetID)}};
}

// What comes after the war has ended counts no more.
void EndMatch(Player& player, Data arguments) {
    constexpr int PotionsInvalid = 4091;
    const std::optional<engine::Json> potions = engine::ParseJson(arguments["potions"].Text());
    // Works with references to this call's variables, potions among them, so CloseMatch has to run
    // it before it returns.
    const auto settle = [&](Data terms) {
        // Potions are settled first: they were used in the fight even if its result no longer
        // counts.
        DrinkPotions(player, potions ? Data(*potions) : Data(), PotionsInvalid);
        Guild guild = GuildOf(player);
        // Both tests are needed: the guild may be at peace, or in a later war with another ID.
        if (!GuildWar::IsOn(guild) || guild["GW"]["Battle"]["bid"].Text() != terms["war"].Text()) return;
        GuildWar war(guild);
        war.Count(MemberId(player), terms["index"].Number(), arguments["status"].Text() == "win");
        // Taken after Count, so the client sees the standing with this fight in it.
        player.happenings["GWBattle"] = war.View();
    };
    CloseMatch(player, Badge, arguments["matchID"].Text(), settle);
}

// "GuildWarBattleEnd" ends the whole war and is for leaders and elders; a single fight ends with
// "GuildWarMatchEnd".
constexpr Action Actions[] = {{"GuildWarRank", Rank},
                              {"GuildWarRegister", Register},
                              {"GuildWarStart", Start},
                              {"GuildWarRevenge", Revenge},
                              {"GuildWarBattleEnd", Retreat},
                              {"GuildWarBattleInfo", Show},
                              {"GuildWarBattleLog", ShowPast},
                              {"GuildWarBattleQueryDefender", QueryDefender},
                              {"GuildWarMatchStart", StartMatch},
                              {"GuildWarMatchEnd", EndMatch}};

}  // namespace

std::span<const Action> WarActions() { return Actions; }

}  // namespace devserver
