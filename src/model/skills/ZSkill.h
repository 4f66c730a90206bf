#pragma once

#include "engine/Json.h"

#include <memory>
#include <string>

class ZCharacter;
class ZSkillInfo;
struct ZSkillLevelInfo;

// One of the five skills of an owned hero or pet, and how far its owner has raised it.
class ZSkill {
public:
    // The ID names its slot, and is the key of its level: "SkillUltimate".
    explicit ZSkill(std::string id) : mID(std::move(id)) {}

    // From and to the hero's data.
    std::optional<engine::ParseError> LoadJSON(const engine::Json& hero);
    void SaveJSON(engine::JsonObject& hero) const;

    const std::string& _ID() const { return mID; }
    // None for a slot that the hero does not use.
    const std::shared_ptr<const ZSkillInfo>& Info() const { return mSkillInfo; }
    void SetInfo(std::shared_ptr<const ZSkillInfo> info) { mSkillInfo = std::move(info); }
    uint16_t Level() const { return mLevel; }
    void SetLevel(uint16_t level) { mLevel = level; }

    // Whether the level of the player's hero allows another.
    bool CanLevelUp() const;
    // The gold for the next level; 0 when there is none.
    int LevelUpPrice() const;
    // Pays the gold and a skill point and queues the action, or tells why not. The caller sees to it that
    // there is a point, and flushes.
    bool LevelUp(std::string& error);

private:
    // The player's hero whose skill this is, or none.
    std::shared_ptr<ZCharacter> Hero() const;
    int HighestLevel(const ZCharacter& hero) const;
    void Buy(ZCharacter& hero, const ZSkillLevelInfo& price);

    std::shared_ptr<const ZSkillInfo> mSkillInfo;
    std::string mID;
    uint16_t mLevel = 0;
};
