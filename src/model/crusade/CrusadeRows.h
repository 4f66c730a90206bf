#pragma once

#include "engine/Json.h"

#include <span>

class ZCharacter;
class ZNodeInfo;

// A row of "CrusadeRequirement": what a team must be like.
class ZCrusadeRequirementInfo {
public:
    using Team = std::span<const std::shared_ptr<ZCharacter>>;

    // So many of the team must be of a type: "2_Fire". It always holds for none.
    struct Condition {
        static constexpr int Everyone = 99;

        int Quantity = 0;
        std::string Type;
    };

    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    // In the player's language.
    std::string Description() const;

    // All four.
    bool CheckRequirement(Team team) const;
    bool CheckRange(Team team) const;
    bool CheckElement(Team team) const;
    // At least that star or grade. For the grade, "everyone" is as many as there are heroes.
    bool CheckStar(Team team) const;
    bool CheckGrade(Team team) const;

    int _ID = 0;
    Condition Range, Element, Star, Grade;

private:
    std::string mDescription;
};

// A row of "Crusade": a run of levels with one requirement.
class ZCrusadePackageInfo {
public:
    struct LevelInfo {
        std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
        std::shared_ptr<ZNodeInfo> NodeInfo() const;

        int _Level = 0;
        int NodeID = 0;
        std::vector<std::string> RewardAvatars;
    };

    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    // In the player's language: what it is called, and when it is open.
    std::string Name() const;
    std::string Time() const;
    std::shared_ptr<ZCrusadeRequirementInfo> RequirementInfo() const;
    std::shared_ptr<LevelInfo> GetLevelInfo(int level) const;

    int _Pack = 0;
    std::string Type;  // its tab: "daily" or "event"
    std::string BG;
    int Requirement = 0;
    std::vector<std::shared_ptr<LevelInfo>> ListLevelInfo;

private:
    std::string mName, mTime;
};
