/*
 * Lets guild members fight the boss that is awake. The guild has to be registered first, by a
 * Start from someone above the plain Member role or by itself when its setting says so. Then
 * StartMatch opens a match for one player, and EndMatch scores it, grants the reward and shows the
 * ranking. Own and Awake throw when there is no guild or no boss, so the code after them can count
 * on both.
 */
#include "devserver/actions/Actions.h"
#include "devserver/game/guilds/Boss.h"
#include "devserver/game/guilds/Guilds.h"
#include "devserver/game/modes/Matches.h"

namespace devserver {

namespace {

constexpr char Mode[] = "boss";
constexpr int NotAllowed = 408, NoTicket = 4090, UnknownMatch = 4092, OldMatch = 4093;

Guild Own(const Player& player) {
    const std::string id = OwnGuild(player);
    Require(!id.empty(), "You have no guild.");
    return Guild(player.world, id);
}

std::string Awake(World& world) {
    const std::string boss = BossAwake(world);
    Require(!boss.empty(), "The boss is asleep.");
    return boss;
}

// Whoever looks in first starts it, and nobody else pays again.
void StartByItself(Player& player, Data) {
    Guild guild = Own(player);
    Awake(player.world);
    // Returns quietly in both cases, so a caller must ask IsRegistered afterwards, as StartMatch
    // does.
    if (IsRegistered(guild) || guild["_IsAutoBossStart"].Number() == 0) return;
    Register(guild);
    guild.Tell("GB_AUTO_START", {});
}

void Start(Player& player, Data) {
    Guild guild = Own(player);
    Require(guild.RoleOf(MemberId(player)) != Role::Member, "Your role in the guild does not allow that.",
            NotAllowed);
    Awake(player.world);
    // A second start is no error, but it neither registers nor tells the guild again.
    if (IsRegistered(guild)) return;
    Register(guild);
    guild.Tell("GB_START", {{"mid", MemberId(player)}});
}

void StartMatch(Player& player, Data arguments) {
    const Team team = arguments["heroes"].Pieces('|');
    player.CheckTeam(team);
    // He may have been inside since yesterday.
    StartByItself(player, arguments);
    // Read afresh, since StartByItself worked on a Guild of its own and may have left it
    // unregistered.
    Require(IsRegistered(Own(player)), "The guild has not registered for the boss.");
    const std::string boss = Awake(player.world);
    // Taken only once team, guild and boss have passed, so a refusal above costs no ticket.
    player.UseTicket("BossTicket", NoTicket);
    const std::string heroes = engine::Join(team, "|");
    const OpenedMatch match = OpenMatch(player, Mode, {{"team", heroes}});
    player.happenings["boss"] = {
        {"_id", match.id},
        {"seed", match.seed},
        {"nodeID", player.world.Find("BossPackage", "_Pack", BossPack)["NodeID"].Text()},
        {"bossID", boss},
        {"heroes", heroes}};
}

void EndMatch(Player& player, Data arguments) {
    const auto settle = [&](Data terms) {
        ScoreBoss(player, terms["team"].Pieces('|'), arguments["score"].Number());
        // The boss package names a node, and that node names the reward, which is rolled whatever
        // the score.
        const std::string node = player.world.Find("BossPackage", "_Pack", BossPack)["NodeID"].Text();
        const int reward = player.world.Row("NodeInfo", node)["RewardID"].Number();
        player.happenings["RewardInfo"] = player.Grant(Reward::Roll(player.world, reward));
        TellBossRank(player);
    };
    CloseMatch(player, Mode, arguments["matchid"].Text(), settle, {UnknownMatch, OldMatch});
}

void ShowRank(Player& player, Data) { TellBossRank(player); }

constexpr Action Actions[] = {{"GuildBossAutoStart", StartByItself},
                              {"GuildBossStart", Start},
                              {"GuildBossMatchStart", StartMatch},
                              {"GuildBossMatchEnd", EndMatch},
                              {"GuildBossInfo", ShowRank}};

}  // namespace

std::span<const Action> BossActions() { return Actions; }

}  // namespace devserver
