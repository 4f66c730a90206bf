/*
 * Runs campaign fights and keeps the player's progress through the nodes. Begin checks the team,
 * takes the price and rolls the reward, which is stored in the terms of the match; End closes the
 * match, and Win pays out from those terms, not from what the client sends. Progress lies in the
 * profile's "Campaign" record: "ListNode" maps each open node to its stars, and "Status" holds the
 * tries of elite nodes. NoteWin writes the stars before it opens the following nodes, since their
 * conditions read them.
 */
#include "devserver/game/modes/Campaign.h"

#include "devserver/Form.h"
#include "devserver/Methods.h"
#include "devserver/game/modes/Castles.h"
#include "devserver/game/modes/Matches.h"
#include "devserver/game/player/Visit.h"

namespace devserver {

namespace {

using engine::Json;
using engine::JsonObject;

constexpr int MostStars = 3;
// What a side node has once it is won.
constexpr int NoStars = -1;
// The client knows refusals by these numbers.
constexpr int NotEnoughEnergy = 412;

Data Rules(const Player& player) { return player.world.Setting("Campaign"); }

JsonObject& Record(Player& player) { return ObjectAt(player.profile, "Campaign"); }

// A side node is fought once, and gives no stars.
bool IsSideNode(Data node) { return node["Type"].Text() == "Campaign_Extra"; }

Data EntryOf(const Player& player, Data node) { return player["Campaign"]["ListNode"][node["_ID"].Text()]; }

// What counts is that the entry exists, not its value: Open stores 0, and such a node must be open
// to be fought at all.
bool IsOpen(const Player& player, Data node) { return bool(EntryOf(player, node)); }

// Not "> 0", because a won side node holds -1.
bool HasWon(const Player& player, Data node) { return StarsOf(player, node) != 0; }

JsonObject& TriesOf(Player& player, Data elite) {
    return ObjectAt(ObjectAt(Record(player), "Status"), elite["_ID"].Text());
}

JsonObject FreshTries(const Player& player) {
    return {{"Turn", Rules(player)["EliteTries"].Number()},
            {"ResetTimes", player.VipRow()["Elite_ResetTimes"].Number()}};
}

// "20003:3|20004:1": the stars that other nodes must have.
bool MeetsConstraint(const Player& player, Data node) {
    // All conditions must hold: with 3 stars on 20003 and none on 20004, the example above fails.
    // A piece without a colon asks for nothing, and an unreadable number of stars counts as 0.
    return std::ranges::all_of(node["Constraint"].Pieces(), [&](const std::string& condition) {
        const size_t split = condition.find(':');
        if (split == std::string::npos) return true;
        const int stars = engine::ParseNumber<int>(condition.substr(split + 1)).value_or(0);
        return player["Campaign"]["ListNode"][condition.substr(0, split)].Number() >= stars;
    });
}

void Open(Player& player, Data node) {
    // An entry that exists is left alone, or opening a node again would wipe its stars and refill
    // its tries. A node that the table lacks is passed over here too.
    if (!node || IsOpen(player, node)) return;
    const std::string id = node["_ID"].Text();
    ObjectAt(Record(player), "ListNode")[id] = 0;
    if (IsElite(node)) {
        TriesOf(player, node) = FreshTries(player);
    } else if (node["_ID"].Number() > player["Campaign"]["HighestNodeID"].Number()) {
        Record(player)["HighestNodeID"] = node["_ID"].Number();
        Record(player)["HighestChapter"] = node["Chapter"].Number();
    }
}

void OpenWhatFollows(Player& player, Data won) {
    for (const char* key : {"NodeUnlock", "EliteList"}) {
        for (const std::string& id : won[key].Pieces()) {
            const Data next = player.world.Find("NodeInfo", "_ID", id);
            if (MeetsConstraint(player, next)) Open(player, next);
        }
    }
}

Reward RollReward(const Player& player, Data node) {
    Reward reward = Reward::Roll(player.world, node["RewardID"].Number());
    reward.Add(Reward::Read(Rules(player)["EveryWin"]));
    // This is asked when the fight begins, so the bonus for a first win is already part of the
    // reward that the terms hold.
    if (!HasWon(player, node)) {
        reward.Add(Reward::Read(Rules(player)["EveryFirstWin"]));
        reward.Add(Reward::Read(Rules(player)["FirstWins"][node["_ID"].Text()]));
    }
    return reward;
}

Json Begin(Call& call) {
    Visit visit(call);
    Player& player = visit.player;
    const Data node = call.world.Row("NodeInfo", call.form["nodeId"]);
    // Heroes and pet become one list, "1,2,3" and "7" giving "1,2,3,7". Win splits the same text
    // again to learn who fought.
    const Json chosen(engine::Format("{0},{1}", call.form["selectedHero"], call.form["selectedPet"]));
    player.CheckTeam(Data(chosen).Pieces(','));
    Require(!IsSideNode(node) || !HasWon(player, node), "This battle is fought only once.");
    PayForFights(player, node, 1);

    const JsonObject reward = RollReward(player, node).Write();
    const OpenedMatch match =
        OpenMatch(player, "campaign", {{"node", node["_ID"].Text()}, {"team", chosen}, {"reward", reward}});
    player.happenings["PreReward"] = reward;
    visit.PutOffNews();
    JsonObject answer = Visit::Time(call.world);
    answer.insert({{"_id", match.id}, {"seed", match.seed}, {"profile", visit.TellChanges()}});
    return answer;
}

void Win(Player& player, Data terms, int stars) {
    const std::string id = terms["node"].Text();
    const Data node = player.world.Row("NodeInfo", id);
    NoteWin(player, node, stars);
    ClaimCastle(player, id);
    JsonObject shown = player.Grant(Reward::Read(terms["reward"]), terms["team"].Pieces(','));
    shown["TrackingID"] = node["TrackingID"].Text();
    player.happenings["RewardInfo"] = std::move(shown);
    player.Count("campaign_win", {id, node["Type"].Text()});
}

Json End(Call& call) {
    Visit visit(call);
    // A missing or unreadable number counts as one star; NoteWin brings others into range.
    const int stars = engine::ParseNumber<int>(call.form["star"]).value_or(1);
    CloseMatch(visit.player, "campaign", call.form["matchID"],
               [&](Data terms) { Win(visit.player, terms, stars); });
    return visit.Answer();
}

constexpr Method Methods[] = {
    {GameService, "/match", "campaign_begin", Asker::Player, Begin},
    {GameService, "/match", "campaign_end", Asker::Player, End},
};

}  // namespace

std::span<const Method> CampaignMethods() { return Methods; }

bool IsElite(Data node) { return node["Type"].Text() == "Campaign_Elite"; }

int StarsOf(const Player& player, Data node) { return EntryOf(player, node).Number(); }

int EarnedStars(const Player& player) {
    int stars = 0;
    // Won side nodes hold -1 and must not lower the sum: 3, 2 and -1 make 5, not 4.
    for (const auto& [node, won] : player["Campaign"]["ListNode"].Members())
        stars += std::max(won.Number(), 0);
    return stars;
}

void PayForFights(Player& player, Data node, int fights) {
    Require(IsOpen(player, node), "The way there is not open yet.");
    // The product is formed in 64 bits, so many fights at once cannot overflow it.
    player.Pay("Energy", int64_t{fights} * node["RequiredEnergy"].Number(), NotEnoughEnergy);
    if (!IsElite(node)) return;
    Require(player["Level"].Number() >= node["RequiredLevel"].Number(), "Your level is too low for that.");
    JsonObject& tries = TriesOf(player, node);
    Require(engine::Get<int>(tries, "Turn") >= fights, "You have no tries left today.");
    Increase(tries, "Turn", -fights);
}

void NoteWin(Player& player, Data node, int stars) {
    // A win gives at least one star, because 0 means not won, and a worse result never lowers a
    // better one: 5 becomes 3, and 1 after 3 stays 3.
    const int best = std::max(std::clamp(stars, 1, MostStars), StarsOf(player, node));
    ObjectAt(Record(player), "ListNode")[node["_ID"].Text()] = IsSideNode(node) ? NoStars : best;
    OpenWhatFollows(player, node);
}

void BuyTries(Player& player, Data elite) {
    Require(IsElite(elite) && StarsOf(player, elite) == MostStars, "These tries cannot be bought.");
    const int resetsLeft = engine::Get<int>(TriesOf(player, elite), "ResetTimes");
    const std::vector<std::string> costs = player.VipRow()["Elite_ResetCost"].Pieces();
    Require(engine::Get<int>(TriesOf(player, elite), "Turn") == 0, "You still have tries left.");
    Require(resetsLeft > 0 && !costs.empty(), "You can buy no more tries today.");

    // The price follows from how many resets are used up. With 3 allowed and costs "50|100", 3
    // left means the first price, 50; 1 left means two used, and the last price, 100, holds from
    // then on. Should more be left than the row now allows, the first price applies.
    const int used = std::max(player.VipRow()["Elite_ResetTimes"].Number() - resetsLeft, 0);
    const std::string& cost = costs[std::min(static_cast<size_t>(used), costs.size() - 1)];
    player.Pay("Diamond", engine::ParseNumber<int>(cost).value_or(-1));
    TriesOf(player, elite) = {{"Turn", Rules(player)["EliteTries"].Number()}, {"ResetTimes", resetsLeft - 1}};
}

void RenewElites(Player& player) {
    // Since the last day, the rules may have become kinder, and a node may have gone.
    const Json nodes = ObjectAt(Record(player), "ListNode");
    // The loop runs over a copy, since opening nodes adds to the list itself. Nodes without stars,
    // won side nodes among them, open nothing here.
    for (const auto& [id, stars] : Data(nodes).Members()) {
        if (stars.Number() > 0) OpenWhatFollows(player, player.world.Find("NodeInfo", "_ID", id));
    }
    const JsonObject fresh = FreshTries(player);
    // Tries are replaced, not added to, so unused ones do not pile up.
    for (auto& elite : ObjectAt(Record(player), "Status")) elite.value() = fresh;
}

}  // namespace devserver
