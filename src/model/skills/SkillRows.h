#pragma once

#include "engine/Json.h"

// A skill or an ability as screens describe it: a row of "SkillInfo". A hero's rows stand in slot order.
class ZSkillInfo {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    // The ID of its definition, in digits.
    const std::string& _ID() const { return mID; }
    const std::string& LogicID() const { return mLogicID; }
    const std::string& HeroID() const { return mHeroID; }
    // In the player's language. The description may name values of the definition in braces.
    std::string Name() const;
    std::string Description() const;
    const std::string& AvatarID() const { return mAvatarID; }
    // The hero's grade that opens it.
    int Grade() const { return mGrade; }
    float Power() const { return mPower; }
    // Of an ability: "stat" for one that raises a stat, "skill" for what a tablet does by itself.
    const std::string& Type() const { return mType; }

private:
    std::string mID;
    std::string mLogicID;
    std::string mHeroID;
    std::string mName;
    std::string mDescription;
    std::string mAvatarID;
    int mGrade = 0;
    float mPower = 0;
    std::string mType;
};

// The price of reaching a level, for any skill: a row of "SkillLevelInfo".
struct ZSkillLevelInfo {
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    std::string SkillID;
    std::string TrackingID;
    int Level = 0;
    int RequiredGold = 0;
};

// Two heroes who have a skill together: a row of "CombinationSkillMapping".
struct ZCombinationSkillMapping {
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    std::string CharacterAlphaID;
    std::string CharacterBetaID;
    std::string CombinationType;
    std::string CombinationAvatar;
};
