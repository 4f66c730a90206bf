#pragma once

#include "engine/Json.h"

// How strong nodes and their enemies are, so that a node's screen can call it easy or hard.
class CNodeDifficultyConfig {
public:
    template <class Value>
    using ByNode = std::map<std::string, Value, std::less<>>;

    // By "camp_20001": its figures as they are written, and its enemies' powers as "c1-120|c3-80".
    ByNode<engine::SharedJson> NodeDetailInfo;
    ByNode<std::string> NodeEnemyPowerDic;
    // By "20001".
    ByNode<int> NodePower;
};
