#pragma once

#include "model/assault/ZAssaultDefenseInfo.h"

// A place in the attack force or the base of the older assault: a team, a tower and a cannon.
struct ZAssaultNode {
    // Except for the name, what the data does not tell is as in a new node.
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    // Only what differs from a new node.
    engine::JsonObject SaveJSON() const;

    // Each name once. A node that attacks this one does not assist it.
    void AddListBeAttackedByNode(std::span<const std::string> listNode);
    void AddListBeAssistedByNode(std::span<const std::string> listNode);

    // Its row in the base of that level, or none.
    std::shared_ptr<ZAssaultDefenseInfo::DefenseNodeInfo> GetDefenseNodeInfo(int defenseLevel) const;
    // Of its tower and its cannon together.
    int64_t GetWeaponPower() const;

    std::string _Node;
    bool IsDestroyed = false;
    int NumHero = 0, NumPet = 0, NumFriend = 0;  // how many may stand here
    int TowerLevel = 0, CannonLevel = 0;         // 0 for none
    int TowerIndex = -1, CannonIndex = -1;       // where they stand
    std::vector<std::string> ListCharacterID;
    std::vector<int> ListCharacterIndex;
    std::vector<std::string> ListBeAttackedByNode, ListBeAssistedByNode;
};
