#pragma once

#include "engine/Json.h"

// A base of the older assault at one defence level: its nodes, and how they hang together.
struct ZAssaultDefenseInfo {
    // How likely defenders come to the aid of a neighbour.
    struct AssistanceInfo {
        std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

        int TotalUnit = 0;
        float PercentOrigin = 0;
        float PercentPerNumCheck = 0;
        float PercentPerDeadTeammate = 0;
    };

    struct DefenseNodeInfo {
        struct AssistedNode {
            std::string Node, Direction;
        };
        struct ExtraFury {
            std::string Node;
            float Fury = 0;
        };

        std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

        std::string _Node;
        int NodeID = 0;
        std::vector<std::string> BeAttackedByNodes, RequiredNodes, UnlockNodes;
        std::vector<AssistedNode> AssistByNodes;
        std::vector<ExtraFury> ExtraFuryForNodes;
    };

    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    std::shared_ptr<DefenseNodeInfo> GetDefenseNodeInfo(std::string_view node) const;

    int _Level = 0;
    int CheckingTime = 0;
    std::vector<AssistanceInfo> ListAssistanceInfo;
    std::vector<std::shared_ptr<DefenseNodeInfo>> ListDefenseNodeInfo;
    std::vector<std::string> ListAttackNode;
};
