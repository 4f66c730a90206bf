/*
 * Runs the robbery mode, from the choice of a defence to the payment of the loot. Search and
 * Revenge both end in OfferVictim; Start takes up the offer kept in the player's notes under Mode,
 * closes it and opens a match, and End settles that match. What the fight is about travels in the
 * match terms, so End needs nothing of the offer. Revenge goes back to the history for a robbery
 * suffered and makes a new offer of it.
 */
#include "devserver/actions/Actions.h"
#include "devserver/game/modes/History.h"
#include "devserver/game/modes/Matches.h"
#include "devserver/game/modes/Robbery.h"
#include "devserver/game/world/Rivals.h"

namespace devserver {

namespace {

using engine::JsonObject;

constexpr char Mode[] = "rob";
constexpr int CannotPay = 4090, Gone = 404;

void SetDefence(Player& player, Data arguments) {
    const Team team = arguments["heroes"].Pieces('_');
    player.CheckTeam(team);
    ObjectAt(player.profile, "Rob")["ListDefenseCharacterID"] = engine::Join(team, "_");
}

// Somebody of about the player's level, but not the same twice running. Until the player has won once, he
// finds only the weakest.
void Search(Player& player, Data) {
    constexpr int LevelsBelow = 4, LevelsAbove = 1;
    PayForSearch(player, "Rob", "Rob", CannotPay);
    // Once hasRobbed is set there are 4 + 1 + 1 = 6 choices, and a roll of 0 to 5 gives a lead of
    // -4 to +1: at level 30, rivals of level 26 to 31. With a single choice the roll is 0 and the
    // lead stays at -4.
    const int choice = player["_server"]["hasRobbed"] ? LevelsBelow + 1 + LevelsAbove : 1;
    const std::string last = player["_server"][Mode]["victim"].Text();
    const Player* found = nullptr;
    do {
        const int lead = player.world.Roll(choice) - LevelsBelow;
        found = &RivalOfLevel(player.world, player["Level"].Number() + lead);
    } while (AccountId(found->id) == last);
    OfferVictim(player, *found);
}

// Whoever robs is robbed again.
void Start(Player& player, Data arguments) {
    const Team team = arguments["attackChars"].Pieces('_');
    player.CheckTeam(team);
    JsonObject& offer = ObjectAt(player.Notes(), Mode);
    const bool isOpen = Data(offer)["end"].Time() > player.world.Now();
    Require(isOpen && Data(offer)["offer"].Text() == arguments["matchingUDID"].Text(),
            "The door is shut again.", Gone);
    player.UseTicket("RobberyTicket", CannotPay);
    // An end of 0 is not later than now, so a second Start on the same offer is refused by the
    // check above.
    offer["end"] = 0;
    JsonObject& robbery = ObjectAt(player.profile, "Rob");
    robbery["_CostLevel"] = 0;
    robbery["_ProtectEnd"] = 0;
    const Player& victim = player.world.Meet(Data(offer)["victim"].Text());
    const Team defenders = DefenceIn("Rob", victim);
    // The goods go into the terms because another search may replace the offer while this fight
    // goes on. The defenders were read once, so the terms and the target shown to the client name
    // the same team.
    const OpenedMatch match = OpenMatch(player, Mode,
                                        {{"team", engine::Join(team, "_")},
                                         {"defenders", engine::Join(defenders, "_")},
                                         {"goods", offer["goods"]}},
                                        &victim);
    player.happenings["RobMatchData"] = {{"mid", match.id},
                                         {"seed", match.seed},
                                         {"me", ProfileOfTeam(player, team)},
                                         {"target", ProfileOfTeam(victim, defenders)},
                                         {"reward", offer["goods"]}};
}

void End(Player& player, Data arguments) {
    // The lambda refers to this call's own parameters, so it has to run before CloseMatch returns.
    CloseMatch(player, Mode, arguments["matchID"].Text(), [&](Data terms) {
        PastAttack robbery = AttackOf(player, Mode, terms, arguments);
        if (robbery.attackerWins) {
            // Must be set before BookAttack takes the record. A lost robbery is booked without a
            // reward.
            robbery.more["reward"] = *terms["goods"].Raw();
            player.happenings["RewardInfo"] = player.Grant(Reward::Read(terms["goods"]));
            player.Count("rob_win");
            // Opens the wider range of levels in Search.
            player.Notes()["hasRobbed"] = true;
        }
        BookAttack(robbery);
    });
}

void ShowBattles(Player& player, Data) { player.happenings["RobHistory"] = ShowHistory(player, Mode); }

// Once for each robbery that the player has suffered.
void Revenge(Player& player, Data arguments) {
    engine::JsonArray& battles = HistoryOf(player, Mode);
    const auto suffered = std::ranges::find_if(battles, [&](Data battle) {
        // The replay alone is not enough: the player must have been the target, and the battle
        // must stand as lost.
        return battle["replay"].Text() == arguments["replayID"].Text() &&
               battle["targetjid"].Text() == AccountId(player.id) && battle["status"].Text() == "lose";
    });
    Require(suffered != battles.end(), "There is nothing to pay back.");
    Require(!engine::Get<bool>(*suffered, "_revengeComplete"), "That has been paid back already.");
    player.Pay("Diamond", player.world.OnlyRow("GeneralInfo")["Rob"]["RevengeDiamondCost"].Number(),
               CannotPay);
    suffered->as_object()["_revengeComplete"] = true;
    // The robber of that battle becomes the victim, with the recorded reward as the goods instead
    // of goods newly made up. From here on it goes through Start and End like a search.
    OfferVictim(player, player.world.Meet(Data(*suffered)["mejid"].Text()),
                Reward::Read(Data(*suffered)["reward"]));
}

constexpr Action Actions[] = {{"RobSetDefend", SetDefence}, {"RobMatching", Search},
                              {"RobStart", Start},          {"RobEnd", End},
                              {"RobHistory", ShowBattles},  {"RobRevenge", Revenge}};

}  // namespace

std::span<const Action> RobberyActions() { return Actions; }

}  // namespace devserver
