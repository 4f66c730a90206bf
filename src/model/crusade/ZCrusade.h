#pragma once

#include "model/crusade/CrusadeRows.h"

class ZCharacterStatus;

// A battle of a crusade, and what its enemies have left.
struct ZCrusadeNode {
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    engine::JsonObject SaveJSON() const;
    std::shared_ptr<ZNodeInfo> Info() const;

    // By the enemy's place in the line-up.
    std::shared_ptr<ZCharacterStatus> GetNPCCharacterStatus(int index) const;
    void SetNPCCharacterStatus(int index, float hp, float fury);

    int _ID = 0;
    bool Available = false;
    bool Passed = false;
    std::vector<std::shared_ptr<ZCharacterStatus>> ListCharacterStatus;
};

// What a battle of a crusade has earned, or several.
struct ZCrusadeReward {
    struct ItemInfo {
        std::string ID;
        int Quantity = 0;
    };

    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    engine::JsonObject SaveJSON() const;

    void AddReward(const ZCrusadeReward& other);
    // Each item once with its count, in the order of their first units.
    std::vector<ItemInfo> ListItemInfo() const;

    int Gold = 0;
    int MGold = 0;
    std::vector<std::string> ListItemID;  // one entry a unit
};

// A player's crusade: a run of battles through which the team carries its health and fury.
class ZCrusade {
public:
    static constexpr int NoRune = -1;

    // Data without a level ends the current one.
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    engine::JsonObject SaveJSON() const;
    // Forgets the run's helpers and rewards.
    void Reset();

    // The rows of the current level, or none.
    std::shared_ptr<ZCrusadePackageInfo> PackageInfo() const;
    std::shared_ptr<ZCrusadePackageInfo::LevelInfo> LevelInfo() const;

    // None before the first.
    std::optional<ZCrusadeReward> GetTotalReward() const;
    std::optional<ZCrusadeReward> GetLastReward() const;

    // The team has each at most once.
    void AddSelectedCharacterID(const std::string& id);
    void RemoveSelectedCharacterID(std::string_view id);

    // Health and fury, as fractions.
    std::shared_ptr<ZCharacterStatus> GetCharacterStatus(std::string_view id) const;
    void AddCharacterStatus(std::string id, float hp, float fury);
    void SetCharacterStatus(std::string id, float hp, float fury);
    void ClearListCharacter() { ListCharacterStatus.clear(); }

    // None, and -1, for a node that is not of this run.
    std::shared_ptr<ZCrusadeNode> GetNode(int nodeID) const;
    int GetNodeIndex(int nodeID) const;

    int AccountLevel = 1;
    int CurrentLevelID = 0;  // its hundreds are the package
    int CurrentRuneEffectIndex = NoRune;
    bool CurrentActiveAncient = false;
    bool CurrentActiveSentry = false;
    std::vector<std::string> ListSelectedCharacterID;
    std::vector<std::shared_ptr<ZCharacterStatus>> ListCharacterStatus;
    std::vector<std::shared_ptr<ZCrusadeNode>> ListNode;
    std::vector<ZCrusadeReward> ListReward;  // the latest last
};
