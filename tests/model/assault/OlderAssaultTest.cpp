/*
 * Checks the saved state of the older assault mode, its upgrades, the strength of an opponent's
 * nodes and the battle history. State documents merge into what is there and are written back in a
 * fixed form, while upgrades change the counters and defence nodes of the same state. Power
 * depends on whose characters are looked up: an enemy record uses its own, but the ZAssault inside
 * it asks the logged-in player.
 */
#include "model/assault/ZAssault.h"
#include "model/assault/ZAssaultEnemyInfo.h"
#include "model/assault/ZAssaultHistoryInfo.h"
#include "model/assault/ZAssaultInfo.h"
#include "model/assault/ZAssaultNode.h"
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterFixedData.h"
#include "support/Tables.h"

#include <boost/json.hpp>

using testing::ElementsAre;

namespace {

TEST(OlderAssault, AStateIsSavedAsItWasRead) {
    // Compared below as text, so the order of the keys and the | between IDs are part of the
    // expected result.
    const std::string node =
        R"({"_Node":"gate","NumHero":3,"TowerLevel":2,"CharacterIDs":"h2|p1","IsDestroyed":true,)"
        R"("TowerIndex":0,"CharacterIndexes":"4|1","BeAttackedByNodes":"b","BeAssistedByNodes":"c"})";
    auto state = Loaded<ZAssault>(R"({"LeagueEndTime": 9000000000, "LeagueID": 2, "Rank": "5",
        "ListAttackUpgrade": "3|7", "ListDefenseNode": [)" +
                                  node + "]}");
    // Empty text does not clear the attack upgrades: 3|7 is still there when the state is saved.
    EXPECT_FALSE(state.LoadJSON(*JsonOf(R"({"ListAttackUpgrade": "", "NumFuryPotion": 4})")));
    // The end read as LeagueEndTime is written as NextTime, and the rank that came as the text "5"
    // is written as a number.
    EXPECT_EQ(engine::WriteJson(state.SaveJSON()),
              R"({"CurrentArenaID":"","Rank":5,"NextTime":9000000000,"DefenseLevel":0,"NumPhoenixDown":0,)"
              R"("NumHealthPotion":0,"NumFuryPotion":4,"HealthPotionLevel":0,"ListAttackUpgrade":"3|7",)"
              R"("ListDefenseUpgrade":"","ListAttackNode":[],"ListDefenseNode":[)" +
                  node + "]}");
    EXPECT_TRUE(state.LoadJSON(*JsonOf(R"({"Rank": "first"})")));

    ZAssaultNode& gate = *state.GetDefenseNode("gate");
    gate.AddListBeAssistedByNode(std::vector<std::string>{"a", "b", "c"});
    // c is already a helper and b is one of the node's attackers, so only a is added.
    EXPECT_THAT(gate.ListBeAssistedByNode, ElementsAre("c", "a"));
    EXPECT_TRUE(gate.GetDefenseNodeInfo(1) && !gate.GetDefenseNodeInfo(9) && state.LeagueInfo());
    gate.LoadJSON(*JsonOf("{}"));
    // Unlike the state, a node resets what a document leaves out, and saving omits unset fields,
    // so only its name remains.
    EXPECT_EQ(engine::WriteJson(gate.SaveJSON()), R"({"_Node":"gate"})");
}

TEST(OlderAssault, OverridesCountOnceAndExtrasUpToThePlayersLevel) {
    LogInWith(R"({"Level": 2})");
    auto state = Loaded<ZAssault>(R"({"NumPhoenixDown": 5})");
    EXPECT_TRUE(state.AddAttackUpgrade(1));
    // Neither a repeated override nor an unknown ID is accepted.
    EXPECT_FALSE(state.AddAttackUpgrade(1) || state.AddAttackUpgrade(99));
    EXPECT_EQ(std::tuple(state.NumPhoenixDown, state.NumHealthPotion), std::tuple(5, 2));

    // Upgrade 2 is accepted three times but is not recorded in the list, and the tower still ends
    // no higher than the player's level of 2.
    for (const int id : {1, 2, 2, 2}) EXPECT_TRUE(state.AddDefenseUpgrade(id));
    EXPECT_THAT(state.ListDefenseUpgrade, ElementsAre(1));
    ASSERT_EQ(state.ListDefenseNode.size(), 1u);
    const ZAssaultNode& gate = *state.GetDefenseNode("gate");
    EXPECT_EQ(std::tuple(state.DefenseLevel, gate.NumHero, gate.TowerLevel), std::tuple(1, 3, 2));
}

TEST(OlderAssault, ABaseIsAsStrongAsItsStrongestNode) {
    // The player's h2 is of level 1 and the opponent's of level 20, so the result shows whose hero
    // was used.
    const ZUserProfile& player = LogInWith(R"({"ListHero": [{"_ID": "h2", "Level": 1}]})");
    const auto enemy =
        Loaded<ZAssaultEnemyInfo>(R"({"Name": "Mai", "GWDefend": {}, "Arena2": {"ListDefenseNode": [
            {"CharacterIDs": "p1"}, {"CharacterIDs": "h2|h99", "TowerLevel": 2, "CannonLevel": 77}]},
        "ListPet": [{"_ID": "p1"}], "ListHero": [{"_ID": "h2", "Level": 20}]})");
    const int tower = ZAssault::Info()->GetTowerUpgradeInfo(2)->GetPower();
    ASSERT_GT(tower, 0);
    // Must be asked before the call with true, which works out the characters' powers and leaves
    // them stored. Until then only the tower counts.
    EXPECT_EQ(enemy.GetNodeHighestPower(false), tower) << "no power has been worked out yet";
    const int strongest = enemy.GetNodeHighestPower(true);
    const int hero = enemy.GetCharacter("h2")->Power(), pet = enemy.ListDefenseCharacter.at(1)->Power();
    EXPECT_EQ(strongest, hero + tower);
    // Sums the hero and the pet without the tower; h99, which the opponent does not own, adds
    // nothing.
    EXPECT_EQ(enemy.GetTotalPower(true), hero + pet);
    EXPECT_TRUE(enemy.AvatarInfo() && enemy.FrameInfo());

    const int own = enemy.Assault->GetTeamDefenseTowerPower();
    // Finds h2 among the player's characters, so it differs from the hero's power above, and
    // leaves the tower out.
    EXPECT_EQ(own, player.GetCharacter("h2")->Power());
    EXPECT_LT(own, hero);
    EXPECT_EQ(enemy.Assault->GetTeamDefenseHighestPower(true), own + tower);
    EXPECT_EQ(Loaded<ZAssaultEnemyInfo>("{}").GetNodeHighestPower(true), 0);
}

TEST(OlderAssault, AHistoryTellsDefendersFromHelpers) {
    const auto attack = Loaded<ZAssaultHistoryInfo>(R"({"key": "k", "extraData": {"WinRank": 3,
        "Attacker": {"Name": "Lan", "ListCharacterData": [{"Index": 0}, {"Index": 2}, {"Index": 2}]},
        "BattleLog": [
            {"ID": 1, "Info": {"Node": "gate"}, "Result": {"status": "win", "Info": {"replay": "r1",
                "mc": [{"ID": "h2"}], "num_def": 2, "npc": [{"Index": 0}, {"Index": 1}, {"Index": 5}]}}},
            {"Result": {"Info": {"npc": [{"Index": 0}, {"Index": 1}]}}}, {"ID": 3}]}})");
    EXPECT_EQ(attack.WinnerNewRank, 3);
    // Two characters share Index 2, and the first of them is returned.
    EXPECT_EQ(attack.Attacker->GetCharacter(2), attack.Attacker->ListCharacterData.at(1));
    EXPECT_FALSE(attack.Defender);
    ASSERT_EQ(attack.ListBattle.size(), 3u);
    const ZAssaultHistoryInfo::BattleInfo& first = attack.ListBattle[0];
    EXPECT_EQ(std::tuple(first.Node, first.Status, first.ReplayFile), std::tuple("gate", "win", "r1"));
    // With num_def 2, the npc entries of Index 0 and 1 defend and the one of Index 5 helps. The
    // second battle has no num_def, and there both entries count as defenders.
    EXPECT_EQ(first.ListDefender.size(), 2u);
    EXPECT_EQ(first.ListAssistant.at(0).Index(), 5);
    EXPECT_EQ(attack.ListBattle[1].ListDefender.size(), 2u);
    EXPECT_TRUE(attack.ListBattle[1].ListAssistant.empty());
}

}  // namespace
