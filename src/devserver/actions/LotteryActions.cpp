/*
 * Sells draws and hands out what they bring. Lottery checks the right to buy, takes the price and
 * finds the pack that lists the shop id; Draw then repeats the draw, asking PromisedHero first and
 * falling back on the weighted Roll, and HandOut turns each prize into an item, a new character or
 * soul stones. The count of draws in the player's notes links them, as it decides how long heroes
 * are promised.
 */
#include "devserver/actions/Actions.h"
#include "devserver/game/guilds/Guilds.h"

// Draws. Their prices are rows of "ShopItem"; their odds stand in content/Server/Lottery.json.
namespace devserver {

namespace {

using engine::JsonObject;

struct Prize {
    std::string id;  // of an item, a hero or a pet
    int count = 1;
    bool isPromised = false;  // no luck was needed
};

Data Rules(Player& player) { return player.world.Setting("Lottery"); }

Prize Roll(World& world, Data odds) {
    const std::vector<Data> lines = odds.Items();
    int total = 0;
    for (const Data line : lines) total += line["Weight"].Number();
    // At least 1, so that the dice have a side even when no line has any weight.
    int fallen = world.Roll(std::max(total, 1));
    for (const Data line : lines) {
        // With weights 70, 25 and 5, a roll of 80 leaves 10 after the first line and -15 after the
        // second, which wins.
        fallen -= line["Weight"].Number();
        const std::vector<std::string> ids = line["OneOf"].Pieces();
        // A winning line without ids passes the win on to the next line that has some, since
        // fallen stays below 0.
        if (fallen >= 0 || ids.empty()) continue;
        return {ids[static_cast<size_t>(world.Roll(static_cast<int>(ids.size())))], line["Count"].Number(1)};
    }
    throw Refusal{500, "This lottery has no prizes."};
}

// An account's first draws complete its first team.
std::optional<Prize> PromisedHero(Player& player) {
    if (player["_server"]["draws"].Number() >= Rules(player)["FirstDraws"].Number()) return std::nullopt;
    for (const std::string& hero : Rules(player)["FirstHeroes"].Pieces()) {
        // Heroes already owned are skipped, so each promised draw brings the next missing one of
        // the list.
        if (!player.Owns(hero)) return Prize{.id = hero, .isPromised = true};
    }
    return std::nullopt;
}

void TellEverybody(const Player& player, const std::string& hero) {
    player.world.Notify(Everybody,
                        JsonObject{{"t", "summonrarechar"}, {"n", player["Name"].Text()}, {"c", hero}});
}

// Answers what the client shows of it.
JsonObject HandOut(Player& player, const Prize& prize) {
    JsonObject shown{{"GraduatedItem", engine::Format("{0}@{1}", prize.id, prize.count)}};
    const Data character = player.world.Find("CharacterInfo", "_ID", prize.id);
    if (!character) {
        player.AddItem(prize.id, prize.count);
    } else if (player.Owns(prize.id)) {
        // A character cannot be owned twice: the second one becomes a fixed number of its soul
        // stones, and the client learns of the exchange through "HeroConvert".
        const int stones = Rules(player)["StonesForOwned"].Number();
        player.AddItem(character["SoulStoneID"].Text(), stones);
        shown["HeroConvert"] = engine::Format("{0}@{1}", prize.id, stones);
    } else {
        player.AddCharacter(prize.id);
        TellGuildOfFriend(player, prize.id);
        // The guild hears of promised heroes too, but everybody else only of those won by luck.
        if (!prize.isPromised) TellEverybody(player, prize.id);
    }
    return shown;
}

// A pack that the account's rules name is for VIPs only.
bool MayBuy(Player& player, int shopID) {
    bool isNamed = false;
    for (const Data rule : player.world.OnlyRow("GeneralInfo")["Account"]["LotteryPack"].Items()) {
        if (rule["ID"].Number() != shopID) continue;
        isNamed = true;
        const bool hasLevel = player["Level"].Number() >= rule["Level"].Number();
        // Several rules may name the same pack, and meeting both levels of one of them is enough.
        if (hasLevel && player.Vip() >= rule["VIPBUY"].Number()) return true;
    }
    return !isNamed;
}

void Draw(Player& player, Data pack, int draws) {
    engine::JsonArray shown;
    for (int draw = 1; draw <= draws; ++draw) {
        // Only the final draw of a series uses the other odds: in a series of ten that is the
        // tenth. A single draw uses "Odds".
        const Data odds = pack[draws > 1 && draw == draws ? "LastOfTen" : "Odds"];
        const std::optional<Prize> promised = PromisedHero(player);
        shown.push_back(HandOut(player, promised ? *promised : Roll(player.world, odds)));
        // Counted inside the loop because PromisedHero reads it before each draw. If "FirstDraws"
        // is 3, a new account's series of ten can have promises only in its first three.
        Increase(player.Notes(), "draws", 1);
    }
    player.Receive("LotteryPoint", draws * pack["Points"].Number());
    player.Count("lottery", {}, draws);
    player.happenings["ListRewardInfo"] = std::move(shown);
}

void Lottery(Player& player, Data arguments) {
    const std::string shopID = arguments["shopID"].Text();
    const Data row = player.world.Row("ShopItem", shopID);
    Require(MayBuy(player, row["_ID"].Number()), "This pack is for higher VIP levels.");
    // A video that was watched is paid in the same way, with the reward of its row.
    if (row["Cat"].Text() == "videoads") {
        Require(player.world.isPlayMoney, "This server has no videos.");
        player.UseTicket(row["Currency"].Text());
        const JsonObject shown = player.Grant(Reward::Roll(player.world, row["RewardID"].Number()));
        player.happenings["ListRewardInfo"] = engine::JsonArray{shown};
        return;
    }
    player.Pay(row["Currency"].Text(), row["Price"].Number());
    for (const auto& [name, pack] : Rules(player)["Packs"].Members()) {
        // "Draws" maps shop ids to numbers of draws, so one pack can be sold singly and in series
        // under different ids.
        if (const Data draws = pack["Draws"][shopID]) return Draw(player, pack, draws.Number());
    }
    throw Refusal{400, "This is no lottery."};
}

constexpr Action Actions[] = {{"Lottery", Lottery}};

}  // namespace

std::span<const Action> LotteryActions() { return Actions; }

}  // namespace devserver
