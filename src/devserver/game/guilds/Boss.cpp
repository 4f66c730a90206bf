/*
 * Runs a daily boss contest among players and among guilds, with one score board for each per day.
 * SetBest feeds both boards, raising the guild's score by what the player's best has gained.
 * PassBossDay turns the day: it pays the ranks of the last recorded day, removes old boards and
 * lapsed registrations, and enters the rivals' scores for today. ScoreBoss checks neither the
 * boss's hours nor the registration; BossAwake and IsRegistered answer those questions for
 * callers.
 */
#include "devserver/game/guilds/Boss.h"

#include "devserver/game/guilds/Guilds.h"
#include "devserver/game/world/Boards.h"
#include "devserver/game/world/Dates.h"
#include "devserver/game/world/Mail.h"
#include "devserver/game/world/Rivals.h"

namespace devserver {

namespace {

using engine::JsonObject;

std::string PlayersBoard(int day) { return "boss:single_global:" + std::to_string(day); }
std::string GuildsBoard(int day) { return "boss:guild_global:" + std::to_string(day); }

Data Habits(World& world) { return world.Setting("Boss"); }
Data Package(World& world) { return world.Find("BossPackage", "_Pack", BossPack); }

// Keeps a score that beats the player's best of the day, and gives the guild the difference.
void SetBest(World& world, int day, const Player& player, int score) {
    // A best of 500 followed by 700 adds 200 to the guild, and a later 600 adds nothing. After a
    // change of guild, only further gains count for the new one.
    const int before = ScoreOf(world, PlayersBoard(day), player.id);
    if (score <= before) return;
    SetScore(world, PlayersBoard(day), player.id, score);
    const int64_t guild = GuildNumber(OwnGuild(player));
    if (guild == 0) return;
    SetScore(world, GuildsBoard(day), guild, ScoreOf(world, GuildsBoard(day), guild) + score - before);
}

// The seed is the day, so the rivals' scores never change afterwards.
void LetRivalsFight(World& world) {
    std::mt19937 dice(static_cast<uint32_t>(world.Today()));
    const Data habits = Habits(world);
    const int firstLevel = world.Find("UnlockProgression", "ID", "Unlock_Boss")["Lv"].Number();
    const int spread = habits["RivalsSpreadPercent"].Number();
    for (int number = 1; number <= Rivals; ++number) {
        const Player& rival = world.Meet(-number);
        if (rival["Level"].Number() < firstLevel) continue;
        // A spread of 20 gives 80 to 120 percent; the added 1 makes the upper end reachable.
        const int percent = 100 - spread + static_cast<int>(dice() % static_cast<uint32_t>(2 * spread + 1));
        // Multiplied in 64 bits, since the product can pass the range of an int before it is
        // divided by 100.
        const int64_t score =
            int64_t{TeamPower(world, rival.profile)} * habits["RivalsScore"].Number() * percent / 100;
        SetBest(world, world.Today(), rival, static_cast<int>(score));
    }
}

void MailPrize(const Player& player, std::string_view words, int rank, Data prize) {
    if (!prize) return;
    Mail(player, {.title = "_mail_bossTitle",
                  .content = std::string(words),
                  .arguments = {{"rank", rank}},
                  .gift = Reward::Read(prize)});
}

// The place of a member among those of the own guild.
int RankInGuild(World& world, const Guild& guild, int day, const Player& player) {
    // Equal scores share a place: 900, 700, 700 and 400 give the places 1, 2, 2 and 4.
    const int own = ScoreOf(world, PlayersBoard(day), player.id);
    return 1 + static_cast<int>(std::ranges::count_if(guild.Members(), [&](Data member) {
               return ScoreOf(world, PlayersBoard(day), PlayerNumber(member["jid"].Text())) > own;
           }));
}

void PayGuildRank(const Player& player, int day) {
    World& world = player.world;
    const std::string id = OwnGuild(player);
    const int guildRank = id.empty() ? 0 : RankOf(world, GuildsBoard(day), GuildNumber(id));
    // A player without a guild has rank 0 and gets no guild prize.
    if (guildRank == 0) return;
    for (const Data row : world.Table("BossGuildReward").Items()) {
        // The first row that holds the guild's rank decides, and the member's place within the
        // guild then picks the prize from it.
        if (!HoldsRank("Rank|" + row["_GuildRank"].Text(), guildRank)) continue;
        return MailPrize(player, "_mail_bossGuildWords", guildRank,
                         PrizeOfRank(row, RankInGuild(world, Guild(world, id), day, player)));
    }
}

void PayRanks(World& world, int day) {
    // The fighters are collected first, so that reading the board is over before Mail writes to
    // the database. Rivals have negative numbers and are left out, as are scores of 0.
    std::vector<int64_t> fighters;
    Query players(world.database, "select member from score where board = ? and member > 0 and score > 0",
                  {PlayersBoard(day)});
    while (players.Next()) fighters.push_back(players.Integer(0));
    for (const int64_t fighter : fighters) {
        const Player& player = world.Meet(fighter);
        const int rank = RankOf(world, PlayersBoard(day), fighter);
        MailPrize(player, "_mail_bossWords", rank, PrizeOfRank(world.OnlyRow("BossReward"), rank));
        PayGuildRank(player, day);
    }
}

// What has been paid goes. Only yesterday's boards stay, for which clients ask while the boss naps.
void ForgetPaidBoards(World& world) {
    const int today = world.Today(), yesterday = today - 1;
    Run(world.database, "delete from score where board glob 'boss:*' and board not in (?, ?, ?, ?)",
        {PlayersBoard(today), GuildsBoard(today), PlayersBoard(yesterday), GuildsBoard(yesterday)});
}

// The first moment of tomorrow: day 100 ends at 101 * Day.
int64_t EndOfToday(const World& world) { return (world.Today() + 1) * Day; }

}  // namespace

// An empty text means that no boss is awake. Within the opening hours the first boss whose own
// window holds the present time is chosen; if no window does, the first of the list stands in.
std::string BossAwake(World& world) {
    const int64_t sinceMidnight = world.Now() % Day;
    const Data hours = world.Setting("GAME_CONFIG")["Boss"][std::to_string(BossPack)];
    const auto bosses = Package(world)["CharID"].Members();
    if (bosses.empty() || !IsWithin(hours["time"], sinceMidnight)) return "";
    const auto present =
        std::ranges::find_if(bosses, [&](const auto& boss) { return IsWithin(boss.second, sinceMidnight); });
    return present == bosses.end() ? bosses.front().first : present->first;
}

// Register stores the end of its day, so a registration lapses by itself at midnight: the stored
// time no longer equals the new day's end.
bool IsRegistered(const Guild& guild) { return guild["GBoss"]["_time"].Time() == EndOfToday(guild.world); }

void Register(Guild& guild) {
    const int price = guild.world.OnlyRow("GeneralInfo")["Boss"]["RegisterGuildPoint"].Number();
    // Checked before the points are taken, so a refusal costs the guild nothing. Having exactly
    // the price is enough.
    Require(guild["GuildPoint"].Number() >= price, "The guild has too few points.");
    Increase(guild.Settings(), "GuildPoint", -price);
    guild.Settings()["GBoss"] = {{"enable", true}, {"pack", BossPack}, {"_time", EndOfToday(guild.world)}};
}

void ScoreBoss(Player& player, const Team& team, int score) {
    // The reported score is bounded by the team's power. With a power of 1000 and a "MostScore" of
    // 50, a report of 80000 counts as 50000. "MostScore" must not be negative, because std::clamp
    // needs an upper bound no lower than 0.
    const int most =
        TeamPower(player.world, player.profile, team) * Habits(player.world)["MostScore"].Number();
    const int damage = std::clamp(score, 0, most);
    SetBest(player.world, player.world.Today(), player, damage);
    // Counts the damage of each fight, even of one that does not beat the day's best.
    player.Count("boss_damage", {}, damage);
}

void TellBossRank(Player& player) {
    constexpr int Reach = 5;
    player.happenings["bosslb"] = {
        {"singlelb", BoardAround(player, PlayersBoard(player.world.Today()), Reach)}};
}

void PassBossDay(Player& asker) {
    World& world = asker.world;
    JsonObject& state = world.Shared("boss");
    const int last = engine::Get<int>(state, "day");
    // The first call of a day does the work, and later ones end here.
    if (last == world.Today()) return;
    state["day"] = world.Today();
    // The last recorded day may lie further back than yesterday. Its boards must be paid before
    // ForgetPaidBoards deletes them.
    if (last > 0) PayRanks(world, last);
    ForgetPaidBoards(world);
    for (Guild& guild : AllGuilds(world)) {
        // A registration that already holds for today is kept.
        if (!IsRegistered(guild)) guild.Settings()["GBoss"] = {{"enable", false}};
    }
    LetRivalsFight(world);
}

}  // namespace devserver
