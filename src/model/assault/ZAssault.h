#pragma once

#include "engine/Json.h"

#include <functional>

class ZAssaultInfo;
class ZAssaultLeagueInfo;
struct ZAssaultNode;
class ZCharacter;

// Somebody's state in the older assault: league, potions, upgrades, the attack force and the base.
class ZAssault {
public:
    using Nodes = std::vector<std::shared_ptr<ZAssaultNode>>;
    // The hero or pet of an ID, or none.
    using CharacterFinder = std::function<std::shared_ptr<ZCharacter>(std::string_view id)>;

    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    // Without the version and the league's number; the league's end goes out as "NextTime".
    engine::JsonObject SaveJSON() const;

    // None while the tables lack them.
    static std::shared_ptr<ZAssaultInfo> Info();
    std::shared_ptr<ZAssaultLeagueInfo> LeagueInfo() const;

    // Applies an upgrade that was bought. False for an unknown one, and for an override that it has already.
    bool AddAttackUpgrade(int id);
    bool AddDefenseUpgrade(int id);

    // The first of that name, or none.
    std::shared_ptr<ZAssaultNode> GetAttackNode(std::string_view node) const;
    std::shared_ptr<ZAssaultNode> GetDefenseNode(std::string_view node) const;

    // The power of the base's strongest node, its tower and cannon included.
    int GetHighestPower(const CharacterFinder& findCharacter, bool isRecalculate) const;
    // The same with the player's own characters.
    int GetTeamDefenseHighestPower(bool isRecalculate) const;
    // Of all the player's characters in the base; towers and cannons do not count.
    int GetTeamDefenseTowerPower() const;

    std::string _Version;
    std::string CurrentArenaID;  // of the match under way
    int64_t LeagueEndTime = 0;
    int LeagueID = 0, LeagueRank = 0;
    int DefenseLevel = 0;
    int NumPhoenixDown = 0, NumHealthPotion = 0, NumFuryPotion = 0;
    int HealthPotionLevel = 0;
    std::vector<int> ListAttackUpgrade, ListDefenseUpgrade;  // only the overrides
    Nodes ListAttackNode, ListDefenseNode;
};
