#pragma once

#include "battle/entities/BattleTypes.h"
#include "engine/Json.h"

#include <memory>

// The figures that hold from one level of a skill on. The skill's graph sees any further keys as well.
struct CSkillLevelData {
    int Level = 0;
    float Size = 0;
    float CastRange = 0;
    uint16_t ID = 0;
    float StunTime = 0;
    std::string StunParticle;
    float Range = 0;
    uint16_t Damage = 0;
    uint16_t ScanMode = 0;
    uint16_t PartilceID = 0;
    uint16_t ParticleIDProfile = 0;
    float Timeout = 0;
    uint16_t IDProjectile = 0;
};

// A skill as the tables describe it. A character has a copy in each of its slots, with the level it has
// learnt.
class CSkillComponentData {
public:
    // The same skill, not learnt yet. The lists are shared.
    static CSkillComponentData Clone(const CSkillComponentData& source);

    uint32_t SkillID = 0;
    std::string SkillFSM;  // the name of its graph
    std::string CancelBy;  // the words for what cancels it before it is cast, such as "Move"
    VORN::ESkillSlotType SkillType = VORN::ESkillSlotType::None;
    // None without levels.
    std::shared_ptr<const std::vector<CSkillLevelData>> ListSkillLevelData;
    // Objects whose "type" names a selector, to be tried in this order.
    std::vector<std::shared_ptr<const engine::Json>> ListTargetSelector;

    uint16_t GetSkillLevel() const { return mSkillLevel; }
    void SetUserSkillLevel(uint16_t level) { mSkillLevel = level; }
    bool IsSkillActive() const { return mSkillLevel != 0; }
    // The hidden skill that starts a character's counters and timers; it always has level 1.
    bool IsStatisticalSkill() const { return SkillID % 10 == 5; }

private:
    uint16_t mSkillLevel = 0;
};

inline CSkillComponentData CSkillComponentData::Clone(const CSkillComponentData& source) {
    CSkillComponentData clone = source;
    clone.mSkillLevel = 0;
    return clone;
}
