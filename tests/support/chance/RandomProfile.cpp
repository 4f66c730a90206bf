/*
 * Draws test accounts from a Dice. RandomProfile rolls the level and the road position at once and
 * leaves the rest to a change that runs on the account later: characters first, then goods,
 * castles and a guild. That change makes its own Dice from a seed, so its rolls do not depend on
 * what the caller draws in between. RaiseAtRandom sets up a single character record, for these
 * accounts and for other callers.
 */
#include "support/chance/RandomProfile.h"

#include "devserver/game/guilds/GuildWar.h"
#include "devserver/game/guilds/Guilds.h"
#include "devserver/game/modes/Campaign.h"
#include "devserver/game/modes/Castles.h"
#include "devserver/game/player/Player.h"
#include "support/Road.h"
#include "support/chance/Dice.h"

using Account = devserver::Player;
using engine::JsonArray;
using engine::JsonObject;
namespace Role = devserver::Role;

namespace {

constexpr const char* Castles[] = {"22008", "22016", "22024"};
constexpr int StarsBeyondQuality = 2, HighestGrade = 4;
constexpr int GemAbilities[] = {100001, 100002, 100003, 100004, 100005};
constexpr int TabletAbilities[] = {200001, 200002, 200003};
constexpr int HighestGemLevel = 15;
constexpr int Amounts[] = {0, 1, 7, 50, 600, 20'000, 5'000'000};
constexpr std::string_view Roles[] = {Role::Leader, Role::Elder, Role::Member};
constexpr const char* Purses[] = {
    "Gold",          "Diamond",    "Energy",        "RaidTicket",    "CastleTicket", "PkTicket",
    "RobberyTicket", "BossTicket", "CrusadeTicket", "TrainingPoint", "LotteryPoint", "GuildCoin",
    "AGold",         "MGold",      "AssaultHP",     "LGTicket",      "LDTicket"};
// Two zeros in six leave about a third of the items out of a poor account.
constexpr int Stacks[] = {0, 0, 1, 2, 30, 400};

JsonObject RandomAbilities(Dice& dice) {
    JsonObject levels;
    // The two id ranges do not overlap, so the object gets two keys, such as "100003" and
    // "200001".
    for (const int ability : {dice.Pick(GemAbilities), dice.Pick(TabletAbilities)})
        levels[engine::ToText(ability)] = dice.Between(1, HighestGemLevel);
    return levels;
}

JsonArray LooseStones(std::string_view type, std::span<const int> abilities, Dice& dice) {
    JsonArray stones;
    // Counting down gives distinct ids: a roll of 2 makes gem_fire_2 and gem_fire_1, a roll of 0
    // an empty list.
    for (int count = dice.Between(0, 3); count > 0; --count) {
        const JsonObject ability{{"skillID", dice.Pick(abilities)}, {"offset", dice.Between(0, 1)}};
        const JsonObject data{{"level", dice.Between(1, HighestGemLevel)}, {"skill", JsonArray{ability}}};
        stones.push_back({{"_id", engine::Format("{0}_{1}", type, count)}, {"type", type}, {"data", data}});
    }
    return stones;
}

void GiveCharacters(Account& account, Dice& dice) {
    // Rolled once per account, so that some accounts are generous throughout and others sparse.
    const int rarity = dice.OneIn(2) ? 1 : dice.Between(2, 4);
    for (const devserver::Data row : account.world.Table("CharacterInfo").Items()) {
        const std::string id = row["_ID"].Text();
        if (!row["SoulStoneID"].Text().empty() && !account.Owns(id) && dice.OneIn(rarity))
            account.AddCharacter(id);
        if (account.Owns(id) && dice.OneIn(2)) RaiseAtRandom(account, id, dice);
    }
}

void GiveGoods(Account& account, Dice& dice) {
    const bool isRich = dice.OneIn(2);
    for (const devserver::Data row : account.world.Table("ItemInfo").Items()) {
        const std::string id = row["_ID"].Text();
        // Stones are records of their own and not stacks; LooseStones writes them below.
        if (id.starts_with("gem_") || id.starts_with("rcp_")) continue;
        if (const int count = isRich ? dice.Between(1, 400) : dice.Pick(Stacks)) account.AddItem(id, count);
    }
    for (const char* currency : Purses)
        account.Receive(currency, isRich ? dice.Between(500, 900'000) : dice.Pick(Amounts));
    account.profile["Gem"] = LooseStones("gem_fire", GemAbilities, dice);
    account.profile["Tablet"] = LooseStones("rcp_1", TabletAbilities, dice);
}

// Of rivals, with a war behind them. Whoever leads it takes the place of one, who wishes him well.
void JoinGuild(Account& account, std::string_view role) {
    devserver::Guild guild(account.world, "g1");
    // Read before the demotion, because the war below is still begun in this member's name.
    const std::string leader = guild.LeaderId();
    // Steps down before Admit, so that the guild does not get two leaders.
    if (role == Role::Leader) guild.SetRole(leader, Role::Member);
    guild.Admit(account, role);
    JsonObject& today = guild.Today(devserver::MemberId(account));
    today["w_by"] = leader;
    today["w_by_lv"] = 1;

    devserver::EnterWars(guild);
    devserver::GuildWar::Begin(guild, leader);
    devserver::GuildWar(guild).End();
}

}  // namespace

Profile RandomProfile(Dice& dice, int leastLevel) {
    Profile profile;
    // One below the first node stands for a player who has won nothing yet.
    profile.Level(dice.Between(leastLevel, HighestLevel))
        .Won(dice.Between(Road::FirstNodeID - 1, Road::LastNodeID()));
    // The seed is drawn now and kept by value, so the change needs no reference to the caller's
    // dice, which may be gone when it runs.
    return profile.With([seed = dice.NewSeed()](Account& account) {
        Dice own(seed);
        GiveCharacters(account, own);
        GiveGoods(account, own);
        for (const char* castle : Castles) {
            if (own.OneIn(4)) continue;
            devserver::NoteWin(account, account.world.Row("NodeInfo", castle), 1);
            devserver::ClaimCastle(account, castle);
        }
        if (!own.OneIn(8)) JoinGuild(account, own.Pick(Roles));
    });
}

void RaiseAtRandom(Account& account, std::string_view characterID, Dice& dice) {
    RaiseAtRandom(account.Character(characterID), characterID, account["Level"].Number(), dice);
}

void RaiseAtRandom(JsonObject& character, std::string_view id, int accountLevel, Dice& dice) {
    const int level = dice.Between(1, accountLevel), star = dice.Between(1, MostStars);
    const bool isHero = id.starts_with('h');
    const int grade = isHero ? dice.Between(1, HighestGrade) : 1;
    // A slot whose grade is not reached stays at 0; the others never exceed the character's own
    // level.
    const auto skillFrom = [&](int firstGrade) { return grade >= firstGrade ? dice.Between(1, level) : 0; };

    character["Level"] = level;
    character["Star"] = star;
    // Stars 1 to 3 give quality 1, then each star adds one, up to 5 at 7 stars.
    character["Quality"] = std::max(star - StarsBeyondQuality, 1);
    character["Grade"] = grade;
    // At grade 2 the first three slots get 1 to level and the fourth 0; the fifth is 1 at any
    // grade.
    character["Skills"] = {skillFrom(1), skillFrom(1), skillFrom(2), skillFrom(3), 1};
    if (isHero && dice.OneIn(2)) character["GemTablet"] = {{"_v", 1}, {"Ability", RandomAbilities(dice)}};
}
