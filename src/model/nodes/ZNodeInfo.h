#pragma once

#include "engine/Json.h"
#include "engine/Math.h"
#include "model/nodes/NodeTypes.h"

#include <map>
#include <string>
#include <vector>

// A place where a battle is fought: one row of the table "NodeInfo".
class ZNodeInfo {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    // In the player's language.
    std::string Name() const;
    std::string Description() const;

    int _ID = 0;
    VORN::ENodeType Type = VORN::ENodeType::Arena;
    int Chapter = 0;
    int RequiredLevel = 0;
    int RequiredEnergy = 0;
    int RequiredEnergyFee = 0;  // only reported
    int RewardID = 0, RaidRewardID = 0;
    std::string TrackingID, NodeData;

    // The battle: its file in "Configs/Nodes/", its scene, and its music as "opening|loop".
    std::string LogicID, SceneID, BGMusic;

    // What the node's screen shows: enemies, position by position, and drops.
    std::vector<std::string> ListDescriptionCharacterID;
    std::vector<int> ListDescriptionCharacterGrade, ListDescriptionCharacterQuality,
        ListDescriptionCharacterStar;
    std::vector<std::string> ListDescriptionItemID;

    // Its place on the map.
    std::vector<int> NodeUnlockList;   // what a win opens; the first is the node that follows
    std::vector<int> EliteNodeIDList;  // its elites and its castle
    std::map<int, int> Constraint;     // the stars that an elite asks for, by node
    std::vector<int> NodeSideIDList;   // the node before and the one after, 0 for none; or empty
    engine::Color NodeColor;

private:
    std::string mName, mDescription;  // language keys
};
