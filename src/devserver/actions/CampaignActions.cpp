/*
 * Lets a player win campaign battles without fighting and buy new tries for a node, and lists the
 * two errand actions beside them. A raid checks the stars first, then takes the payment, then
 * grants the rewards battle by battle.
 */
#include "devserver/actions/Actions.h"
#include "devserver/game/modes/Campaign.h"
#include "devserver/game/modes/Crusade.h"

namespace devserver {

namespace {

constexpr int AllStars = 3, LongestRaid = 10;

// Wins without a fight, a ticket each. They teach no hero anything, and bring potions for that.
void Raid(Player& player, Data arguments) {
    const Data node = player.world.Row("NodeInfo", arguments["nodeID"].Text());
    const int battles = arguments["quantity"].NumberIn(1, LongestRaid);
    Require(StarsOf(player, node) == AllStars, "Only a node with three stars can be raided.");
    player.Pay("RaidTicket", battles);
    PayForFights(player, node, battles);

    engine::JsonArray rewards;
    // Each battle rolls for itself: a raid of 5 is paid for in advance, grants five rewards, and
    // is counted in one call as 5.
    for (int battle = 0; battle < battles; ++battle) {
        Reward reward = Reward::Roll(player.world, node["RaidRewardID"].Number());
        // Cleared before EveryRaid is added; afterwards it would also wipe any hero experience
        // that the setting gives.
        reward.heroExp = 0;
        reward.Add(Reward::Read(player.world.Setting("Campaign")["EveryRaid"]));
        rewards.push_back(player.Grant(reward));
    }
    player.happenings["ListRewardInfo"] = std::move(rewards);
    player.Count("campaign_win", {node["_ID"].Text(), node["Type"].Text()}, battles);
}

void ResetElite(Player& player, Data arguments) {
    BuyTries(player, player.world.Row("NodeInfo", arguments["nodeID"].Text()));
}

constexpr Action Actions[] = {{"RaidTicketCampaign", Raid},
                              {"ResetCampaign", ResetElite},
                              {"CrusadeStart", StartErrand},
                              {"CrusadeEnd", EndErrand}};

}  // namespace

std::span<const Action> CampaignActions() { return Actions; }

}  // namespace devserver
